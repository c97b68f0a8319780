#include "game/shell/sprites/SpriteSetupController.h"

#include "game/state/FarmController.h"
#include "game/state/GameplayController.h"

namespace Verdalis {
namespace {

constexpr const char* SharedName = "SharedSpriteSetup";
constexpr const char* SharedFarmName = "SharedFarmSpriteSetup";
constexpr const char* MetaObjectsName = "MetaObjectsSetup";
constexpr const char* ShopName = "ShopSpriteSetup";

std::string RegionName(int spritesIndex) { return engine::Format("Farm_Region_{0}", spritesIndex); }
std::string RegionBundle(int spritesIndex) { return engine::Format("farm_region_{0}_spritesetup", spritesIndex); }

// Resolves in either case.
engine::Promise<> Ended(const engine::Promise<>& promise) {
  const engine::Promise<> ended;
  promise.WhenSettled([ended](const engine::Promise<>&) { ended.Resolve(); });
  return ended;
}

}  // namespace

SpriteSetupController::SpriteSetupController(IGameState& owner, VQ::IBundlesLoader<BundleTag>& bundlesLoader,
                                             const FarmController& farmController,
                                             const GameplayController& gameplayController)
    : BaseStateController(owner),
      _bundlesLoader(bundlesLoader),
      _farmController(farmController),
      _gameplayController(gameplayController) {}

template <class T>
std::shared_ptr<T> SpriteSetupController::Find(const std::string& name) const {
  auto found = _setups.find(name);
  return found == _setups.end() ? nullptr : std::dynamic_pointer_cast<T>(found->second);
}

std::shared_ptr<Verdalis::SharedSpriteSetup> SpriteSetupController::SharedSpriteSetup() const {
  return Find<Verdalis::SharedSpriteSetup>(SharedName);
}
std::shared_ptr<Verdalis::SharedFarmSpriteSetup> SpriteSetupController::SharedFarmSpriteSetup() const {
  return Find<Verdalis::SharedFarmSpriteSetup>(SharedFarmName);
}
std::shared_ptr<Verdalis::MetaObjectsSetup> SpriteSetupController::MetaObjectsSetup() const {
  return Find<Verdalis::MetaObjectsSetup>(MetaObjectsName);
}
std::shared_ptr<Verdalis::ShopSpriteSetup> SpriteSetupController::ShopSpriteSetup() const {
  return Find<Verdalis::ShopSpriteSetup>(ShopName);
}
std::shared_ptr<RegionSpriteSetup> SpriteSetupController::GetRegionSpriteSetup(int spritesIndex) const {
  return Find<RegionSpriteSetup>(RegionName(spritesIndex));
}

const TruckOverrideEntry* SpriteSetupController::GetTruckOverrideEntry(int regionSpritesIndex, int truckStage) const {
  const auto region = GetRegionSpriteSetup(regionSpritesIndex);
  return region ? region->TruckOverrides.Find(truckStage) : nullptr;
}
engine::Object* SpriteSetupController::GetTruckViewContentInstance(int truckStage) const {
  const auto setup = SharedFarmSpriteSetup();
  return setup ? setup->GetTruckViewContentInstance(truckStage) : nullptr;
}
SpritePtr SpriteSetupController::GetQuestIcon(QuestType questType, std::string_view additionalKey) const {
  const auto setup = SharedFarmSpriteSetup();
  return setup ? setup->GetQuestIcon(questType, std::string(additionalKey)) : nullptr;
}

// At once when it is here; a second request joins the first one on its way. A failure is reported, and the next request
// tries again.
template <class T>
engine::Promise<> SpriteSetupController::Load(const std::string& name, const std::string& bundleName) {
  if (Find<T>(name)) return engine::Promise<>::Resolved();
  if (auto found = _loading.find(name); found != _loading.end()) return found->second;
  const engine::Promise<> done;
  _loading.emplace(name, done);
  _bundlesLoader.DownloadBundle(bundleName)
      .Then([name](const std::shared_ptr<VQ::IBundleWrapper>& bundle) { return bundle->LoadAssetAsync<T>(name); })
      .WhenSettled(engine::WhileLives(*this, [=, this](const engine::Promise<std::shared_ptr<T>>& settled) {
        _loading.erase(name);
        if (settled.State() == engine::PromiseState::Resolved) {
          _setups.emplace(name, settled.Result());
          done.Resolve();
        } else {
          VQ::Log::TraceErrorFormat(VQ::LogTag::Bundles, "SpriteSetupController: Load {0} failed", name);
          done.Reject(settled.Error());
        }
      }));
  return done;
}

engine::Promise<> SpriteSetupController::LoadRegion(int regionIndex) {
  if (!_farmController.HasRegion(regionIndex)) return engine::Promise<>::Resolved();
  const int spritesIndex = _farmController.GetRegionSpritesIndex(regionIndex);
  return Load<RegionSpriteSetup>(RegionName(spritesIndex), RegionBundle(spritesIndex));
}

// A scene can be played without them.
engine::Promise<> SpriteSetupController::LoadShared() {
  return engine::All({Ended(Load<Verdalis::SharedSpriteSetup>(SharedName, "sharedspritesetup")),
                      Ended(Load<Verdalis::SharedFarmSpriteSetup>(SharedFarmName, "sharedfarmspritesetup")),
                      Ended(Load<Verdalis::MetaObjectsSetup>(MetaObjectsName, "metaobjectssetup"))});
}

// Regions behind the current one can be visited at any time; those ahead are taken only if nothing must be downloaded.
void SpriteSetupController::PostLoad() {
  LoadShared();
  Load<RegionSpriteSetup>(RegionName(0), RegionBundle(0));
  for (int region = 0; region < _farmController.GetRegionsNum(); ++region)
    if (region <= _gameplayController.CurLevelId().RegionIndex ||
        _bundlesLoader.IsBundleDownloaded(RegionBundle(_farmController.GetRegionSpritesIndex(region))))
      LoadRegion(region);
  Load<Verdalis::ShopSpriteSetup>(ShopName, "shopspritesetup");
}

engine::Promise<> SpriteSetupController::OnSceneLoad() {
  return engine::All({LoadShared(), LoadRegion(_gameplayController.CurLevelId().RegionIndex),
                      Load<Verdalis::ShopSpriteSetup>(ShopName, "shopspritesetup")});
}

}  // namespace Verdalis
