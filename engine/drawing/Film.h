#pragma once

#include "engine/drawing/Texture.h"

namespace engine {

// A film: an Ogg file with Theora pictures in 4:2:0 and perhaps Vorbis sound. It ends where it is damaged.
class Film {
 public:
  explicit Film(std::string bytes);  // throws for what is no film, and for one that no machine could play in time
  ~Film();
  Film(const Film&) = delete;
  Film& operator=(const Film&) = delete;

  // The picture of that moment; null while the last one still stands. Goes forward only.
  std::shared_ptr<Texture> At(double seconds);
  double Seconds() const;  // how long it says that it lasts
  // Its first seconds as a WAV file for a SoundClip, however long it goes on; empty when it has none.
  std::string Sound(double seconds) const;

 private:
  struct Decoder;
  std::unique_ptr<Decoder> _decoder;
};

}  // namespace engine
