#include "engine/files/Files.h"

#include <SDL.h>
#include <fcntl.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

#include <cerrno>

namespace engine {

FileException::FileException(std::string_view what, std::filesystem::path path, int systemError)
    : ExceptionOf(Format("{0} '{1}': {2}", what, path.string(), std::generic_category().message(systemError))),
      _path(std::move(path)),
      _systemError(systemError) {}

bool FileException::IsDiskFull() const { return _systemError == ENOSPC || _systemError == EDQUOT; }

namespace Files {
namespace {

namespace fs = std::filesystem;

struct State {
  fs::path Data, Content;
  std::function<int(FileAct, const fs::path&)> Fail;
};

State& Now() {
  static State state;
  return state;
}

[[noreturn]] void Throw(FileAct act, const fs::path& path, int error) {
  static constexpr std::string_view texts[] = {"Can't read", "Can't write", "Can't replace", "Can't remove"};
  throw FileException(texts[static_cast<size_t>(act)], path, error);
}

void Begin(FileAct act, const fs::path& path) {
  if (!Now().Fail) return;
  if (int error = Now().Fail(act, path)) Throw(act, path, error);
}

void Check(const std::error_code& error, FileAct act, const fs::path& path) {
  if (error) Throw(act, path, error.value());
}

// An open file that closes itself.
class Descriptor {
 public:
  Descriptor(const fs::path& path, int flags) : _number(open(path.c_str(), flags | O_CLOEXEC, 0644)) {}
  ~Descriptor() { Close(); }
  Descriptor(const Descriptor&) = delete;
  Descriptor& operator=(const Descriptor&) = delete;

  bool IsOpen() const { return _number >= 0; }
  bool Read(std::string& content) {
    char part[1 << 16];
    struct stat about;
    if (fstat(_number, &about) == 0) content.reserve(static_cast<size_t>(about.st_size));
    for (;;) {
      ssize_t count = read(_number, part, sizeof(part));
      if (count == 0) return true;
      if (count > 0)
        content.append(part, static_cast<size_t>(count));
      else if (errno != EINTR)
        return false;
    }
  }
  bool Write(std::string_view content) {
    while (!content.empty()) {
      ssize_t written = write(_number, content.data(), content.size());
      if (written < 0 && errno != EINTR) return false;
      if (written > 0) content.remove_prefix(static_cast<size_t>(written));
    }
    return true;
  }
  bool Flush() { return fsync(_number) == 0; }
  bool Close() { return _number < 0 || close(std::exchange(_number, -1)) == 0; }

 private:
  int _number;
};

fs::path FindContent() {
  std::error_code error;
  for (fs::path folder = fs::read_symlink("/proc/self/exe", error).parent_path(); folder.has_relative_path();
       folder = folder.parent_path())
    if (fs::is_directory(folder / "content", error)) return folder / "content";
  return "content";
}

}  // namespace

fs::path DataFolder() {
  fs::path& folder = Now().Data;
  if (folder.empty()) {
    std::unique_ptr<char, decltype(&SDL_free)> own(SDL_GetPrefPath(nullptr, "verdalis"), &SDL_free);
    if (!own) Throw(FileAct::Write, "~", ENOENT);
    folder = own.get();
  }
  std::error_code error;
  fs::create_directories(folder, error);
  Check(error, FileAct::Write, folder);
  return folder;
}

void SetDataFolder(fs::path folder) { Now().Data = std::move(folder); }

bool TryLockDataFolder() {
  const int file = open((DataFolder() / "lock").c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600);
  if (file < 0) return true;                             // a folder that can't be written has nothing to lose
  if (flock(file, LOCK_EX | LOCK_NB) == 0) return true;  // stays open: the system lets go of it at the program's end
  const bool isTaken = errno == EWOULDBLOCK;
  close(file);
  return !isTaken;
}

fs::path ContentFolder() {
  if (Now().Content.empty()) Now().Content = FindContent();
  return Now().Content;
}

void SetContentFolder(fs::path folder) { Now().Content = std::move(folder); }

fs::path FindResource(std::string_view name, ResourceKind kind) {
  static const std::vector<std::string_view> endings[] = {
      {".xml", ".json", ".txt", ".xsd"}, {".png", ".jpg"}, {".ogg", ".wav"}, {".ogv"}};
  fs::path relative = fs::path(name).lexically_normal();
  if (relative.empty() || relative.is_absolute() || *relative.begin() == "..") return {};
  for (std::string_view ending : endings[static_cast<size_t>(kind)]) {
    std::error_code error;
    fs::path file = ContentFolder() / "resources" / relative;
    file += ending;
    if (fs::is_regular_file(file, error)) return file;
  }
  return {};
}

std::string Read(const fs::path& path) {
  Begin(FileAct::Read, path);
  Descriptor file(path, O_RDONLY);
  std::string content;
  if (!file.IsOpen() || !file.Read(content)) Throw(FileAct::Read, path, errno);
  return content;
}

void Write(const fs::path& path, std::string_view content, const WriteOptions& options) {
  fs::path temporary = path;
  temporary += TemporaryEnding;
  Begin(FileAct::Write, path);
  Descriptor file(temporary, O_WRONLY | O_CREAT | O_TRUNC);
  if (!file.IsOpen() || !file.Write(content) || (options.Flush && !file.Flush()) || !file.Close()) {
    int error = errno;
    unlink(temporary.c_str());  // half a file helps nobody and may be what fills the disk
    Throw(FileAct::Write, path, error);
  }
  Replace(path, temporary, options.Backup);
  // The new name is on the device only once its folder is.
  if (options.Flush) Descriptor(path.parent_path(), O_RDONLY).Flush();
}

void Replace(const fs::path& path, const fs::path& by, const fs::path& backup) {
  Begin(FileAct::Replace, path);
  std::error_code error;
  if (!backup.empty() && fs::exists(path, error)) {
    fs::remove(backup, error);
    fs::create_hard_link(path, backup, error);
    if (error) fs::copy_file(path, backup, error);  // a file system without links
    Check(error, FileAct::Replace, path);
  }
  fs::rename(by, path, error);
  Check(error, FileAct::Replace, path);
}

bool Remove(const fs::path& path) {
  Begin(FileAct::Remove, path);
  std::error_code error;
  bool existed = fs::remove(path, error);
  Check(error, FileAct::Remove, path);
  return existed;
}

void Script(std::function<int(FileAct, const fs::path&)> fail) { Now().Fail = std::move(fail); }

}  // namespace Files
}  // namespace engine
