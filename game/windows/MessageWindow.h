#pragma once

#include "engine/controls/Control.h"
#include "engine/controls/Label.h"
#include "game/ui/Texts.h"
#include "game/ui/windows/BaseWindow.h"

namespace Verdalis {

// Tells something. Its texts are the title and the description of the group "Gameplay.{About}".
class MessageWindow final : public BaseWindow {
 public:
  std::string About;
  bool IsPraise = false;  // with a trophy

  engine::Handle<engine::Object> Trophy;
  engine::Handle<engine::Label> Title, Description;
  engine::Handle<engine::Button> OkButton;
  void Describe(engine::Fields& f) override { FIELDS(f, Trophy, Title, Description, OkButton) }

 protected:
  void WhenOpened() override {
    Trophy->SetActive(IsPraise);
    Title->SetText(Trans("Gameplay." + About + ".Title"));
    Description->SetText(Trans("Gameplay." + About + ".Desc"));
    OkButton->Clicked.Add({this, &MessageWindow::Hide});
  }
};

}  // namespace Verdalis
