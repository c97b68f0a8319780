#include "game/ads/OwnAds.h"

#include "engine/files/Files.h"
#include "game/shell/context/VerdalisContext.h"

namespace Verdalis {
namespace {

std::string FindFilm() { return engine::Files::FindResource("AdSystem/film", engine::ResourceKind::Video); }

}  // namespace

void AdWindow::WhenOpened() {
  CloseButton->Owner().SetActive(false);
  CloseButton->Clicked.Add({this, &AdWindow::Hide});
  SetHidingCallback([this] { WhenFinished(_film && _film->HasEnded()); });
  try {
    _film = std::make_unique<engine::Film>(engine::Files::Read(FilmPath));
  } catch (...) {  // nobody is kept before an empty screen
    VQ::Log::TraceException(engine::Capture(), true);
    Withdraw();
  }
}

void AdWindow::WhenUpdated() {
  if (!_film) return;
  _seconds += static_cast<double>(engine::Clock::UnscaledFrameSeconds());
  if (const auto picture = _film->At(_seconds))
    Screen->Sprite = std::make_shared<engine::Sprite>(picture, picture->Size());
  const int left = std::max(1, OwnAds::FilmSeconds - static_cast<int>(_seconds));
  CountdownText->SetText(engine::Print(left));
  CountdownText->Owner().Parent()->SetActive(!_film->HasEnded());
  CloseButton->Owner().SetActive(_film->HasEnded());
}

bool OwnAds::CanShowAd(AdType adType) { return adType == AdType::RewardAd && !FindFilm().empty(); }

void OwnAds::ShowAd(AdType adType, const std::string& placement, Answer onFinish) {
  const bool isShown = VerdalisContext::Instance().WindowManager.ShowWindow<AdWindow>([=](AdWindow& window) {
    window.FilmPath = FindFilm();
    window.WhenFinished = [=](bool isRewarded) {
      if (isRewarded) VQ::EventManager::Fire(Events::AdWatched{adType, placement, nullptr});
      onFinish(isRewarded);
    };
  });
  if (!isShown) onFinish(false);
}

}  // namespace Verdalis
