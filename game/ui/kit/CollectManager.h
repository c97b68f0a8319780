#pragma once

#include "engine/frames/Promise.h"
#include "engine/frames/Tween.h"
#include "game/farm/FarmNeighbours.h"
#include "game/ui/GameComponent.h"
#include "game/values/SoftCurrency.h"

namespace engine {
class Sprite;
}

namespace Verdalis {

class IRewardCollector;

// One icon on its way. It ends with its object, however that comes about.
class CollectItem final : public GameComponent {
 public:
  int IdleSortingLayer = 3, FlyingSortingLayer = 5;                                  // the order of its own canvas
  float SpawnTime = 0.3F, FlyTime = 3, AutoFlyDelay = 1.5F, MaxSpawnDistance = 100;  // in seconds and units
  engine::Promise<> Landed;

  void Start(engine::Handle<engine::Object> to, int number);
  void Describe(engine::Fields& f) override;

 protected:
  void WhenUpdated() override;
  void WhenDestroyed() override { Landed.Resolve(); }

 private:
  void LieAt(int order);
  void FlyAway();
  void Land();

  engine::Handle<engine::Object> _to;
  engine::Tween _way;
  bool _isIdle = false, _wasWindowOpen = false;
};

// Lets what the player receives fly to where it is counted. The icons pop out around a place, hover, and leave one
// after the other or when they are touched; a window that opens ends them all. Every promise settles once its icons are
// gone, also with the scene, so that a reward may be granted at its end.
class CollectManager final : public GameComponent, public IRewardFlights {
 public:
  static constexpr int MaxAmount = 10;  // icons for one thing

  engine::Handle<engine::Object> SoftTarget, HardTarget, MetaSoftTarget, BoosterTarget, BuildingTarget;

  // Where nothing is named, they come out of this object.
  engine::Promise<> SpawnCoreSoft(const SoftCurrency& amount, const engine::Object* from);
  engine::Promise<> SpawnMetaSoft(const SoftCurrency& amount, const engine::Object* from);
  engine::Promise<> SpawnHard(int amount, const engine::Object* from);
  engine::Promise<> SpawnRewardsViewOnly(const RewardInfo& reward, const engine::Object* from);
  // Grants the reward when the last icon has landed.
  void SpawnRewards(const RewardInfo& reward, const engine::Object* from, IRewardCollector& collector,
                    std::function<void()> onFinish = {});
  engine::Promise<> Fly(std::string_view picture, int count, const engine::Object* from,
                        const engine::Handle<engine::Object>& to);
  void ShowReward(const RewardInfo& reward, const engine::Object* from) override { SpawnRewardsViewOnly(reward, from); }

  void Describe(engine::Fields& f) override;
};

}  // namespace Verdalis
