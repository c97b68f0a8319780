#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/base/Base.h"
#include "engine/objects/Component.h"
#include "engine/objects/Template.h"

struct Mix_Chunk;
struct _Mix_Music;

namespace engine {

// A sound or a piece of music, read from its file and decoded when it is first played.
class SoundClip : public Asset {
 public:
  explicit SoundClip(std::string file) : _file(std::move(file)) {}
  ~SoundClip() override;

 private:
  friend class Voices;
  std::string _file;  // its bytes
  Mix_Chunk* _chunk = nullptr;
  _Mix_Music* _music = nullptr;
};

// Sources that get louder and softer together. The volume has a name, by which it is set.
class SoundGroup : public DataAsset {
 public:
  static constexpr float Silence = -80;

  void Describe(Fields& f) override;
  bool SetVolume(std::string_view parameter, float decibels);  // false when the volume has another name
  float Volume() const { return _decibels; }

 private:
  std::string _parameter;
  float _decibels = 0;
};

// Plays clips while it is active: any number of them once, and one that lasts.
class SoundSource : public Component {
 public:
  std::shared_ptr<SoundGroup> Group;
  std::shared_ptr<SoundClip> Clip;  // the lasting one
  bool Loops = false;
  bool IsMusic = false;  // the clip is long and streams from its file; one at a time in the whole game

  void PlayOnce(const std::shared_ptr<SoundClip>& clip);
  void Play();  // from its start
  void Stop();
  bool IsPlaying() const;  // the lasting clip

  void Describe(Fields& f) override;

 protected:
  void WhenDisabled() override;
};

namespace Sound {

// The names of the clips that began since the last call, in their order. Remembered only without a window.
std::vector<std::string> TakePlayed();

}  // namespace Sound

// Without a window nothing is heard and clips last as long as the clock says.
void StartSound(bool isHeadless);
void StopSound();

}  // namespace engine
