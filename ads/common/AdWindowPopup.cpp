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
  _isShowing = false;
  Place(1);
  Owner().SetActive(false);
}

void AdWindowPopup::Show() {
  _isShowing = true;
  Owner().SetActive(true);
}

void AdWindowPopup::WhenUpdated() {
  const float target = _isShowing ? 0 : 1, step = engine::Clock::UnscaledFrameSeconds() / MoveTime;
  if (_hiddenShare == target) return;
  Place(std::clamp(target, _hiddenShare - step, _hiddenShare + step));
  if (_hiddenShare == 1) Owner().SetActive(false);
}

void AdWindowPopup::Place(float hiddenShare) {
  _hiddenShare = hiddenShare;
  Get<engine::Layout>()->SetAnchoredPosition(_shownPosition - engine::Vector2{0, Offset * hiddenShare});
}

}  // namespace Tovarel::AdCommon
