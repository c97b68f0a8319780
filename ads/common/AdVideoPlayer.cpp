#include "ads/common/AdVideoPlayer.h"

#include "engine/files/Files.h"

namespace Tovarel::AdCommon {
namespace {

constexpr double MostSecondsOfSound = 180;  // it is decoded as a whole, whatever the film says of its length
constexpr float LongestWait = 60;           // for a film that comes drop by drop

}  // namespace

void AdVideoPlayer::Play(const std::string& url, float prepareTimeOut) {
  Stop();
  _now.IsPlaying = true;
  _now.TimeOut = prepareTimeOut;
  if (url.empty()) {
    _now.Error = "Tovarel.AdVideoPlayer.Init: no video found";
  } else if (url.starts_with("http://") || url.starts_with("https://")) {
    _now.Download = engine::Web::Send({.Url = url, .MostBytes = MostBytes});
  } else {
    try {
      Open(engine::Files::Read(url));
    } catch (...) {
      _now.Error = engine::Capture()->Message();
    }
  }
}

void AdVideoPlayer::Receive() {
  const engine::HttpResponse& response = _now.Download->Response();
  if (std::exchange(_now.Arrived, response.ByteCount) != response.ByteCount) _now.Silence = 0;
  if (!_now.Download->IsDone()) return;
  if (response.ConnectionFailed || response.Status >= 400)
    _now.Error = response.Error;
  else
    Open(response.Body);
  _now.Download = nullptr;
}

void AdVideoPlayer::Open(std::string bytes) {
  try {
    _now.Film = std::make_unique<engine::Film>(std::move(bytes));
  } catch (...) {
    _now.Error = engine::Capture()->Message();
  }
}

void AdVideoPlayer::WhenUpdated() {
  if (!_now.IsPlaying) return;
  if (_now.Download) Receive();
  if (!_now.Error.empty()) return End(_now.Error, false);
  const float seconds = engine::Clock::UnscaledFrameSeconds();
  if (!_now.HasProgress) {
    _now.Waited += seconds;
    _now.Silence += seconds;
  }
  if (_now.Film) {
    if (!std::exchange(_now.HasBegun, true)) return Begin();
    _now.Seconds += static_cast<double>(seconds);
    if (const auto picture = _now.Film->At(_now.Seconds)) {
      Screen->Sprite = std::make_shared<engine::Sprite>(picture, picture->Size());
      _now.HasProgress = true;
    }
  }
  if (!_now.HasProgress && (_now.Silence >= _now.TimeOut || _now.Waited >= LongestWait))
    End("Tovarel.AdVideoPlayer.TryPerformVideoSafeCheck: failed to start video in safe time interval, force close "
        "window",
        true);
}

void AdVideoPlayer::Begin() {
  std::string sound = _now.Film->Sound(std::min(_now.Film->Seconds(), MostSecondsOfSound));
  if (!sound.empty()) {
    Sound->Clip = std::make_shared<engine::SoundClip>(std::move(sound));
    Sound->Play();
  }
  OnPrepared.Fire(_now.Waited);
}

void AdVideoPlayer::End(std::string error, bool isTimeout) {
  _now.IsPlaying = false;
  OnError.Fire(std::move(error), isTimeout);
}

void AdVideoPlayer::Stop() {
  if (_now.Download) _now.Download->Abort();
  _now = {};
  Screen->Sprite = nullptr;
  Sound->Stop();
  Sound->Clip = nullptr;
}

void AdVideoPlayer::WhenDestroyed() {
  if (_now.Download) _now.Download->Abort();
}

}  // namespace Tovarel::AdCommon
