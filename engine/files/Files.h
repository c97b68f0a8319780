#pragma once

#include <filesystem>
#include <functional>

#include "engine/base/Base.h"

namespace engine {

class FileException : public ExceptionOf<FileException> {
 public:
  FileException(std::string_view what, std::filesystem::path path, int systemError);
  const std::filesystem::path& Path() const { return _path; }
  bool IsDiskFull() const;

 private:
  std::filesystem::path _path;
  int _systemError = 0;
};

ENUM(FileAct, Read, Write, Replace, Remove)

// What a packaged resource is, and so which endings its file can have.
ENUM(ResourceKind, Text, Picture, Sound, Video)

// The game's files. What can't be done is thrown as a FileException. Any thread may read and write; the folders are set
// and first asked for on the main thread.
namespace Files {

// Holds all that the game writes. It exists when this returns; the user's own unless it was set.
std::filesystem::path DataFolder();
void SetDataFolder(std::filesystem::path folder);
// Keeps other programs that ask for it out until this one ends, since each would overwrite what the other saves. False
// when one of them was first.
bool TryLockDataFolder();

// Holds all that comes with the game: "content" beside the executable or further up, unless it was set.
std::filesystem::path ContentFolder();
void SetContentFolder(std::filesystem::path folder);

// The file of that kind below "resources" in the content, named by its path without ending: "Configs/Main". Empty when
// there is none, also for a name that leads out of the folder.
std::filesystem::path FindResource(std::string_view name, ResourceKind kind);

std::string Read(const std::filesystem::path& path);

constexpr std::string_view TemporaryEnding = ".tmp";

struct WriteOptions {
  bool Flush = false;            // onto the device before it takes its place, so that not even a power cut loses it
  std::filesystem::path Backup;  // keeps the replaced file
};
// All or nothing: written beside the file, then moved into its place. The folder must exist.
void Write(const std::filesystem::path& path, std::string_view content, const WriteOptions& options = {});
// Moves a file into another one's place, which may be free. There is a whole file under that name at every moment.
void Replace(const std::filesystem::path& path, const std::filesystem::path& by,
             const std::filesystem::path& backup = {});
bool Remove(const std::filesystem::path& path);  // false when there was none

// For tests: gives the system's error number with which an act fails, or 0 to let it happen. Null ends it.
void Script(std::function<int(FileAct, const std::filesystem::path&)> fail);

}  // namespace Files
}  // namespace engine
