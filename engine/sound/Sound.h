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

// A sound or a piece of music. Decoded when it is first played; null, and reported, when it can't be.
class SoundClip : public Asset {
 public:
  explicit SoundClip(std::string file) : _file(std::move(file)) {}
  static std::shared_ptr<SoundClip> Load(const std::string& path);

  const std::shared_ptr<Mix_Chunk>& Decoded();
  const std::shared_ptr<_Mix_Music>& Stream();

 private:
  std::string _file;  // the bytes of it
  std::shared_ptr<Mix_Chunk> _decoded;
  std::shared_ptr<_Mix_Music> _stream;
};

// Sources that are silenced together.
class SoundGroup : public DataAsset {
 public:
  void SetMuted(bool isMuted);
  bool IsMuted() const { return _isMuted; }

 private:
  bool _isMuted = false;
};

// Plays clips while it is active: any number of them once, and one that can last.
class SoundSource : public Component {
 public:
  std::shared_ptr<SoundGroup> Group;
  std::shared_ptr<SoundClip> Clip;  // the one that can last
  bool Loops = false;
  bool IsMusic = false;  // Clip is long and decoded while it plays, which one source in the whole game can do at a time

  void PlayOnce(const std::shared_ptr<SoundClip>& clip);
  void Play();  // from the start
  void Stop();
  bool IsPlaying() const;

  void Describe(Fields& f) override;

 protected:
  void WhenDisabled() override;
};

namespace Sound {

// The names of the clips that began since the last call, in their order. Remembered only without a window.
std::vector<std::string> TakePlayed();

}  // namespace Sound

// Without a window nothing is heard, and a clip lasts as long as the clock says.
void StartSound(bool isHeadless);
void StopSound();
void RegisterSound();  // what content can name

}  // namespace engine
