// What windows and scenes say to their developers only.
#pragma once

#include "game/ui/View.h"

namespace Verdalis {

// Its objects are seen in developers' builds. It stands on another object than they.
class DevInfoHider final : public View {
 public:
  std::vector<engine::Handle<engine::Object>> ObjectsToHide;
  void Describe(engine::Fields& f) override { FIELDS(f, ObjectsToHide) }

 protected:
  void Refresh() override;
};

// Lines that are written one after the other.
class WindowDebugText final : public engine::Component {
 public:
  engine::Handle<engine::Label> Text;
  void Describe(engine::Fields& f) override { FIELDS(f, Text) }

  void SetText(const std::string& text) { Text->SetText(text); }
  void Append(const std::string& text) { Text->SetText(Text->Text() + text); }
  void AppendLine(const std::string& text) { Append("\n" + text + "\n"); }
  void ResetText() { SetText(""); }
};

}  // namespace Verdalis
