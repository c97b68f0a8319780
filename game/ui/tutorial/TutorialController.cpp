#include "game/ui/tutorial/TutorialController.h"

#include "framework/xml/XmlElementExtensions.h"
#include "game/events/TutorialEvents.h"
#include "game/state/BundleController.h"
#include "game/state/DefsController.h"
#include "game/values/LogTags.h"

namespace Verdalis {

engine::Promise<> TutorialController::OnSceneLoad(const std::string& sceneName) {
  const bool isFarm = sceneName.starts_with("Farm_");
  if (!isFarm && sceneName != "WorldMap") return engine::Promise<>::Resolved();
  const std::string bundleName = isFarm ? FarmTutorialsBundleName : MetaTutorialsBundleName;
  if (!_bundleController.HasBundle(bundleName)) {
    VQ::EventManager::Fire<Events::Tutorials::TutorialCacheUpdated>();
    return engine::Promise<>::Resolved();
  }

  const engine::Promise<> done;
  _bundlesLoader.DownloadBundle(bundleName)
      .Then([](const std::shared_ptr<VQ::IBundleWrapper>& bundle) { return bundle->LoadAllAssetAsync<TutorialDesc>(); })
      .WhenSettled(engine::WhileLives(
          *this, [=, this](const engine::Promise<std::vector<std::shared_ptr<TutorialDesc>>>& loading) {
            if (loading.State() != engine::PromiseState::Resolved) {
              VQ::Log::TraceErrorFormat(VQ::LogTag::Bundles, "TutorialController: Download failed {0}", bundleName);
              done.Reject(loading.Error());
              return;
            }
            _cache.Clear();
            for (const auto& each : loading.Result()) _cache[each->Name()] = each;
            VQ::EventManager::Fire<Events::Tutorials::TutorialCacheUpdated>();
            done.Resolve();
          }));
  return done;
}

std::vector<TutorialController::Desc> TutorialController::ActiveTutorials() const {
  std::vector<Desc> active;
  for (const auto& [fileName, desc] : _cache)
    if (CanStartTutorial(desc->TutorialName, fileName)) active.push_back(desc);
  return active;
}

TutorialController::Desc TutorialController::GetTutorialDescFromCache(const std::string& fileName) const {
  if (const Desc* found = _cache.Find(fileName)) return *found;
  VQ::Log::TraceErrorFormat(VerdalisLogTag::Tutorial, "TutorialDesc for name '{0}' wasn't downloaded", fileName);
  return nullptr;
}

bool TutorialController::IsTutorialFinished(std::span<const std::string_view> tutorialNames) const {
  return std::ranges::any_of(tutorialNames, [this](std::string_view name) { return IsTutorialFinished(name, name); });
}

bool TutorialController::IsTutorialStateFinished(std::string_view tutorialName) const {
  const bool* isFinished = _finished.Find(std::string(tutorialName));
  return isFinished && *isFinished;
}

void TutorialController::SetTutorialCompleted(const std::string& tutorialName) {
  if (IsTutorialStateFinished(tutorialName)) {
    VQ::Log::TraceErrorFormat(VerdalisLogTag::Tutorial, "Trying to finish already finished tutorial '{0}'",
                              tutorialName);
    return;
  }
  _finished[tutorialName] = true;
  Owner().Save();
}

void TutorialController::Load(VQ::XmlNode node) {
  for (VQ::XmlNode each : node.Children("tutorial"))
    _finished[VQ::GetNotEmptyStringAttr(each, "name")] = VQ::GetAttrValue(each, "value", false);
}

void TutorialController::Save(VQ::XmlElement element) {
  for (const auto& [name, isFinished] : _finished) {
    VQ::XmlElement tutorial = element.AddChild("tutorial");
    VQ::AddAttrValue(tutorial, "name", name);
    VQ::AddAttrValue(tutorial, "value", isFinished);
  }
}

bool TutorialController::IsOn(std::string_view fileName) const {
  return std::ranges::find(_defsController.Tutorials(), fileName) != _defsController.Tutorials().end();
}

}  // namespace Verdalis
