#include "game/ui/kit/CollectManager.h"

#include <numbers>

#include "engine/controls/Canvas.h"
#include "engine/controls/Image.h"
#include "engine/controls/Input.h"
#include "engine/drawing/Camera.h"
#include "engine/frames/ObjectTweens.h"
#include "game/records/RewardInfo.h"
#include "game/shell/context/VerdalisContext.h"
#include "game/shell/sprites/SpriteSetupController.h"
#include "game/state/GameState.h"
#include "game/state/IRewardCollector.h"

namespace Verdalis {
namespace {

bool IsWindowOpen() { return VerdalisContext::Instance().WindowManager.HasAnyActiveWindows(); }

int IconsFor(const SoftCurrency& amount) {
  return static_cast<int>(static_cast<float>(SoftCurrency::Clamp(amount, 0, CollectManager::MaxAmount)));
}

}  // namespace

void CollectItem::Describe(engine::Fields& f) {
  FIELDS(f, IdleSortingLayer, FlyingSortingLayer, SpawnTime, FlyTime, AutoFlyDelay, MaxSpawnDistance)
}

void CollectItem::Start(engine::Handle<engine::Object> to, int number) {
  _to = std::move(to);
  _wasWindowOpen = IsWindowOpen();
  const float angle = engine::Random::Float(0.0F, 2 * std::numbers::pi_v<float>);
  const float way = std::sqrt(engine::Random::Float(0.0F, 1.0F)) * MaxSpawnDistance;
  const engine::Vector3 aside = {std::cos(angle) * way, std::sin(angle) * way, 0};
  LieAt(IdleSortingLayer);
  Owner().SetLocalScale({0.3F, 0.3F, 1});
  _way = engine::Sequence(*this)
             .Append(MoveTo(Owner(), Owner().LocalPosition() + aside, SpawnTime, engine::Space::Local)
                         .SetEase(engine::Ease::OutSine))
             .Join(ScaleTo(Owner(), {1, 1, 1}, SpawnTime).SetEase(engine::Ease::OutBack))
             .AppendCallback([this] { _isIdle = true; })
             .InsertCallback(AutoFlyDelay + 0.04F * static_cast<float>(number), [this] { FlyAway(); });
}

// Before an open window; otherwise where the scene has it, which is behind the counters, so that they can be read.
void CollectItem::LieAt(int order) {
  auto& canvas = *Get<engine::Canvas>();
  canvas.SortingOrder = order;
  canvas.SortsOnItsOwn = IsWindowOpen();
}

void CollectItem::WhenUpdated() {
  if (!_wasWindowOpen && IsWindowOpen()) return Owner().Destroy();
  // A touch also reaches what lies below: the icons are in nobody's way.
  for (const engine::Finger& each : engine::Input::Fingers())
    if (Get<engine::Image>()->Bounds().Contains(engine::Camera::Main()->ToWorld(each.Position))) FlyAway();
}

void CollectItem::FlyAway() {
  if (!std::exchange(_isIdle, false)) return;
  _way.Kill();
  if (!_to) return Owner().Destroy();
  LieAt(FlyingSortingLayer);
  _way = engine::Sequence(*this)
             .Append(MoveTo(Owner(), _to->Position(), FlyTime).SetEase(engine::Ease::InOutSine))
             .Insert(0.75F * FlyTime, ScaleTo(Owner(), {}, 0.25F * FlyTime).SetEase(engine::Ease::Linear))
             .OnComplete([this] { Land(); });
}

// Where it arrives gives way, a small counter and a wide tray by as many units.
void CollectItem::Land() {
  if (const engine::Layout* bounds = _to ? engine::Layout::Of(&*_to) : nullptr) {
    const float size = 1 + 24 / std::max(100.0F, bounds->LocalRect().Width);
    _to->SetLocalScale({size, size, 1});
    ScaleTo(*_to, {1, 1, 1}, 0.2F);
  }
  Owner().Destroy();
}

void CollectManager::Describe(engine::Fields& f) {
  f("SoftTarget", SoftTarget, {.Optional = true});
  f("HardTarget", HardTarget, {.Optional = true});
  f("MetaSoftTarget", MetaSoftTarget, {.Optional = true});
  f("BoosterTarget", BoosterTarget, {.Optional = true});
  f("BuildingTarget", BuildingTarget, {.Optional = true});
}

engine::Promise<> CollectManager::SpawnCoreSoft(const SoftCurrency& amount, const engine::Object* from) {
  return Fly("coin", amount > 0 ? MaxAmount : 0, from, SoftTarget);
}

engine::Promise<> CollectManager::SpawnMetaSoft(const SoftCurrency& amount, const engine::Object* from) {
  return Fly("token", IconsFor(amount), from, MetaSoftTarget);
}

engine::Promise<> CollectManager::SpawnHard(int amount, const engine::Object* from) {
  return Fly("gem", amount, from, HardTarget);
}

engine::Promise<> CollectManager::SpawnRewardsViewOnly(const RewardInfo& reward, const engine::Object* from) {
  if (reward.IsEmpty()) return engine::Promise<>::Resolved();
  std::vector<engine::Promise<>> all = {SpawnHard(reward.Hard, from), SpawnMetaSoft(reward.MetaSoft / 25, from),
                                        SpawnCoreSoft(reward.Soft, from)};
  if (!reward.TimeSoft.IsZero()) all.push_back(SpawnCoreSoft(1, from));
  if (const auto sprites = Player<SpriteSetupController>().SharedSpriteSetup())
    for (const BoosterRewardInfo& each : reward.Boosters)
      if (const auto sprite = sprites->GetBoosterRewardSprite(each.Type))
        all.push_back(Fly(sprite->Name(), each.Amount, from, BoosterTarget));
  if (const auto buildings = Player<SpriteSetupController>().MetaObjectsSetup())
    for (const MetaBuildingInfo& each : reward.MetaBuildings)
      if (const auto sprite = buildings->GetCardIcon(each.Type, each.Level))
        all.push_back(Fly(sprite->Name(), each.Amount, from, BuildingTarget));
  return engine::All(all);
}

void CollectManager::SpawnRewards(const RewardInfo& reward, const engine::Object* from, IRewardCollector& collector,
                                  std::function<void()> onFinish) {
  SpawnRewardsViewOnly(reward, from).Then([reward, &collector, onFinish = std::move(onFinish)] {
    collector.CollectReward(reward, "add_field");
    if (onFinish) onFinish();
  });
}

engine::Promise<> CollectManager::Fly(std::string_view picture, int count, const engine::Object* from,
                                      const engine::Handle<engine::Object>& to) {
  std::vector<engine::Promise<>> landed;
  const auto sprite = engine::Packages::Find<engine::Sprite>(picture);
  for (int i = 0; to && IsActiveAndEnabled() && i < std::min(count, MaxAmount); ++i) {
    CollectItem& item = *engine::Packages::Find<engine::Template>("CollectItem")->Copy<CollectItem>(&Owner());
    item.Get<engine::Image>()->Sprite = sprite;
    item.Owner().SetPosition(from ? from->Position() : Owner().Position());
    item.Start(to, i);
    landed.push_back(item.Landed);
  }
  return engine::All(landed);
}

}  // namespace Verdalis
