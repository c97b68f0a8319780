#pragma once

#include <filesystem>
#include <vector>

#include "engine/drawing/Screen.h"

// All pictures beside each other, smaller by a whole number.
class Overview {
 public:
  explicit Overview(int shrink = 2) : _shrink(shrink) {}
  void Add(const engine::Picture& picture) { _pictures.push_back(picture); }
  bool Save(const std::filesystem::path& file) const {
    const int width = _pictures.front().Width / _shrink, height = _pictures.front().Height / _shrink;
    const int inRow = std::max(1, Width / width);
    const int count = static_cast<int>(_pictures.size()), columns = std::min(count, inRow);
    engine::Picture all{width * columns, height * ((count + inRow - 1) / inRow), {}};
    all.Pixels.assign(static_cast<size_t>(all.Width) * all.Height * 4, 255);
    for (int i = 0; i < count; ++i)
      for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x)
          for (int channel = 0; channel < 3; ++channel) {
            int sum = 0;
            for (int part = 0; part < _shrink * _shrink; ++part) {
              const int fromX = _shrink * x + part % _shrink, fromY = _shrink * y + part / _shrink;
              sum += _pictures[i].Pixels[(static_cast<size_t>(fromY) * _pictures[i].Width + fromX) * 4 + channel];
            }
            const size_t to = static_cast<size_t>(i / inRow * height + y) * all.Width + i % inRow * width + x;
            all.Pixels[to * 4 + channel] = static_cast<uint8_t>(sum / (_shrink * _shrink));
          }
    return all.SavePng(file.string());
  }

 private:
  static constexpr int Width = 1570;  // of a row, at most
  int _shrink;
  std::vector<engine::Picture> _pictures;  // of one size
};
