// What the configuration documents of the game have in common.
//
// A document is held as std::shared_ptr<const FarmConfig> and replaced whole by a newer one. Whoever keeps a part of it
// beyond a call shares the whole: std::shared_ptr<const FarmQuestInfo>(config, &quest).
//
// What a document lacks has the values of a new object, and the game can live with those: a new configuration stands in
// for a document that is missing. Only rewards may be null.
#pragma once

#include "framework/content/IConfig.h"
#include "framework/core/TimeDelta.h"
#include "framework/log/Log.h"
#include "framework/xml/CustomXmlParser.h"
#include "game/values/Kinds.h"
#include "game/values/LogTags.h"

namespace Verdalis {

// struct FarmConfig : BaseConfig<FarmConfig> { …fields, Describe…; std::string Validate() const; }
template <class Config>
struct BaseConfig : VQ::IConfig {
  // A document that the game can't be played with is refused like an unreadable one, so that the older copy stays.
  bool Load(VQ::XmlNode root) override {
    auto& config = static_cast<Config&>(*this);
    if (!VQ::CustomXmlParser::ParseConfig(config, root)) return false;
    std::string fault = config.Validate();
    if (!fault.empty())
      VQ::Log::TraceErrorFormat(VerdalisLogTag::State, "{0} is refused: {1}", engine::TypeName<Config>(), fault);
    return fault.empty();
  }
  // The first thing that is wrong; empty when the game can be played with it.
  std::string Validate() const { return {}; }
};

// The label of a document, as the player and the support see it.
struct ConfigVersionInfo {
  std::string Value;
  void Describe(engine::Fields& f);
};

// Something that is drawn by weight.
struct WeightedObject {
  int Chance = 0;
  void Describe(engine::Fields& f);
};

struct BaseQuestInfo {
  Verdalis::QuestType QuestType = Verdalis::QuestType::CollectSoft;
  void Describe(engine::Fields& f);
};

// A value for each level of an ability, from 0.
template <class T>
struct BaseLevelList {
  std::vector<T> Levels;
  void Describe(engine::Fields& f);
};
using IntLevelList = BaseLevelList<int>;
using FloatLevelList = BaseLevelList<float>;
using TimeDeltaLevelList = BaseLevelList<VQ::TimeDelta>;

// Both ends can be drawn.
struct FloatRange {
  float MinBonus = 0;
  float MaxBonus = 0;
  void Describe(engine::Fields& f);
};

}  // namespace Verdalis
