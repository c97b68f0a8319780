#pragma once

#include "engine/frames/Promise.h"
#include "framework/content/IBundlesLoader.h"
#include "game/configs/BundleConfig.h"
#include "game/robots/RobotStateGenerator.h"
#include "game/shell/sprites/MetaObjectsSetup.h"
#include "game/shell/sprites/RegionSpriteSetup.h"
#include "game/shell/sprites/SharedFarmSpriteSetup.h"
#include "game/shell/sprites/SharedSpriteSetup.h"
#include "game/shell/sprites/ShopSpriteSetup.h"
#include "game/state/BaseStateController.h"

namespace Verdalis {

class FarmController;
class GameplayController;

// Loads the catalogues of pictures out of their packages, each once, and keeps them as long as the player's game. A
// scene finds all that it needs: `Player<SpriteSetupController>().GetRegionSpriteSetup(0)`. Null is what has not
// been loaded.
class SpriteSetupController final : public BaseStateController, public IFarmArt, public IRobotParts {
 public:
  SpriteSetupController(IGameState& owner, VQ::IBundlesLoader<BundleTag>& bundlesLoader,
                        const FarmController& farmController, const GameplayController& gameplayController);

  std::shared_ptr<Verdalis::SharedSpriteSetup> SharedSpriteSetup() const;
  std::shared_ptr<Verdalis::SharedFarmSpriteSetup> SharedFarmSpriteSetup() const;
  std::shared_ptr<Verdalis::MetaObjectsSetup> MetaObjectsSetup() const;
  std::shared_ptr<Verdalis::ShopSpriteSetup> ShopSpriteSetup() const;
  // By `FarmController::GetRegionSpritesIndex`: regions can share a look.
  std::shared_ptr<RegionSpriteSetup> GetRegionSpriteSetup(int spritesIndex) const;

  // Everything that the next scene shows is there when it resolves.
  engine::Promise<> OnSceneLoad();

  const TruckOverrideEntry* GetTruckOverrideEntry(int regionSpritesIndex, int truckStage) const override;
  engine::Object* GetTruckViewContentInstance(int truckStage) const override;
  SpritePtr GetQuestIcon(QuestType questType, std::string_view additionalKey) const override;
  bool IsLoaded() const override { return SharedFarmSpriteSetup() != nullptr; }
  std::string GetRobotViewPartByType(RobotPartType type) const override {
    return SharedFarmSpriteSetup()->GetRobotViewPartByType(type);
  }
  void PostLoad() override;

 private:
  template <class T>
  std::shared_ptr<T> Find(const std::string& name) const;
  template <class T>
  engine::Promise<> Load(const std::string& name, const std::string& bundleName);
  engine::Promise<> LoadRegion(int regionIndex);
  engine::Promise<> LoadShared();

  VQ::IBundlesLoader<BundleTag>& _bundlesLoader;
  const FarmController& _farmController;
  const GameplayController& _gameplayController;
  std::unordered_map<std::string, std::shared_ptr<engine::DataAsset>> _setups;
  std::unordered_map<std::string, engine::Promise<>> _loading;
};

}  // namespace Verdalis
