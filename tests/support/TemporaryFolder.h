#pragma once

#include <filesystem>

#include "engine/files/Files.h"

// A folder that goes with the test. While it lives, the game keeps its data there.
class TemporaryFolder {
 public:
  TemporaryFolder() {
    std::string pattern = (std::filesystem::temp_directory_path() / "verdalis-XXXXXX").string();
    _path = mkdtemp(pattern.data());
    engine::Files::SetDataFolder(_path);
  }
  ~TemporaryFolder() {
    engine::Files::Script(nullptr);
    engine::Files::SetDataFolder({});
    std::error_code error;
    std::filesystem::remove_all(_path, error);
  }
  TemporaryFolder(const TemporaryFolder&) = delete;
  TemporaryFolder& operator=(const TemporaryFolder&) = delete;

  const std::filesystem::path& Path() const { return _path; }
  std::filesystem::path operator/(std::string_view name) const { return _path / name; }
  void Write(std::string_view name, std::string_view text) const {  // with the folders above it
    std::filesystem::create_directories((_path / name).parent_path());
    engine::Files::Write(_path / name, text);
  }

 private:
  std::filesystem::path _path;
};
