#pragma once

#include <memory>
#include <string>

#include "engine/base/Base.h"

struct SDL_Surface;
struct SDL_Texture;

namespace engine {

struct Picture;

// Pixels for the graphics device. They reach it when they are first drawn, so that textures can be made without one.
class Texture : public std::enable_shared_from_this<Texture> {
 public:
  // PNG or JPEG; null, and a line in the console, when it can't be read. A PNG is decoded when it is first drawn.
  static std::shared_ptr<Texture> Load(const std::string& path);
  static std::shared_ptr<Texture> FromPicture(const Picture& picture);
  static std::shared_ptr<Texture> FromSurface(SDL_Surface* surface);  // takes it
  ~Texture();
  Texture(const Texture&) = delete;
  Texture& operator=(const Texture&) = delete;

  int Width() const { return _width; }
  int Height() const { return _height; }
  Vector2 Size() const { return {static_cast<float>(_width), static_cast<float>(_height)}; }

  // With the border around the picture; null without a device.
  static constexpr int BorderWidth = 2;
  SDL_Texture* OnDevice() const;
  // The device goes: whatever is drawn again is read or uploaded again.
  static void LeaveDevice();

 private:
  explicit Texture(SDL_Surface* pixels);
  Texture(int width, int height) : _width(width), _height(height) {}

  int _width = 0, _height = 0;
  std::string _path;  // of what can be read again, whose pixels needn't stay in memory
  mutable SDL_Surface* _pixels = nullptr;
  mutable SDL_Texture* _onDevice = nullptr;
};

}  // namespace engine
