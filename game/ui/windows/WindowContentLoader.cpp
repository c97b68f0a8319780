#include "game/ui/windows/WindowContentLoader.h"

#include "game/values/LogTags.h"

namespace Verdalis {
namespace {

std::string PackageOf(WindowContentType type) {
  switch (type) {
    case WindowContentType::Embedded: return "common";
    case WindowContentType::Gameplay: return "gameplay_common_windows";
    case WindowContentType::Meta: return "meta_common_windows";
    case WindowContentType::Common: return "common_windows";
  }
  return {};
}

}  // namespace

const engine::OrderedMap<std::string, ContentInfo>& WindowContentSetup() {
  using enum WindowContentType;
  static const engine::OrderedMap<std::string, ContentInfo> windows = {
      {"WindowBackground", {Embedded, true}},
      {"SettingsWindow", {Common, true}},
      {"MessageWindow", {Common, true}},
      {"ItemInfoWindow", {Common}},
      {"SurveyWindow", {Common}},
      {"ShopWindow", {Common, true}},
      {"ShopQuantitySelectionWindow", {Common, true}},
      {"ConfirmPurchaseWindow", {Common, true}},
      {"SuccessfulPurchaseWindow", {Common, true}},
      {"ShopChestWindow", {Common}},
      {"RewardWindow", {Common, true}},
      {"ConfirmBoostWindow", {Common, true}},
      {"RobotFairWindow", {Common, true}},
      {"PlayerRobotsWindow", {Common, true}},
      {"RobotFairLoseWindow", {Common}},
      {"RobotFairExitWindow", {Common}},
      {"RobotFairWinWindow", {Common}},
      {"OfflineIncomeWindow", {Gameplay, true}},
      {"RobotInfoWindow", {Gameplay, true}},
      {"SaleWindow", {Gameplay, true}},
      {"RobotReplaceWindow", {Gameplay, true}},
      {"SelectAbilityWindow", {Gameplay}},
      {"DroneRewardWindow", {Gameplay, true}},
      {"BalloonRewardWindow", {Gameplay, true}},
      {"LevelCompleteWindow", {Gameplay, true}},
      {"StartLevelWindow", {Meta, true}},
      {"MergeWindow", {Meta, true}},
      {"NewOpenedFieldWindow", {Meta, true}},
      {"MetaRewardWindow", {Meta, true}},
      {"UnlockZoneWindow", {Meta, true}},
      {"QuitWindow", {Meta}},
      {"RateMeWindow", {Meta}},
      {"MigrationInformationWindow", {Meta}},
      {"DeeplinkQuestCompleteWindow", {Meta}},
  };
  return windows;
}

WindowContentLoader::TemplatePromise WindowContentLoader::Load(const std::string& windowName) {
  if (auto* known = _templates.Find(windowName)) return TemplatePromise::Resolved(*known);
  const ContentInfo* info = WindowContentSetup().Find(windowName);
  const auto refuse = [](std::string message) {
    return TemplatePromise::Rejected(std::make_shared<engine::Exception>(std::move(message)));
  };
  if (!info) return refuse("There is no window of the class " + windowName);
  const std::string package = PackageOf(info->Type);
  if (!_bundles.IsBundleDownloaded(package)) return refuse("The package is not on the device: " + package);
  return _bundles.DownloadBundle(package).Then([this, windowName](const std::shared_ptr<VQ::IBundleWrapper>& bundle) {
    return bundle->LoadAssetAsync<engine::Template>(windowName)
        .Then([this, windowName](const std::shared_ptr<engine::Template>& loaded) {
          _templates.Set(windowName, loaded);
          return loaded;
        });
  });
}

bool WindowContentLoader::IsWindowReady(const std::string& windowName) {
  const ContentInfo* info = WindowContentSetup().Find(windowName);
  if (!info) {
    VQ::Log::TraceErrorFormat(VerdalisLogTag::Window, "WindowContentLoader.IsWindowReady: unknown window type: {0}",
                              windowName);
    return false;
  }
  return info->IsCached || _bundles.IsBundleDownloaded(PackageOf(info->Type));
}

void WindowContentLoader::PreloadToCache() {
  for (const auto& [name, info] : WindowContentSetup())
    if (info.IsCached && !_templates.Has(name) && _bundles.IsBundleDownloaded(PackageOf(info.Type)))
      Load(name).Catch([name = name](const engine::ExceptionPtr& error) {
        VQ::Log::TraceErrorFormat(VerdalisLogTag::Window, "WindowContentLoader.PreloadWindowsFromBundles({0}): {1}",
                                  name, error->Message());
      });
}

void WindowContentLoader::ForgetOthers() {
  std::vector<std::string> others;
  for (const auto& [name, loaded] : _templates)
    if (!WindowContentSetup().Find(name)->IsCached) others.push_back(name);
  for (const std::string& each : others) _templates.Remove(each);
}

}  // namespace Verdalis
