#include "engine/objects/PackageDownload.h"

#include <charconv>

#include "engine/files/Files.h"
#include "engine/files/ZipFile.h"

namespace engine {
namespace fs = std::filesystem;

bool Parse(std::string_view text, Hash128& hash) {
  const char *middle = text.data() + 16, *end = text.data() + 32;
  Hash128 read;
  if (text.size() != 32 || std::from_chars(text.data(), middle, read.High, 16).ptr != middle ||
      std::from_chars(middle, end, read.Low, 16).ptr != end)
    return false;
  hash = read;
  return true;
}

std::string Print(const Hash128& hash) {
  char text[33];
  std::snprintf(text, sizeof(text), "%016lx%016lx", hash.High, hash.Low);
  return text;
}

bool IsPackageName(std::string_view name) {
  return !name.empty() && name != "." && name != ".." && name == ZipFile::FileName(name);
}

namespace {

fs::path CacheFolder() { return Files::DataFolder() / "Packages"; }

fs::path FolderOf(std::string_view address, const Hash128& hash) {
  std::string_view name = ZipFile::FileName(address);
  if (!IsPackageName(name)) throw Exception("There can be no package at '" + std::string(address) + "'");
  return CacheFolder() / Print(hash) / name;
}

constexpr std::string_view ArchiveEnding = ".zip";

fs::path With(std::string_view ending, fs::path path) { return path += ending; }

// Beside its place first, so that no half package is ever found.
void Unpack(const fs::path& archive, const fs::path& folder) {
  const fs::path beside = With(Files::TemporaryEnding, folder);
  fs::remove_all(beside);
  ZipFile(Files::Read(archive)).ExtractTo(beside);
  fs::remove(archive);
  fs::remove_all(folder);
  fs::rename(beside, folder);
}

}  // namespace

namespace PackageCache {

bool IsCached(std::string_view address, const Hash128& hash) {
  return hash.IsValid() && fs::is_directory(FolderOf(address, hash));
}

void KeepOnly(std::string_view name, const Hash128& hash) {
  if (!IsPackageName(name)) return;  // it would lead to the folder of others
  std::string kept = hash.IsValid() ? Print(hash) : "";
  std::error_code none;
  for (const auto& version : fs::directory_iterator(CacheFolder(), none)) {
    if (version.path().filename() == kept) continue;
    for (std::string_view ending : {std::string_view(), ArchiveEnding, Files::TemporaryEnding})
      fs::remove_all(With(ending, version.path() / name));
    fs::remove(version.path(), none);  // unless other packages are in it
  }
}

}  // namespace PackageCache

PackageDownload::PackageDownload(std::string url, const Hash128& hash, std::string publicKey)
    : _folder(FolderOf(url, hash)), _archive(With(ArchiveEnding, _folder)) {
  if (PackageCache::IsCached(url, hash)) {
    _opening = Packages::Open(_folder);
    return;
  }
  fs::create_directories(_folder.parent_path());
  _transfer = Web::Send({.Url = std::move(url), .File = _archive, .PublicKey = std::move(publicKey)});
}

bool PackageDownload::Step() {
  if (_result || !_error.empty()) return true;
  if (!_opening && !_unpacking.valid()) {
    if (!_transfer->IsDone()) return false;
    if (Response().Status != 200) return Fail(Response().Error.empty() ? "No package came" : Response().Error);
    _unpacking = std::async(std::launch::async, &Unpack, _archive, _folder);
  }
  if (!_opening) {
    if (_unpacking.wait_for(std::chrono::seconds(0)) != std::future_status::ready) return false;
    try {
      _unpacking.get();
    } catch (...) {
      return Fail(Capture()->Message());
    }
    _opening = Packages::Open(_folder);
  }
  if (_opening->Done.IsPending()) return false;
  if (_opening->Done.State() == PromiseState::Rejected) return Fail(_opening->Done.Error()->Message());
  _result = _opening->Done.Result();
  return true;
}

bool PackageDownload::Fail(std::string error) {
  _error = std::move(error);
  std::error_code none;
  fs::remove(_archive, none);
  fs::remove_all(With(Files::TemporaryEnding, _folder), none);  // half a package may be what fills the disk
  return true;
}

void PackageDownload::Abort() {
  if (_result || !_error.empty()) return;
  if (_transfer) _transfer->Abort();
  if (_unpacking.valid()) _unpacking.wait();  // the next download uses the same files
  Fail("Aborted");
}

float PackageDownload::Progress() const {
  float opened = _opening ? _opening->Progress : 0;
  return _transfer ? (_transfer->Progress() + opened) / 2 : opened;
}

const HttpResponse& PackageDownload::Response() const {
  static const HttpResponse none;
  return _transfer ? _transfer->Response() : none;
}

}  // namespace engine
