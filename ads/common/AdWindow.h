#pragma once

#include "ads/common/AdVideoPlayer.h"
#include "ads/common/AdWindowPopup.h"
#include "ads/common/IAdWindow.h"
#include "ads/common/LocalizationManager.h"

namespace Tovarel::AdCommon {

struct AdWindowSettings {
  std::string AdWindowPrefabPath = "TovarelAdCommon/AdWindow";  // the template, among the game's resources
  bool PreloadWindows = true;                                   // the first ad needn't wait for its window
  bool CacheWindows = true;                                     // nor the next one: the window stays, unseen
  float VideoPrepareTimeOut = 5;  // seconds without anything new until a film is given up that hasn't begun
};

// An ad above all else: a film or a picture, the time until it can be closed, and what it is about. Whatever happens,
// there is a moment from which on the player can leave it, or it says that it failed.
class AdWindow final : public engine::Component {
 public:
  engine::Handle<engine::Image> StaticImage;
  engine::Handle<AdVideoPlayer> VideoPlayer;
  engine::Handle<engine::Object> Controls, Loader, Progress;  // the loader covers what isn't there yet
  engine::Handle<engine::Label> LoadingText, ProgressText;
  engine::Handle<engine::Image> ProgressImage;
  engine::Handle<engine::Button> CloseAdButton, DisableSoundButton, EnableSoundButton;
  engine::Handle<engine::Button> ConsumeAdButton;  // all over the screen
  engine::Handle<AdWindowPopup> AdPopup;
  void Describe(engine::Fields& f) override;

  void InitLoader(const LocalizationManager& texts);
  void Init(const AdCommonSettings& settings, const AdWindowSettings& windowSettings, const LocalizationManager& texts,
            AdUnit unit, std::shared_ptr<IAdUnitHandler> handler, std::function<void(float seconds)> onPrepared);
  void DeInit();  // unseen, as before the first ad

 protected:
  bool UpdatesFirst() const override { return true; }  // before anybody else hears of the back key
  void WhenCreated() override;
  void WhenUpdated() override;
  void WhenDestroyed() override;

 private:
  void Show(const AdWindowSettings& windowSettings, const LocalizationManager& texts);
  void StartCountdown(float seconds);
  void CountDown(float seconds);
  void OnVideoPrepared(float waited);
  void OnVideoErrorReceived(const std::string& error, bool isTimeout);
  void Complete() { Close(CloseReason::Completed); }
  void Close(CloseReason reason);
  void OpenAdUrl() { _handler->OpenAdUrl(_unit); }
  void OnAdClick();
  void EnableSound() { ChangeVideoSound(true); }
  void DisableSound() { ChangeVideoSound(false); }
  void ChangeVideoSound(bool isEnabled);

  const AdCommonSettings* _settings = nullptr;
  AdUnit _unit;
  std::shared_ptr<IAdUnitHandler> _handler;  // null before the ad and after it
  std::function<void(float)> _onPrepared;
  std::optional<float> _closeDelay;  // none while nobody knows how long the film is
  float _closeTimer = 0, _popupTimer = 0;
  bool _isWatched = false;
};

class AdWindowManager final : public IAdWindowManager {
 public:
  explicit AdWindowManager(const AdCommonSettings& settings, AdWindowSettings windowSettings = {});
  ~AdWindowManager() override;

  LocalizationManager& Texts() { return _texts; }
  std::unique_ptr<IAdWindow> LoadAdWindow() override;

 private:
  class OpenWindow;
  AdWindow* MakeWindow() const;
  void ReleaseAdWindow(AdWindow& window);

  const AdCommonSettings& _settings;
  AdWindowSettings _windowSettings;
  LocalizationManager _texts;
  engine::Handle<AdWindow> _unused;  // waits for the next ad
};

}  // namespace Tovarel::AdCommon
