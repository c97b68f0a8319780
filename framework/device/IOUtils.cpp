/*
 * Joins and cuts paths, and empties and copies folders with std::filesystem. CopyDirectory goes
 * down the tree by calling itself and asks IsUnwantedSystemFile which files to leave out.
 */
#include "framework/device/IOUtils.h"

#include <filesystem>

#include "engine/base/Text.h"

namespace VQ::Utils {

namespace fs = std::filesystem;

std::string IOUtils::CombinePath(const std::vector<std::string>& parts) {
  fs::path path;
  // An empty part at the end would add a separator: {"a", ""} gives "a", not "a/".
  for (const std::string& part : parts)
    if (!part.empty()) path /= part;
  return path.string();
}

std::vector<std::string> IOUtils::SplitPath(std::string_view path) {
  auto pieces = engine::Split(path, '/');
  return {pieces.begin(), pieces.end()};
}

void IOUtils::CleanDirectory(const std::string& path) {
  // A path that doesn't exist is no error here, and missing parents are made along with the
  // folder.
  fs::remove_all(path);
  fs::create_directories(path);
}

// Merges into what is there: files of the same name are replaced, others in the destination stay.
void IOUtils::CopyDirectory(const std::string& sourcePath, const std::string& destinationPath) {
  fs::create_directories(destinationPath);
  for (const auto& entry : fs::directory_iterator(sourcePath)) {
    std::string target = fs::path(destinationPath) / entry.path().filename();
    if (entry.is_directory())
      CopyDirectory(entry.path(), target);
    else if (!IsUnwantedSystemFile(entry.path().string()))
      fs::copy_file(entry.path(), target, fs::copy_options::overwrite_existing);
  }
}

// Only the last part counts: "a/.DS_Store" matches, "a/.DS_Store/b" doesn't.
bool IOUtils::IsUnwantedSystemFile(std::string_view path) { return fs::path(path).filename() == ".DS_Store"; }

}  // namespace VQ::Utils
