#include "ads/common/AdWindowPopup.h"

namespace Tovarel::AdCommon {
namespace {

constexpr float MoveTime = 0.25F, Offset = 3000;

}  // namespace

void AdWindowPopup::Init(const AppMetadata& app, const std::string& callToAction) {
  GameIcon->Sprite = app.AppIcon;
  GameIcon->Owner().SetActive(app.AppIcon != nullptr);
  GameTitleText->SetText(app.AppTitle);
  GameDescriptionText->SetText(app.AppDescription);
  CallToActionButtonText->SetText(callToAction);
  PopupButton->Owner().SetActive(!callToAction.empty());
}

void AdWindowPopup::Show() {
  if (IsShowing()) return;
  Owner().SetActive(true);
  _shownPosition = Get<engine::Layout>()->AnchoredPosition();
  _hiddenShare = 1;
  Place();
}

void AdWindowPopup::WhenUpdated() {
  if (_hiddenShare <= 0) return;
  _hiddenShare = std::max(0.0F, _hiddenShare - engine::Clock::UnscaledFrameSeconds() / MoveTime);
  Place();
}

void AdWindowPopup::Place() {
  Get<engine::Layout>()->SetAnchoredPosition(_shownPosition - engine::Vector2{0, Offset * _hiddenShare});
}

}  // namespace Tovarel::AdCommon
