#pragma once

#include <filesystem>
#include <vector>

#include "engine/drawing/Screen.h"

// All pictures beside each other, half as large.
class Overview {
 public:
  void Add(const engine::Picture& picture) { _pictures.push_back(picture); }
  bool Save(const std::filesystem::path& file) const {
    constexpr int InRow = 7;
    const int width = _pictures.front().Width / 2, height = _pictures.front().Height / 2;
    const int count = static_cast<int>(_pictures.size()), columns = std::min(count, InRow);
    engine::Picture all{width * columns, height * ((count + InRow - 1) / InRow), {}};
    all.Pixels.assign(static_cast<size_t>(all.Width) * all.Height * 4, 255);
    for (int i = 0; i < count; ++i)
      for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x)
          for (int channel = 0; channel < 3; ++channel) {
            const auto at = [&](int dx, int dy) {
              const size_t pixel = static_cast<size_t>(2 * y + dy) * _pictures[i].Width + 2 * x + dx;
              return _pictures[i].Pixels[pixel * 4 + channel];
            };
            const size_t to = static_cast<size_t>(i / InRow * height + y) * all.Width + i % InRow * width + x;
            all.Pixels[to * 4 + channel] = static_cast<uint8_t>((at(0, 0) + at(1, 0) + at(0, 1) + at(1, 1)) / 4);
          }
    return all.SavePng(file.string());
  }

 private:
  std::vector<engine::Picture> _pictures;  // of one size
};
