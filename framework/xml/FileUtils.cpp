/*
 * Writes, replaces, copies and deletes files through engine::Files, and keeps a record of saves
 * that failed. File operations let the engine's exceptions pass; a caller hands such an exception
 * to IOExceptionFilter::Handle, which wraps it and stores it in a list shared by all threads.
 * FilterFirst and Clear work on that same list under the same lock.
 */
#include "framework/xml/FileUtils.h"

#include "engine/files/Files.h"

namespace VQ {

namespace fs = std::filesystem;

WriteFileException::WriteFileException(std::string_view message, const fs::path& path, engine::ExceptionPtr inner)
    : ExceptionOf(engine::Format("Write file at '{0}' failed: {1}", path.string(), message), std::move(inner)),
      TargetPath(path),
      TargetFileName(path.filename()) {}

// The sentence built here goes to WriteFileException as its message, so the final text names the
// path first and then the size needed.
NotEnoughDiskSpaceException::NotEnoughDiskSpaceException(const fs::path& path, int64_t requiredSize,
                                                         engine::ExceptionPtr inner)
    : ExceptionOf(engine::Format("Not enough space to save file ({0} is required). Disk full.",
                                 FileUtils::FormatSize(static_cast<uint64_t>(requiredSize), 2)),
                  path, std::move(inner)),
      RequiredSize(requiredSize) {}

namespace FileUtils {
namespace {

// Appends to the whole name and keeps the old extension: "a.xml" becomes "a.xml.bac".
fs::path WithEnding(fs::path path, std::string_view ending) { return path += ending; }
fs::path BackupFor(const fs::path& path, bool withBackup) { return withBackup ? BackupOf(path) : fs::path(); }

}  // namespace

fs::path BackupOf(const fs::path& path) { return WithEnding(path, BackupExt); }

void WriteAllText(const fs::path& dstPath, std::string_view contents, bool withBackup) {
  engine::Files::Write(dstPath, contents, {.Flush = true, .Backup = BackupFor(dstPath, withBackup)});
}

void ReplaceOrMove(const fs::path& dstPath, const fs::path& tmpPath, bool withBackup) {
  engine::Files::Replace(dstPath, tmpPath, BackupFor(dstPath, withBackup));
}

void Copy(const fs::path& srcPath, const fs::path& dstPath, bool withBackup) {
  // The source is read completely before the write starts, so a failed read leaves the destination
  // as it was.
  WriteAllText(dstPath, engine::Files::Read(srcPath), withBackup);
}

void DeleteIfExists(const fs::path& path) { engine::Files::Remove(path); }

void DeleteAllFiles(const fs::path& path) {
  // The empty ending stands for the file itself.
  for (std::string_view ending : {std::string_view(), TempExt, BackupExt}) DeleteIfExists(WithEnding(path, ending));
}

double ConvertToMb(uint64_t sizeInBytes, int digits) {
  return engine::RoundTo(static_cast<double>(sizeInBytes) / 1024 / 1024, digits);
}

std::string FormatSize(uint64_t sizeInBytes, int digits) {
  if (sizeInBytes < 1024) return engine::Print(sizeInBytes) + " B";
  double size = static_cast<double>(sizeInBytes), rounded = 0;
  for (std::string_view unit : {" KB", " MB", " GB"}) {
    size /= 1024;
    rounded = engine::RoundTo(size, digits);
    // The rounded number decides, not the exact one: 1048575 bytes are 1023.999 KB, which rounds
    // to 1024 with two digits, so the loop goes on to MB and gets 1. GB is the last unit and takes
    // any size.
    if (rounded < 1024 || unit == " GB") return engine::Print(rounded).append(unit);
  }
  return {};
}

}  // namespace FileUtils

namespace IOExceptionFilter {
namespace {

struct Records {
  std::mutex Lock;
  std::vector<std::shared_ptr<const WriteFileException>> All;
};
Records& Known() {
  static auto* records = new Records;  // a thread may still save while the program ends
  return *records;
}

}  // namespace

engine::ExceptionPtr Handle(const fs::path& path, std::string_view contents, const engine::ExceptionPtr& exception) {
  auto failure = std::dynamic_pointer_cast<const engine::FileException>(exception);
  // Also taken for a null exception, which comes back as null.
  if (!failure) return exception;
  std::shared_ptr<const WriteFileException> translated;
  if (failure->IsDiskFull())
    translated = std::make_shared<NotEnoughDiskSpaceException>(path, static_cast<int64_t>(contents.size()), exception);
  else
    translated = std::make_shared<WriteFileException>(failure->Message(), path, exception);
  std::lock_guard guard(Known().Lock);
  // The result is copied out of the list before the guard lets go, so another thread can't move
  // the entry meanwhile.
  return Known().All.emplace_back(std::move(translated));
}

// The oldest match wins. The condition runs while the lock is held, so it must not call back into
// this namespace.
std::shared_ptr<const WriteFileException> FilterFirst(const std::function<bool(const WriteFileException&)>& condition) {
  std::lock_guard guard(Known().Lock);
  for (const auto& each : Known().All)
    if (condition && condition(*each)) return each;
  return nullptr;
}

void Clear() {
  std::lock_guard guard(Known().Lock);
  Known().All.clear();
}

}  // namespace IOExceptionFilter
}  // namespace VQ
