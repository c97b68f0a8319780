/*
 * Keeps a robot's abilities unique by name and loads and saves the robot. Plain values go through
 * Describe; the two ability lists are handled beside it in Load and Save, since the class of each
 * ability state must be chosen from its node before its fields can be read.
 */
#include "game/records/RobotState.h"

#include "framework/xml/XmlElementExtensions.h"

namespace Verdalis {
namespace {

std::vector<std::shared_ptr<BaseAbilityState>> LoadAbilities(VQ::XmlNode node, std::string_view name) {
  return VQ::LoadNodeRawList(node, name, [](VQ::XmlNode child) {
    std::shared_ptr<BaseAbilityState> state = AbilityStateFactory::CreateState(child);
    // The factory may give no state for a node, and then there is nothing to load into.
    if (state) VQ::LoadRecord(child, *state);
    return state;
  });
}

}  // namespace

std::shared_ptr<BaseAbilityState> RobotState::GetAbilityState(std::string_view abilityName) const {
  for (const auto& state : AbilityStates)
    if (state->Name == abilityName) return state;
  return nullptr;
}

bool RobotState::AddAbilityState(std::shared_ptr<BaseAbilityState> state) {
  // The state is dereferenced at once, so it must not be null. With a name that is taken, the
  // robot keeps its old state and the new one is dropped.
  if (GetAbilityState(state->Name)) {
    VQ::Log::TraceErrorFormat(VerdalisLogTag::State, "Can't add state for ability with name {0} - state already exists",
                              state->Name);
    return false;
  }
  AbilityStates.push_back(std::move(state));
  return true;
}

void RobotState::AddAbilities(const std::vector<std::shared_ptr<BaseAbilityState>>& states) {
  // A refused ability doesn't stop the ones after it.
  for (const auto& state : states) AddAbilityState(state);
}

std::string RobotState::GetRobotPartId(RobotPartType partType) const {
  const std::string* id = RobotParts.Find(partType);
  return id ? *id : "";
}

void RobotState::Describe(engine::Fields& f) {
  f("name", Name);
  f("level", Level);
  f("speed", Speed);
  f("income", Income);
  f("productivity", Productivity);
  f("fair_wins", FairWins);
  f("robot_parts", RobotParts);
}

void RobotState::Load(VQ::XmlNode node) {
  VQ::LoadFields(node, *this);
  AbilityStates = LoadAbilities(node, "ability_state");
  AbilityStatesForSelection = LoadAbilities(node, "exclude_ability_list");
}

void RobotState::Save(VQ::XmlElement element) const {
  VQ::SaveFields(element, *this);
  VQ::SaveNodeList(element, "ability_state", AbilityStates);
  VQ::SaveNodeList(element, "exclude_ability_list", AbilityStatesForSelection);
}

}  // namespace Verdalis
