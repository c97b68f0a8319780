#pragma once

#include "engine/drawing/Texture.h"

namespace engine {

// The pictures of a film: an Ogg file with Theora pictures in 4:2:0. A SoundClip made of the same file plays its sound.
class Film {
 public:
  explicit Film(std::string bytes);  // throws for what is no film
  ~Film();
  Film(const Film&) = delete;
  Film& operator=(const Film&) = delete;

  // The picture of that moment; null while the last one still stands. Goes forward only.
  std::shared_ptr<Texture> At(double seconds);
  double Seconds() const;  // how long it says that it lasts
  bool HasSound() const;

 private:
  struct Decoder;
  std::unique_ptr<Decoder> _decoder;
};

}  // namespace engine
