#include "game/records/AbilityStates.h"

#include "framework/core/Collections.h"
#include "framework/xml/XmlNodeExtensions.h"

namespace Verdalis {
namespace {

template <class T>
void TakeLevel(const engine::OrderedMap<std::string, BaseLevelList<T>>& lists, int level,
               engine::OrderedMap<std::string, T>& values) {
  for (const auto& [name, list] : lists) {
    T& value = values[name];
    if (list.Levels.empty())
      VQ::Log::TraceErrorFormat(VerdalisLogTag::RobotStateGenerator, "The ability parameter {0} has no levels", name);
    else
      value = VQ::CollectionExtensions::FindByClampIndex(list.Levels, level);
  }
}

// Fills the parameters of a state with what is configured.
class InfoReader : public engine::Fields {
 public:
  explicit InfoReader(const AbilityInfo& info) : _info(info) {}
  bool Reading() const override { return true; }

 protected:
  void Field(std::string_view name, void* value, const engine::ValueType& type, const engine::FieldOptions&) override {
    std::string key(name);
    if (&type == &engine::ValueTypeOf<float>())
      *static_cast<float*>(value) = _info.GetFloatValue(key);
    else if (&type == &engine::ValueTypeOf<int>())
      *static_cast<int*>(value) = _info.GetIntValue(key);
    else if (&type == &engine::ValueTypeOf<VQ::TimeDelta>())
      *static_cast<VQ::TimeDelta*>(value) = _info.GetTimeDeltaValue(key);
    else
      throw std::logic_error("An ability can't have a parameter of the type " + type.Name);
  }

 private:
  const AbilityInfo& _info;
};

class ParameterPrinter : public engine::Fields {
 public:
  std::string Text;
  bool Reading() const override { return false; }

 protected:
  void Field(std::string_view name, void* value, const engine::ValueType& type, const engine::FieldOptions&) override {
    std::string text = &type == &engine::ValueTypeOf<VQ::TimeDelta>()
                           ? engine::Format("{0} sec", static_cast<VQ::TimeDelta*>(value)->Sec())
                           : type.Print(value);
    Text += engine::Format("parameter: {0} value: {1}\n", name, text);
  }
};

std::shared_ptr<BaseAbilityState> MakeState(const std::string& name, std::string_view source) {
  const AbilityKind* kind = AbilityKind::Find(name);
  if (!kind) {
    VQ::Log::TraceErrorFormat(VerdalisLogTag::RobotStateGenerator,
                              "Can't load state for ability {0} from {1} - ability isn't supported", name, source);
    return nullptr;
  }
  switch (kind->Effect) {
    case AbilityEffect::Levels: return std::make_shared<IntOneParameterState>();
    case AbilityEffect::TimedLevels: return std::make_shared<TimedUpgradeState>();
    default: return std::make_shared<FloatOneParameterState>();
  }
}

}  // namespace

void RobotInstalledPlace::Describe(engine::Fields& f) {
  f("place_type", PlaceType);
  f("field_index", FieldIndex);
}

AbilityInfo::AbilityInfo(const AbilityRangesInfo& ranges, int abilityLevel, int abilityTier)
    : Name(ranges.Name), Level(abilityLevel), Tier(abilityTier), AbilityTypes(ranges.AbilityTypes) {
  TakeLevel(ranges.IntParams, Level, _intParams);
  TakeLevel(ranges.FloatParams, Level, _floatParams);
  TakeLevel(ranges.TimeDeltaParams, Level, _timeDeltaParams);
}

template <class T>
T AbilityInfo::Get(const engine::OrderedMap<std::string, T>& values, const std::string& key) {
  if (const T* value = values.Find(key)) return *value;
  VQ::Log::TraceErrorFormat(VerdalisLogTag::RobotStateGenerator, "Can't get value with key {0} - parameter not found",
                            key);
  return {};
}
template int AbilityInfo::Get(const engine::OrderedMap<std::string, int>&, const std::string&);
template float AbilityInfo::Get(const engine::OrderedMap<std::string, float>&, const std::string&);
template VQ::TimeDelta AbilityInfo::Get(const engine::OrderedMap<std::string, VQ::TimeDelta>&, const std::string&);

void BaseAbilityState::Describe(engine::Fields& f) {
  DescribeParameters(f);
  f("name", Name);
  f("level", Level);
  f("tier", Tier);
  f("ability_types", AbilityTypes);
}

void BaseAbilityState::Load(const AbilityInfo& info) {
  InfoReader reader(info);
  DescribeParameters(reader);
  Name = info.Name;
  Level = info.Level;
  Tier = info.Tier;
  AbilityTypes = info.AbilityTypes;
}

std::string BaseAbilityState::ToString() const {
  ParameterPrinter printer;
  const_cast<BaseAbilityState*>(this)->DescribeParameters(printer);
  return Name + "\n" + printer.Text;
}

void FloatOneParameterState::DescribeParameters(engine::Fields& f) { f("n", Parameter); }
void IntOneParameterState::DescribeParameters(engine::Fields& f) { f("n", Parameter); }

void TimedUpgradeState::DescribeParameters(engine::Fields& f) {
  f("upgrade_levels", Parameter);
  f("period", Period);
}
void TimedUpgradeState::Describe(engine::Fields& f) {
  BaseAbilityState::Describe(f);
  f("progress", NormalizedProgress);
  f("place", Place);
}

void UpgradeOnPlaceState::DescribeParameters(engine::Fields& f) { f("upgrade_levels", Parameter); }
void UpgradeOnPlaceState::Describe(engine::Fields& f) {
  BaseAbilityState::Describe(f);
  f("is_used", IsUsed);
}

void SpeedAndIncomeBoostState::DescribeParameters(engine::Fields& f) {
  SpeedState.DescribeParameters(f);
  IncomeState.DescribeParameters(f);
}

std::shared_ptr<BaseAbilityState> AbilityStateFactory::CreateState(const AbilityInfo& abilityInfo) {
  std::shared_ptr<BaseAbilityState> state = MakeState(abilityInfo.Name, "ability info");
  if (state) state->Load(abilityInfo);
  return state;
}

std::shared_ptr<BaseAbilityState> AbilityStateFactory::CreateState(VQ::XmlNode root) {
  std::string name = VQ::GetAttrValue(root, "name", "");
  std::shared_ptr<BaseAbilityState> state = MakeState(name, "xml node");
  if (state) state->Name = name;
  return state;
}

}  // namespace Verdalis
