#include "game/ui/kit/CollectManager.h"

#include "game/records/RewardInfo.h"
#include "game/shell/sprites/SpriteSetupController.h"
#include "game/state/GameState.h"

namespace Verdalis {
namespace {

constexpr float SpreadTime = 0.25F, FlyTime = 0.55F, Spread = 130;
constexpr engine::Vector2 IconSize = {120, 120};

// One for one thing, and never so many that they hide the farm.
int IconsFor(const SoftCurrency& amount) {
  return amount > CollectManager::MaxIcons ? CollectManager::MaxIcons : static_cast<int>(static_cast<float>(amount));
}

}  // namespace

void CollectManager::Describe(engine::Fields& f) {
  f("SoftTarget", SoftTarget, {.Optional = true});
  f("HardTarget", HardTarget, {.Optional = true});
  f("MetaSoftTarget", MetaSoftTarget, {.Optional = true});
  f("BoosterTarget", BoosterTarget, {.Optional = true});
}

void CollectManager::ShowReward(const RewardInfo& reward, const engine::Object* spawnPoint) {
  Fly("coin", IconsFor(reward.Soft), spawnPoint, SoftTarget);
  Fly("gem", IconsFor(reward.Hard), spawnPoint, HardTarget);
  Fly("token", IconsFor(reward.MetaSoft), spawnPoint, MetaSoftTarget);
  for (const BoosterRewardInfo& each : reward.Boosters)
    if (auto shared = Player<SpriteSetupController>().SharedSpriteSetup())
      if (auto sprite = shared->GetBoosterRewardSprite(each.Type))
        Fly(sprite->Name(), each.Amount, spawnPoint, BoosterTarget);
}

void CollectManager::Fly(std::string_view picture, int count, const engine::Object* from,
                         const engine::Handle<engine::Object>& to) {
  if (!to || !to->IsActive()) return;
  auto sprite = engine::Packages::Find<engine::Sprite>(picture);
  const engine::Vector3 start = from ? from->Position() : Owner().Position();
  for (int i = 0; i < std::min(count, MaxIcons); ++i) {
    engine::Object& icon = *engine::Object::Make("Icon", &Owner());
    auto* image = icon.Add<engine::Image>();
    image->Sprite = sprite;
    image->KeepsAspect = true;
    image->CatchesPointer = false;
    image->Bounds().SetSize(IconSize);
    icon.SetPosition(start);
    const float angle = engine::Random::Float(0.0F, 6.283F), way = engine::Random::Float(0.3F, 1.0F) * Spread;
    const engine::Vector3 aside = {std::cos(angle) * way, std::sin(angle) * way, 0};
    engine::Sequence(icon)
        .Append(MoveTo(icon, start + aside, SpreadTime).SetEase(engine::Ease::OutSine))
        .AppendInterval(0.1F + 0.04F * static_cast<float>(i))
        .Append(MoveTo(icon, to->Position(), FlyTime).SetEase(engine::Ease::InOutSine))
        .Join(ScaleTo(icon, {0.6F, 0.6F, 1}, FlyTime))
        .AppendCallback([target = to, &icon] {
          icon.Destroy();
          if (target) engine::Tweens::KillAll(*target), target->SetLocalScale({1, 1, 1});
          if (target) PunchScale(*target, {0.15F, 0.15F, 0}, 0.25F, {.Count = 2});
        });
  }
}

}  // namespace Verdalis
