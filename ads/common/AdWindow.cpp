#include "ads/common/AdWindow.h"

#include "engine/controls/Input.h"
#include "engine/objects/Packages.h"

namespace Tovarel::AdCommon {
namespace {

constexpr float DefaultPopupTimer = 5, DelayWithoutFilm = 5;
constexpr float LongestDelay = 60;  // whatever a film says of its length

// Names what the authors of a template have forgotten.
class ReferenceCheck final : public engine::Fields {
 public:
  explicit ReferenceCheck(const AdCommonSettings& settings) : _settings(settings) {}
  bool Reading() const override { return false; }

  bool IsWhole(engine::Component& part) {
    _part = part.Owner().Name();
    _isWhole = true;
    part.Describe(*this);
    return _isWhole;
  }

 private:
  void Field(std::string_view name, void* value, const engine::ValueType& type,
             const engine::FieldOptions& options) override {
    if (options.Optional || !type.Pointee || type.Pointee(value)) return;
    _isWhole = false;
    _settings.LogError("Tovarel.ValidateHelper.ValidateReference: context = '{0}', no reference provided for '{1}'",
                       _part, name);
  }

  const AdCommonSettings& _settings;
  std::string _part;
  bool _isWhole = true;
};

}  // namespace

void AdWindow::Describe(engine::Fields& f) {
  FIELDS(f, StaticImage, VideoPlayer, Controls, Loader, Progress, LoadingText, ProgressText, ProgressImage)
  FIELDS(f, CloseAdButton, DisableSoundButton, EnableSoundButton, ConsumeAdButton, AdPopup)
}

void AdWindow::WhenCreated() {
  Owner().SurviveSceneLoads();
  CloseAdButton->Clicked.Add({this, &AdWindow::Complete});
  ConsumeAdButton->Clicked.Add({this, &AdWindow::OnAdClick});
  AdPopup->PopupButton->Clicked.Add({this, &AdWindow::OpenAdUrl});
  DisableSoundButton->Clicked.Add({this, &AdWindow::DisableSound});
  EnableSoundButton->Clicked.Add({this, &AdWindow::EnableSound});
  VideoPlayer->OnPrepared.Add({this, &AdWindow::OnVideoPrepared});
  VideoPlayer->OnError.Add({this, &AdWindow::OnVideoErrorReceived});
}

void AdWindow::WhenDestroyed() {
  if (_settings) _settings->BackgroundMuteCallback(false);
}

void AdWindow::DeInit() {
  WhenDestroyed();
  _settings = nullptr;
  _handler = nullptr;
  VideoPlayer->Stop();
  StaticImage->Sprite = nullptr;
  Owner().SetActive(false);
}

void AdWindow::InitLoader(const LocalizationManager& texts) {
  Owner().SetActive(true);
  Controls->SetActive(false);
  Loader->SetActive(true);
  LoadingText->SetText(texts.GetLocalizedValueByKey("Loading"));
}

void AdWindow::Init(const AdCommonSettings& settings, const AdWindowSettings& windowSettings,
                    const LocalizationManager& texts, AdUnit unit, std::shared_ptr<IAdUnitHandler> handler,
                    std::function<void(float seconds)> onPrepared) {
  _settings = &settings;
  _unit = std::move(unit);
  _handler = std::move(handler);
  _onPrepared = std::move(onPrepared);
  _closeDelay.reset();
  _closeTimer = _popupTimer = 0;
  _isWatched = false;
  try {
    Show(windowSettings, texts);
  } catch (...) {
    settings.LogError("Tovarel.AdWindow.Init: the window can't be shown: {0}", engine::Capture()->Describe());
    Close(CloseReason::Error_InvalidPrefab);
  }
}

void AdWindow::Show(const AdWindowSettings& windowSettings, const LocalizationManager& texts) {
  InitLoader(texts);
  Controls->SetActive(true);
  CloseAdButton->Owner().SetActive(false);
  Progress->SetActive(false);
  const AppMetadata& app = _unit.AppMetadata;
  AdPopup->Init({texts.Translate(app.AppTitle), texts.Translate(app.AppDescription), app.AppIcon},
                _unit.Url.empty() ? "" : texts.GetLocalizedValueByKey("CallToAction"));
  StaticImage->Owner().SetActive(_unit.Image != nullptr);
  ChangeVideoSound(!_settings->IsSilentCallback());
  if (const auto delay = _handler->GetCloseAdButtonShowTimer(_unit))
    StartCountdown(*delay);
  else if (_unit.Image)
    StartCountdown(DelayWithoutFilm);
  if (_unit.Image) {
    StaticImage->Sprite = _unit.Image;
    Loader->SetActive(false);
    _popupTimer = DefaultPopupTimer;
  } else {
    _settings->BackgroundMuteCallback(true);
    VideoPlayer->Play(_unit.VideoUrl, windowSettings.VideoPrepareTimeOut);
  }
}

void AdWindow::StartCountdown(float seconds) {
  _closeDelay = _closeTimer = seconds;
  CountDown(0);
}

void AdWindow::CountDown(float seconds) {
  _closeTimer -= seconds;
  const bool isOver = _closeTimer <= 0;
  CloseAdButton->Owner().SetActive(isOver);
  Progress->SetActive(!isOver);
  if (isOver) {
    if (!std::exchange(_isWatched, true)) _handler->OnWatched(_unit);
    return;
  }
  const float left = std::floor(_closeTimer);
  ProgressText->SetText(engine::Print(static_cast<int>(left)));
  ProgressImage->Fill = (*_closeDelay - left) / *_closeDelay;
}

void AdWindow::WhenUpdated() {
  const bool isBackPressed = engine::Input::TakeBack();  // the game below must not hear it
  if (!_handler) return;
  const float seconds = engine::Clock::UnscaledFrameSeconds();
  if (_closeDelay) CountDown(seconds);
  if (_popupTimer > 0 && (_popupTimer -= seconds) <= 0) AdPopup->Show();
  if (isBackPressed && _handler->IsClosableByBackButton(_unit)) Close(CloseReason::Cancelled);
}

void AdWindow::OnVideoPrepared(float waited) {
  Loader->SetActive(false);
  _popupTimer = DefaultPopupTimer;
  if (!_closeDelay) {
    const float length = std::min(VideoPlayer->Length(), LongestDelay) - _handler->GetLoadingDelay(_unit);
    StartCountdown(std::floor(length));
  }
  if (_onPrepared) _onPrepared(waited);
}

void AdWindow::OnVideoErrorReceived(const std::string& error, bool isTimeout) {
  _settings->LogError("Tovarel.AdWindow.OnVideoErrorReceived: error = '{0}', isTimeoutError = {1}", error, isTimeout);
  Close(isTimeout ? CloseReason::Error_VideoTimeout : CloseReason::Error_VideoError);
}

void AdWindow::Close(CloseReason reason) {
  const auto handler = std::exchange(_handler, nullptr);
  if (!handler) return;
  _settings->Log("Tovarel.AdWindow.OnClose: reason = {0}", reason);
  handler->OnClose(AdUnit(_unit), reason);  // the answer may show the next ad in this window
}

void AdWindow::OnAdClick() {
  _popupTimer = 0;
  if (AdPopup->IsShowing())
    AdPopup->Hide();
  else
    AdPopup->Show();
}

void AdWindow::ChangeVideoSound(bool isEnabled) {
  const bool hasFilm = !_unit.VideoUrl.empty();
  VideoPlayer->SetMuted(!isEnabled);
  DisableSoundButton->Owner().SetActive(hasFilm && isEnabled);
  EnableSoundButton->Owner().SetActive(hasFilm && !isEnabled);
}

class AdWindowManager::OpenWindow final : public IAdWindow {
 public:
  OpenWindow(AdWindowManager& manager, AdWindow& window) : _manager(manager), _window(&window) {}
  ~OpenWindow() override {
    if (_window) _manager.ReleaseAdWindow(*_window);
  }
  void InitLoader() override { _window->InitLoader(_manager._texts); }
  void Init(AdUnit unit, std::shared_ptr<IAdUnitHandler> handler,
            std::function<void(float seconds)> onVideoPlayerPrepared) override {
    _window->Init(_manager._settings, _manager._windowSettings, _manager._texts, std::move(unit), std::move(handler),
                  std::move(onVideoPlayerPrepared));
  }

 private:
  AdWindowManager& _manager;
  engine::Handle<AdWindow> _window;
};

AdWindowManager::AdWindowManager(const AdCommonSettings& settings, AdWindowSettings windowSettings)
    : _settings(settings), _windowSettings(std::move(windowSettings)), _texts(settings) {
  if (_windowSettings.PreloadWindows) _unused = MakeWindow();
}

AdWindowManager::~AdWindowManager() {
  if (_unused) _unused->Owner().Destroy();
}

std::unique_ptr<IAdWindow> AdWindowManager::LoadAdWindow() {
  AdWindow* window = _unused ? std::exchange(_unused, {}).Get() : MakeWindow();
  return window ? std::make_unique<OpenWindow>(*this, *window) : nullptr;
}

void AdWindowManager::ReleaseAdWindow(AdWindow& window) {
  if (_unused || !_windowSettings.CacheWindows) return window.Owner().Destroy();
  window.DeInit();
  _unused = &window;
}

AdWindow* AdWindowManager::MakeWindow() const {
  const auto source = engine::Packages::BuiltIn().Load<AdWindow>(_windowSettings.AdWindowPrefabPath);
  if (!source) {
    _settings.LogError("Tovarel.AdWindowManager.LoadWindowFromResources: no prefab found at 'Resources/{0}'",
                       _windowSettings.AdWindowPrefabPath);
    return nullptr;
  }
  auto& parts = const_cast<AdWindow&>(*source.operator->());  // the check changes nothing
  ReferenceCheck check(_settings);
  if (!check.IsWhole(parts) || !check.IsWhole(*parts.VideoPlayer) || !check.IsWhole(*parts.AdPopup)) {
    _settings.LogError("Tovarel.AdWindowManager.LoadWindowFromResources: validation failed at '{0}'",
                       _windowSettings.AdWindowPrefabPath);
    return nullptr;
  }
  AdWindow* window = source.Copy();
  if (window) window->Owner().SetActive(false);
  return window;
}

}  // namespace Tovarel::AdCommon
