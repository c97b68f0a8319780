#pragma once

#include "ads/common/AdUnit.h"
#include "engine/controls/Control.h"
#include "engine/controls/Controls.h"
#include "engine/controls/Image.h"
#include "engine/controls/Label.h"

namespace Tovarel::AdCommon {

// What the ad is about, with a button that leads there. Comes up from below the screen.
class AdWindowPopup final : public engine::Component {
 public:
  engine::Handle<engine::Button> PopupButton;
  engine::Handle<engine::Image> GameIcon;
  engine::Handle<engine::Label> GameTitleText, GameDescriptionText, CallToActionButtonText;
  void Describe(engine::Fields& f) override {
    FIELDS(f, PopupButton, GameIcon, GameTitleText, GameDescriptionText, CallToActionButtonText)
  }

  void Init(const AppMetadata& app, const std::string& callToAction);  // an empty one: there is no button
  bool IsShowing() const { return Owner().IsActive(); }
  void Show();

 protected:
  void WhenUpdated() override;

 private:
  void Place();
  engine::Vector2 _shownPosition;
  float _hiddenShare = 0;
};

}  // namespace Tovarel::AdCommon
