#pragma once

#include "engine/drawing/Clip.h"
#include "engine/drawing/Particles.h"
#include "game/farm_views/FieldPlacesController.h"
#include "game/farm_views/StepAlphaAnimation.h"

namespace Verdalis {

// The truck on its way between the barn and the fields: seen from the front on its way down, from behind on its way up,
// with its load in crates. While a belt replaces it, the crates travel on that.
class TruckView final : public FarmView {
 public:
  engine::Handle<engine::Object> BarnTruckStop, Body;  // the body takes the look of its stage and region
  engine::Handle<FieldPlacesController> Fields;
  engine::Handle<engine::ClipRenderer> TopRoadElementAnimator,  // the belt from the first field to the barn
      AppearingTruckBoosterAnimation;                           // where it arrives
  engine::Handle<StepAlphaAnimation> Load;
  engine::Handle<engine::ParticleRenderer> Dust;  // behind its wheels
  engine::Handle<engine::Image> ProgressBar;
  engine::Handle<BalanceUpdateAnimation> StorageText;
  engine::TemplateOf<engine::SpriteRenderer> BoxPrefab;

  void Describe(engine::Fields& f) override;

 protected:
  void Init() override;
  void WhenUpdated() override;

 private:
  engine::Vector3 StopAt(int fieldIndex) const;  // the barn's above the first field
  void OnUpgraded();
  void Drive(const Truck& truck);
  void GiveWay();
  bool TakeLook();
  void Jolt(bool isTurning);
  void ShowLoad(const Truck& truck, bool isUp);
  float LoadStep(const Truck& truck, const SoftCurrency& load) const;
  void MoveBoxes();

  int _field = -1;  // where it was last; when it turns back empty, it no longer says from where
  int _stage = -1;  // of its look
  engine::Handle<engine::ClipRenderer> _picture;
  bool _isReplaced = false;  // by the belt, to the level's end
  bool _isStanding = false;  // with its engine off
  engine::Tween _jolt;
  std::vector<engine::Handle<engine::Object>> _boxes;  // on the belt, one for each field
  double _beltSeconds = 0;                             // that it has run
};

}  // namespace Verdalis
