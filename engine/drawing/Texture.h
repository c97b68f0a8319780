#pragma once

#include <array>
#include <memory>
#include <string>
#include <unordered_map>

#include "engine/base/Base.h"

struct SDL_Renderer;
struct SDL_Surface;
struct SDL_Texture;

namespace engine {

struct Picture;

// Pixels of a picture, read when they are first drawn.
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
  // In pixels. Each reduction (mipmap) halves it.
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
  // Whether anything is to be seen at this place, or hardly beside it. A picture that hasn't been asked before is read.
  bool IsFilledAt(Vector2 share) const;

  static constexpr int BorderWidth = 2;
  static constexpr int Reductions = 2;
  // What drawing needs, with a border around the picture. Null until it has been brought, and when that has failed.
  const SDL_Surface* Pixels(int reduction) const {
    return _hasFailed ? nullptr : _pixels[static_cast<size_t>(reduction)];
  }
  SDL_Texture* OnCard(int reduction) const { return _onCard[static_cast<size_t>(reduction)]; }
  // Reads what is missing of these, up to a reduction for each, and hands it to the graphics card if there is one.
  // Several threads do it, since one alone needs many frames.
  static void Bring(const std::unordered_map<const Texture*, int>& textures, SDL_Renderer* card);
  // All others leave the memory until they are drawn again.
  static void KeepOnly(const std::unordered_map<const Texture*, int>& textures);

 private:
  explicit Texture(SDL_Surface* pixels);
  Texture(int width, int height) : _width(width), _height(height) {}

  bool Decode(int reduction) const;
  void Keep(SDL_Renderer* card, int reduction) const;
  void Forget() const;
  void Leave() const;

  int _width = 0, _height = 0;
  std::string _path;  // of what can be read again, whose pixels needn't stay in memory
  mutable std::array<SDL_Surface*, Reductions + 1> _pixels{};  // as the device takes them
  mutable Outline _filled;
  mutable std::vector<bool> _filledSquares;  // in rows; empty until somebody asks
  mutable std::array<SDL_Texture*, Reductions + 1> _onCard{};
  mutable bool _hasFailed = false;  // it won't be drawn
  mutable std::string _error;       // why it couldn't be read
};

}  // namespace engine
