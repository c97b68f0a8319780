#pragma once

#include "game/ui/GameComponent.h"

namespace Verdalis {

// A row of one crop, in the steps of its growth: young, grown, ripe.
class FieldBlockView final : public GameComponent {
 public:
  static constexpr int Stage2MinLevel = 24, Stage3MinLevel = 49;

  std::vector<engine::Handle<engine::Object>> States;
  std::vector<float> Sizes = {0.84F, 0.92F, 1};  // at first, and from those levels on

  void Refresh(int fieldLevel, int startLevel);
  void ShowGrowth(float progress);
  void Describe(engine::Fields& f) override { FIELDS(f, States, Sizes) }

 protected:
  void CheckDescription() override;

 private:
  float _size = -1;  // none yet
};

// What grows on a field. Each upgrade adds a row, as long as there are any, and lets the worker walk farther along
// them.
class FieldViewContent final : public GameComponent {
 public:
  std::vector<engine::Handle<FieldBlockView>> Blocks;
  std::vector<engine::Handle<engine::Object>> Stops;  // the ends of his walk, one for each two levels

  void Refresh(int fieldLevel);
  void ShowGrowth(float progress);  // 1: ripe
  const engine::Object& CurFarmersStop() const { return Stops.empty() ? Owner() : *Stops[_curFarmerEndPointIndex]; }
  void Describe(engine::Fields& f) override { FIELDS(f, Blocks, Stops) }

 protected:
  void CheckDescription() override;

 private:
  size_t _curFarmerEndPointIndex = 0;
};

}  // namespace Verdalis
