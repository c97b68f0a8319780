/*
 * Plays the game's own film as a reward ad, one show at a time. ShowAd loads a window, wraps it
 * with the caller's answer in a Show and starts it; the window later reports its end through
 * OnClose. That call frees the slot in _show and passes on whether the film was completed.
 */
#include "game/ads/OwnAds.h"

#include "engine/files/Files.h"
#include "game/shell/sound/AudioSettings.h"
#include "game/shell/sound/SoundManager.h"
#include "game/values/LogTags.h"

namespace Verdalis {
namespace {

std::string FindFilm() { return engine::Files::FindResource("AdSystem/film", engine::ResourceKind::Video); }

void MuteGame(bool isMuted) {
  // Without a sound manager there is nothing to mute, and the call does nothing.
  if (auto* sounds = SoundManager::SafeInstance()) sounds->Get<AudioSettings>()->UpdateVideoAdMute(isMuted);
}

}  // namespace

class OwnAds::Show final : public Tovarel::AdCommon::IAdUnitHandler {
 public:
  using AdUnit = Tovarel::AdCommon::AdUnit;
  using CloseReason = Tovarel::AdCommon::CloseReason;

  Show(OwnAds& ads, std::unique_ptr<Tovarel::AdCommon::IAdWindow> window, Answer onFinish)
      : _ads(ads), _window(std::move(window)), _onFinish(std::move(onFinish)) {}

  std::optional<float> GetCloseAdButtonShowTimer(const AdUnit&) const override { return {}; }
  float GetLoadingDelay(const AdUnit&) const override { return 0; }
  bool IsClosableByBackButton(const AdUnit&) const override { return false; }
  void OpenAdUrl(const AdUnit&) override {}
  void OnClose(const AdUnit&, CloseReason reason) override {
    // The slot and the window are released before the answer, so that the receiver can start the
    // next show at once; ShowAd refuses while _show is set.
    _ads._show.reset();  // its window holds it until this returns
    _window.reset();
    _onFinish(reason == CloseReason::Completed);
  }

  OwnAds& _ads;
  std::unique_ptr<Tovarel::AdCommon::IAdWindow> _window;
  Answer _onFinish;
};

OwnAds::OwnAds() : _settings{.Logger = _logger, .LogTag = VerdalisLogTag::Ad, .BackgroundMuteCallback = &MuteGame} {}
OwnAds::~OwnAds() = default;

bool OwnAds::CanShowAd(AdType adType) { return adType == AdType::RewardAd && !FindFilm().empty(); }

// Neither the kind of ad nor the film is checked here, so ask CanShowAd first. A show that still
// runs, or a window that can't be loaded, is answered with false before this returns.
void OwnAds::ShowAd(AdType adType, const std::string& placement, Answer onFinish) {
  auto window = _show ? nullptr : _windows.LoadAdWindow();
  if (!window) return onFinish(false);
  // The lambda copies the placement and the answer, since the caller's strings may be gone when
  // the film ends.
  _show = std::make_shared<Show>(*this, std::move(window), [=](bool isRewarded) {
    if (isRewarded) VQ::EventManager::Fire(Events::AdWatched{adType, placement, nullptr, true});
    onFinish(isRewarded);
  });
  // This copy keeps the Show alive through Init even if OnClose empties _show meanwhile.
  const auto show = _show;
  show->_window->Init({.VideoUrl = FindFilm(), .AppMetadata = {"Verdalis", "VerdalisDescription"}}, show);
}

}  // namespace Verdalis
