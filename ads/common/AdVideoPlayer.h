#pragma once

#include "engine/controls/Image.h"
#include "engine/drawing/Film.h"
#include "engine/sound/Sound.h"
#include "engine/web/Web.h"

namespace Tovarel::AdCommon {

// Plays a film with its sound once, in real time. Of OnPrepared and OnError the first comes in a later frame than
// `Play`; an error also when nothing has arrived or been seen for too long. The last picture stays.
class AdVideoPlayer final : public engine::Component {
 public:
  static constexpr std::array MimeTypes = {"video/ogg"};  // what it can play; whoever buys films asks for these
  static constexpr uint64_t MostBytes = 100 << 20;        // of a film from outside

  engine::Handle<engine::Image> Screen;
  engine::Handle<engine::SoundSource> Sound;
  void Describe(engine::Fields& f) override{FIELDS(f, Screen, Sound)}

  engine::Signal<float> OnPrepared;           // after so many seconds
  engine::Signal<std::string, bool> OnError;  // why, and whether it was the time

  void Play(const std::string& url, float prepareTimeOut);  // a file on the device, or an address
  void Stop();                                              // leaves nothing on the screen
  float Length() const { return _now.Film ? static_cast<float>(_now.Film->Seconds()) : 0; }
  void SetMuted(bool isMuted) {
    if (Sound->Group) Sound->Group->SetMuted(isMuted);
  }

 protected:
  void WhenUpdated() override;
  void WhenDestroyed() override;

 private:
  struct Showing {  // since the last `Play`
    bool IsPlaying = false, HasBegun = false, HasProgress = false;
    float TimeOut = 0, Waited = 0, Silence = 0;  // seconds
    std::shared_ptr<engine::HttpTransfer> Download = {};
    uint64_t Arrived = 0;  // bytes of it
    std::string Error = {};
    std::unique_ptr<engine::Film> Film = {};
    double Seconds = 0;
  };
  void Receive();
  void Open(std::string bytes);
  void Begin();
  void End(std::string error, bool isTimeout);

  Showing _now;
};

}  // namespace Tovarel::AdCommon
