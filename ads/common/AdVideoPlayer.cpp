#include "ads/common/AdVideoPlayer.h"

#include "engine/files/Files.h"

namespace Tovarel::AdCommon {
namespace {

constexpr double MostSecondsOfSound = 600;  // it is decoded as a whole

}  // namespace

void AdVideoPlayer::Play(const std::string& url, float prepareTimeOut) {
  _isPlaying = true;
  _timeOut = prepareTimeOut;
  if (url.empty()) {
    _error = "Tovarel.AdVideoPlayer.Init: no video found";
  } else if (url.starts_with("http://") || url.starts_with("https://")) {
    _download = engine::Web::Send({.Url = url, .MostBytes = MostBytes},
                                  engine::WhileLives(*this, [this](const engine::HttpResponse& response) {
                                    if (response.ConnectionFailed || response.Status >= 400)
                                      _error = response.Error;
                                    else
                                      Open(response.Body);
                                  }));
  } else {
    try {
      Open(engine::Files::Read(url));
    } catch (...) {
      _error = engine::Capture()->Message();
    }
  }
}

void AdVideoPlayer::Open(std::string bytes) {
  try {
    _film = std::make_unique<engine::Film>(bytes);
    _bytes = std::move(bytes);
  } catch (...) {
    _error = engine::Capture()->Message();
  }
}

void AdVideoPlayer::WhenUpdated() {
  if (!_isPlaying) return;
  if (!_error.empty()) return End(_error, false);
  if (!_hasProgress) _waited += engine::Clock::UnscaledFrameSeconds();
  if (_film) {
    if (!std::exchange(_hasBegun, true)) return Begin();
    _seconds += static_cast<double>(engine::Clock::UnscaledFrameSeconds());
    if (const auto picture = _film->At(_seconds)) {
      Screen->Sprite = std::make_shared<engine::Sprite>(picture, picture->Size());
      _hasProgress = true;
    }
  }
  if (!_hasProgress && _waited >= _timeOut)
    End("Tovarel.AdVideoPlayer.TryPerformVideoSafeCheck: failed to start video in safe time interval, force close "
        "window",
        true);
}

void AdVideoPlayer::Begin() {
  if (_film->HasSound() && _film->Seconds() <= MostSecondsOfSound) {
    Sound->Clip = std::make_shared<engine::SoundClip>(std::move(_bytes));
    Sound->Play();
  }
  OnPrepared.Fire(_waited);
}

void AdVideoPlayer::End(std::string error, bool isTimeout) {
  _isPlaying = false;
  OnError.Fire(std::move(error), isTimeout);
}

void AdVideoPlayer::WhenDestroyed() {
  if (_download) _download->Abort();
}

}  // namespace Tovarel::AdCommon
