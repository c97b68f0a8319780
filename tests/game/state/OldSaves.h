// Saves as players of earlier versions have them, written by hand.
#pragma once

#include <string_view>

namespace Verdalis::OldSaves {

inline constexpr std::string_view Version0 = R"xml(<root client="11000000">
  <gameplay cur_level_id="(3, 2)" last_save_time="1600000000"><level_state name="(3, 2)"/></gameplay>
  <robots><robot_state name="Bolo"/></robots>
  <settings language="German" sound="false"/>
  <advertisement watched="12"/>
  <balance hard="40"><level name="(3, 2)" soft="1.2M"/></balance>
  <Iap count="2" largest="pack_3"/>
</root>)xml";

inline constexpr std::string_view Version5 = R"xml(<root client="18000000" version="5">
  <gameplay cur_level_id="(1, 2)" last_save_time="1650000000">
    <level_state name="(0, 0)" level_complete="true"/>
    <level_state name="(1, 1)" level_complete="true"><field_states/></level_state>
    <level_state name="(1, 2)" level_complete="false" had_first_enter="true"><field_states/></level_state>
  </gameplay>
  <balance hard="40" meta_soft="1500"/>
  <boosters><price_booster enabled="true" stored_boosters="2"/><income_booster stored_boosters="1"/>
    <delivery_booster/></boosters>
</root>)xml";

inline constexpr std::string_view Version6 = R"xml(<root client="19000000" version="6">
  <gameplay cur_level_id="(0, 1)"><level_state name="(0, 0)" level_complete="true"/>
    <level_state name="(0, 1)" level_complete="false"/></gameplay>
  <balance hard="40"/>
  <boosters><boosters_state booster_type="Income" stored_boosters="1"/>
    <boosters_state booster_type="FullAuto" stored_boosters="3"/></boosters>
  <meta cur_max_layer="4"><building type="mill"/></meta>
  <robots><robot_state name="Bolo"><robot_parts name="Head" value="a"/></robot_state></robots>
</root>)xml";

// A player in the middle of a level, with a robot, a phantom of one and the counters of taken abilities.
inline constexpr std::string_view Version7 = R"xml(<root client="21000000" version="7">
  <gameplay cur_level_id="(2, 0)" last_save_time="1680000000">
    <level_state name="(0, 0)" level_complete="true"/><level_state name="(0, 1)" level_complete="true"/>
    <level_state name="(1, 0)" level_complete="true"/>
    <level_state name="(1, 1)" level_complete="true" had_first_enter="true">
      <field_states><field_state storage="12.5K" upgrade_level="7" robot_name="Bolo"/><field_state/></field_states>
      <road_quest_states>
        <quest_state quest_type="UpgradeAnyField" target="700" progress="10" quest_target_calculated="true"/>
        <quest_state quest_type="UpgradeField" target="450" progress="320" quest_target_calculated="true"/>
        <quest_state quest_type="UpgradeField" target="900" quest_target_calculated="true" reward_collected="true"/>
      </road_quest_states>
    </level_state>
    <level_state name="(2, 0)" level_complete="false"><field_states><field_state/></field_states></level_state>
  </gameplay>
  <balance hard="40" meta_soft="9000"><level name="(2, 0)" soft="77"/></balance>
  <boosters><boosters_state booster_type="Income" enabled="true" stored_boosters="4"/></boosters>
  <meta cur_max_layer="0"/>
  <robots>
    <robot_state name="Bolo" level="3" speed="1.1"><robot_parts name="Head" value="a"/></robot_state>
    <robot_state name="phantom"/>
    <abilities_counter name="0" value="5"/>
  </robots>
</root>)xml";

inline constexpr std::string_view NewerClient = R"xml(<root client="2000000000" version="1000"><gameplay/></root>)xml";

}  // namespace Verdalis::OldSaves
