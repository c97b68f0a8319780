#pragma once

#include "game/ui/View.h"

namespace Verdalis {

// Keeps the label on its object to one text of the game. Texts that change are set by the view that they belong to.
class LocaleText final : public View {
 public:
  std::string Id;
  void Describe(engine::Fields& f) override { f("Id", Id); }

 protected:
  void CheckDescription() override;
  void Refresh() override;
};

}  // namespace Verdalis
