#pragma once

#include <filesystem>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Exception.h"

namespace engine {

class ZipException : public ExceptionOf<ZipException> {
 public:
  using ExceptionOf::ExceptionOf;
};

// A zip archive that is read. What it holds comes from outside: sizes are bounded, and names can't lead out of a
// folder. Everything throws a ZipException when the archive is broken. Any thread, one at a time.
class ZipFile {
 public:
  explicit ZipFile(std::string bytes);

  // Files in their order, without the folders; their names may have some.
  const std::vector<std::string>& Names() const { return _names; }
  std::string Read(size_t place) const;
  void ExtractTo(const std::filesystem::path& folder) const;  // made when it isn't there

  // The name behind the folders, whichever slash parts them.
  static std::string_view FileName(std::string_view name) { return name.substr(name.find_last_of("/\\") + 1); }

 private:
  std::string _bytes;
  std::shared_ptr<void> _archive;
  std::vector<std::string> _names;
  std::vector<uint64_t> _places;  // of the files among all entries
};

}  // namespace engine
