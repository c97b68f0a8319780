#pragma once

#include "ads/common/AdUnit.h"
#include "engine/controls/Control.h"
#include "engine/controls/Controls.h"
#include "engine/controls/Image.h"
#include "engine/controls/Label.h"

namespace Tovarel::AdCommon {

// What the ad is about, with a button that leads there. Comes up from below the screen and goes back there.
class AdWindowPopup final : public engine::Component {
 public:
  engine::Handle<engine::Button> PopupButton;
  engine::Handle<engine::Image> GameIcon;
  engine::Handle<engine::Label> GameTitleText, GameDescriptionText, CallToActionButtonText;
  void Describe(engine::Fields& f) override {
    FIELDS(f, PopupButton, GameIcon, GameTitleText, GameDescriptionText, CallToActionButtonText)
  }

  void Init(const AppMetadata& app, const std::string& callToAction);  // an empty one: there is no button
  bool IsShowing() const { return _isShowing; }
  void Show();
  void Hide() { _isShowing = false; }

 protected:
  void WhenCreated() override { _shownPosition = Get<engine::Layout>()->AnchoredPosition(); }
  void WhenUpdated() override;

 private:
  void Place(float hiddenShare);
  engine::Vector2 _shownPosition;
  bool _isShowing = false;
  float _hiddenShare = 1;
};

}  // namespace Tovarel::AdCommon
