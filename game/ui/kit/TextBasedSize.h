#pragma once

#include "game/ui/GameComponent.h"

namespace Verdalis {

// Gives its rectangle the width that goes with the number of letters on the label of its object. For other numbers it
// stays as it is.
class TextBasedSize final : public GameComponent {
 public:
  std::vector<int> CharacterCount;
  std::vector<float> SteppedSizeX;  // for each of them

  void Describe(engine::Fields& f) override { FIELDS(f, CharacterCount, SteppedSizeX) }

 protected:
  void CheckDescription() override;
  void WhenUpdated() override;

 private:
  std::string _text;
};

}  // namespace Verdalis
