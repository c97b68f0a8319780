#pragma once

#include "engine/frames/Promise.h"
#include "framework/content/IBundlesLoader.h"
#include "game/configs/BundleConfig.h"
#include "game/state/BaseStateController.h"
#include "game/ui/tutorial/TutorialDesc.h"

namespace Verdalis {

class BundleController;
class DefsController;

// The tutorials of the current scene, and which ones the player has seen. A tutorial counts as finished from its start
// on, and so does one that the configuration doesn't switch on.
class TutorialController final : public BaseStateController {
 public:
  static constexpr const char* FarmTutorialsBundleName = "tutorials_farm";
  static constexpr const char* MetaTutorialsBundleName = "tutorials_meta";

  using Desc = std::shared_ptr<const TutorialDesc>;

  TutorialController(IGameState& owner, VQ::IBundlesLoader<BundleTag>& bundlesLoader,
                     const DefsController& defsController, const BundleController& bundleController)
      : BaseStateController(owner),
        _bundlesLoader(bundlesLoader),
        _defsController(defsController),
        _bundleController(bundleController) {}

  // Loads the tutorials of the farm or of the world map; other scenes keep those that are there.
  engine::Promise<> OnSceneLoad(const std::string& sceneName);
  std::vector<Desc> ActiveTutorials() const;  // that may start
  Desc GetTutorialDescFromCache(const std::string& fileName) const;

  bool CanStartTutorial(std::string_view tutorialName, std::string_view fileName) const {
    return !IsTutorialFinished(tutorialName, fileName);
  }
  bool IsTutorialFinished(std::string_view tutorialName, std::string_view fileName) const {
    return !IsOn(fileName) || IsTutorialStateFinished(tutorialName);
  }
  // Any of them: the versions of one tutorial for different players.
  bool IsTutorialFinished(std::span<const std::string_view> tutorialNames) const;
  bool IsTutorialStateFinished(std::string_view tutorialName) const;  // as it is saved
  void SetTutorialCompleted(const std::string& tutorialName);

  void Load(VQ::XmlNode node) override;
  void Save(VQ::XmlElement element) override;
  void Reset() override { _finished.Clear(); }

 private:
  bool IsOn(std::string_view fileName) const;

  VQ::IBundlesLoader<BundleTag>& _bundlesLoader;
  const DefsController& _defsController;
  const BundleController& _bundleController;
  engine::OrderedMap<std::string, Desc> _cache;  // by the names of their files
  engine::OrderedMap<std::string, bool> _finished;
};

}  // namespace Verdalis
