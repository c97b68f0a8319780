#include "game/dev_menus/DebugGuiController.h"

#include <SDL_scancode.h>
#include <imgui.h>

#include "ads/examples/AdNetworkExampleSceneHandler.h"
#include "engine/drawing/Screen.h"
#include "game/dev_menus/DebugGuiUtils.h"
#include "game/shell/context/Configs.h"
#include "game/shell/starters/FarmStarter.h"
#include "game/shell/starters/MetaStarter.h"

namespace Verdalis {

// --- What menus are made of

float DebugGuiUtils::RelativeSize(float value) {
  return std::min(engine::Screen::Size().X, engine::Screen::Size().Y) * value / 12;
}

bool DebugGuiUtils::Button(const std::string& text) { return ImGui::Button(text.c_str(), {-1, RelativeSize(0.7F)}); }

void DebugGuiUtils::TextArea(const std::string& text, int relativeHeight) {
  const float top = ImGui::GetCursorPosY();
  ImGui::TextWrapped("%s", text.c_str());
  const float below = top + RelativeSize(0.5F * static_cast<float>(relativeHeight));
  ImGui::SetCursorPosY(std::max(ImGui::GetCursorPosY(), below));
}

bool DebugGuiUtils::TextFieldWithButton(std::string& fieldText, const std::string& buttonText) {
  char text[64] = {};
  fieldText.copy(text, sizeof(text) - 1);
  ImGui::PushID(buttonText.c_str());
  ImGui::SetNextItemWidth(RelativeSize(2.5F));
  if (ImGui::InputText("##text", text, sizeof(text))) fieldText = text;
  ImGui::SameLine();
  const bool isPressed = Button(buttonText);
  ImGui::PopID();
  return isPressed;
}

// --- The controller

void DebugGuiController::WhenGui() {
  if (_showsFrameRate) {
    const std::string rate = engine::Format("{0}", static_cast<int>(ImGui::GetIO().Framerate));
    ImGui::GetForegroundDrawList()->AddText({4, engine::Screen::Size().Y - 20}, IM_COL32_WHITE, rate.c_str());
  }
  if (ImGui::IsKeyPressed(SDL_SCANCODE_F1, false)) {
    if (_menus.empty())
      _menus.push_back(MakeMainMenu(Owner().OwnScene()->Name()));
    else
      _menus.clear();
  }
  if (_menus.empty()) return;
  ImGui::SetNextWindowPos({0, 0});
  ImGui::SetNextWindowSize({DebugGuiUtils::RelativeSize(8), engine::Screen::Size().Y * 0.9F});
  ImGui::Begin("Developers", nullptr,
               ImGuiWindowFlags_NoTitleBar | ImGuiWindowFlags_NoResize | ImGuiWindowFlags_NoMove);
  ImGui::SetWindowFontScale(DebugGuiUtils::RelativeSize(0.35F) / ImGui::GetFontSize() * ImGui::GetIO().FontGlobalScale);
  if (DebugGuiUtils::Button("<"))
    _menus.pop_back();
  else
    _menus.back()->Draw(*this);
  if (_opening) _menus.push_back(std::move(_opening));
  ImGui::End();
}

static void AddTo(engine::Scene& scene, engine::SceneMode) {
  if (scene.Roots().empty()) return;
  const engine::Object& first = *scene.Roots().front();
  auto* adNetwork = engine::Scenes::Find<Tovarel::ZephrinAdNetwork::Examples::AdNetworkExampleSceneHandler>();
  if (adNetwork) adNetwork->Servers = Configs::Current().AdNetworkServers;
  if (first.Get<FarmStarter>() || first.Get<MetaStarter>() || engine::Scenes::Find<Tovarel::ExampleScreen>())
    engine::Object::Make("Developers")->Add<DebugGuiController>();
}

void StartDevMenus() { engine::Scenes::WasLoaded().Add(&AddTo); }

}  // namespace Verdalis
