#pragma once

#include "engine/controls/Image.h"
#include "engine/drawing/Film.h"
#include "engine/sound/Sound.h"
#include "engine/web/Web.h"

namespace Tovarel::AdCommon {

// Plays a film with its sound once, in real time. Of OnPrepared and OnError the first comes in a later frame than
// `Play`; an error also when no picture has been seen for too long. The last picture stays.
class AdVideoPlayer final : public engine::Component {
 public:
  static constexpr uint64_t MostBytes = 100 << 20;  // of a film from outside

  engine::Handle<engine::Image> Screen;
  engine::Handle<engine::SoundSource> Sound;
  void Describe(engine::Fields& f) override{FIELDS(f, Screen, Sound)}

  engine::Signal<float> OnPrepared;           // after so many seconds
  engine::Signal<std::string, bool> OnError;  // why, and whether it was the time

  void Play(const std::string& url, float prepareTimeOut);  // a file on the device, or an address
  float Length() const { return _film ? static_cast<float>(_film->Seconds()) : 0; }
  void SetMuted(bool isMuted) { Sound->Group->SetMuted(isMuted); }

 protected:
  void WhenUpdated() override;
  void WhenDestroyed() override;

 private:
  void Open(std::string bytes);
  void Begin();
  void End(std::string error, bool isTimeout);

  std::shared_ptr<engine::HttpTransfer> _download;
  std::string _bytes, _error;
  std::unique_ptr<engine::Film> _film;
  bool _isPlaying = false, _hasBegun = false, _hasProgress = false;
  float _timeOut = 0, _waited = 0;
  double _seconds = 0;
};

}  // namespace Tovarel::AdCommon
