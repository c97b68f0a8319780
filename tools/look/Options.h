#pragma once

#include <cstdio>
#include <filesystem>
#include <string>
#include <vector>

#include "engine/base/Base.h"

// What the programs are told that take pictures of the game.
struct Options {
  std::filesystem::path Folder;  // of the pictures
  std::vector<std::string> Names = {};
  engine::Vector2 Size = {540, 960};
  engine::Language Language = engine::Language::English;

  // False for what can't be understood.
  bool Read(const std::vector<std::string>& words) {
    for (size_t i = 0; i < words.size(); ++i) {
      if (!words[i].starts_with("--")) {
        Names.push_back(words[i]);
        continue;
      }
      if (i + 1 == words.size()) return false;
      const std::string &name = words[i], &value = words[++i];
      int width = 0, height = 0;
      if (name == "--out")
        Folder = value;
      else if (name == "--size" && std::sscanf(value.c_str(), "%dx%d", &width, &height) == 2 && width > 0 && height > 0)
        Size = {static_cast<float>(width), static_cast<float>(height)};
      else if (name != "--language" || !engine::Parse(value, Language))
        return false;
    }
    return true;
  }
};
