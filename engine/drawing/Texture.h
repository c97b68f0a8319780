#pragma once

#include <array>
#include <memory>
#include <string>
#include <unordered_set>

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
  // In pixels. Each reduction halves it.
  Vector2 Size(int reduction = 0) const {
    const int more = (1 << reduction) - 1;
    return {static_cast<float>((_width + more) >> reduction), static_cast<float>((_height + more) >> reduction)};
  }

  // Where anything is to be seen; the rest needn't be filled. In shares of the picture, y down. All of it, until the
  // picture has been drawn.
  struct Outline {
    Rect Inside = {0, 0, 1, 1};
    std::array<Vector2, 4> EmptyCorners;  // cut off along both sides, from the upper left one on clockwise
    bool operator==(const Outline&) const = default;
  };
  const Outline& Filled() const { return _filled; }

  // With the border around the picture; null without a device.
  static constexpr int BorderWidth = 2;
  static constexpr int Reductions = 2;
  SDL_Texture* OnDevice(int reduction = 0) const;
  // Puts on the device what it lacks of these. Several threads read the files, since one alone needs many frames.
  static void Bring(const std::unordered_set<const Texture*>& textures);
  // All others leave the device until they are drawn again.
  static void KeepOnly(const std::unordered_set<const Texture*>& textures);
  // The device goes: whatever is drawn again is read or uploaded again.
  static void LeaveDevice();

 private:
  explicit Texture(SDL_Surface* pixels);
  Texture(int width, int height) : _width(width), _height(height) {}

  bool Decode(int reduction) const;
  void Leave() const;

  int _width = 0, _height = 0;
  std::string _path;  // of what can be read again, whose pixels needn't stay in memory
  mutable std::array<SDL_Surface*, Reductions + 1> _pixels{};  // as the device takes them
  mutable Outline _filled;
  mutable std::array<SDL_Texture*, Reductions + 1> _onDevice{};
  mutable bool _hasFailed = false;  // this device won't get it
};

}  // namespace engine
