#pragma once

#include "engine/drawing/Clip.h"
#include "engine/drawing/Particles.h"
#include "game/farm_views/FieldPlacesController.h"
#include "game/shell/sprites/Catalogue.h"

namespace Verdalis {

// The truck on its way between the barn and the fields: seen from the front on its way down, from behind on its way up,
// with its load in crates. While a belt replaces it, the crates travel on that.
class TruckView final : public FarmView {
 public:
  engine::Handle<engine::Object> BarnTruckStop, Body;
  engine::Handle<FieldPlacesController> Fields;
  engine::Handle<engine::ClipRenderer> Picture, TopRoadElementAnimator,  // the belt from the first field to the barn
      AppearingTruckBoosterAnimation;                                    // where it arrives
  engine::Handle<engine::SpriteRenderer> Load;
  engine::Handle<engine::ParticleRenderer> Dust;  // behind its wheels
  engine::Handle<engine::Image> ProgressBar;
  engine::Handle<BalanceUpdateAnimation> StorageText;
  std::vector<std::shared_ptr<engine::Clip>> Looks;  // by the truck's stage
  std::vector<SpritePtr> Loads;                      // from the smallest
  engine::TemplateOf<engine::SpriteRenderer> BoxPrefab;

  void Describe(engine::Fields& f) override;

 protected:
  void Init() override;
  void WhenUpdated() override;

 private:
  engine::Vector3 StopAt(int fieldIndex) const;  // the barn's above the first field
  void OnUpgraded();
  void Jolt(bool isTurning);
  void ShowLoad(const Truck& truck, bool isUp);
  void ShowBoxes(bool isBeltRunning);

  int _field = -1;  // where it was last; when it turns back empty, it no longer says from where
  bool _hasLook = false, _isReplaced = false;
  engine::Tween _jolt;
  std::vector<engine::Handle<engine::Object>> _boxes;  // on the belt, one for each field
  float _beltSeconds = 0;                              // that it has run
};

}  // namespace Verdalis
