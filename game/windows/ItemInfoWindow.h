#pragma once

#include "engine/controls/Control.h"
#include "engine/controls/Image.h"
#include "engine/controls/Label.h"
#include "game/ui/windows/BaseWindow.h"

namespace Verdalis {

// Explains something that a reward or a bundle holds.
class ItemInfoWindow final : public BaseWindow {
 public:
  std::string Title, Desc;
  std::shared_ptr<engine::Sprite> Picture;

  engine::Handle<engine::Label> TitleText, DescText;
  engine::Handle<engine::Image> ItemIcon;
  engine::Handle<engine::Button> OkButton;
  void Describe(engine::Fields& f) override { FIELDS(f, TitleText, DescText, ItemIcon, OkButton) }

 protected:
  void WhenOpened() override {
    TitleText->SetText(Title);
    DescText->SetText(Desc);
    ItemIcon->Sprite = Picture;
    OkButton->Clicked.Add({this, &ItemInfoWindow::Hide});
  }
};

}  // namespace Verdalis
