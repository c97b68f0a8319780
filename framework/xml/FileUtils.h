#pragma once

#include <filesystem>
#include <functional>

#include "framework/core/WrapperException.h"

namespace VQ {

class WriteFileException : public WrapperExceptionOf<WriteFileException> {
 public:
  WriteFileException(std::string_view message, const std::filesystem::path& path, engine::ExceptionPtr inner);

  std::filesystem::path TargetPath;
  std::string TargetFileName;
};

class NotEnoughDiskSpaceException : public engine::ExceptionOf<NotEnoughDiskSpaceException, WriteFileException> {
 public:
  NotEnoughDiskSpaceException(const std::filesystem::path& path, int64_t requiredSize, engine::ExceptionPtr inner);

  int64_t RequiredSize;
};

// Files that are replaced whole. A file's companions carry its name and an ending: ".tmp" while it is being written,
// ".bac" for the version that it replaced. Failures are thrown as engine::FileException.
namespace FileUtils {

constexpr std::string_view TempExt = ".tmp";
constexpr std::string_view BackupExt = ".bac";

std::filesystem::path BackupOf(const std::filesystem::path& path);

void WriteAllText(const std::filesystem::path& dstPath, std::string_view contents, bool withBackup);
void ReplaceOrMove(const std::filesystem::path& dstPath, const std::filesystem::path& tmpPath, bool withBackup);
void Copy(const std::filesystem::path& srcPath, const std::filesystem::path& dstPath, bool withBackup);
void DeleteIfExists(const std::filesystem::path& path);
void DeleteAllFiles(const std::filesystem::path& path);  // with its companions

double ConvertToMb(uint64_t sizeInBytes, int digits);
constexpr uint64_t ConvertToMbStrict(uint64_t sizeInBytes) { return sizeInBytes >> 20; }
constexpr int64_t GetBytesFromMb(int64_t mbs) { return mbs << 20; }
std::string FormatSize(uint64_t sizeInBytes, int digits);  // "1.5 KB"

}  // namespace FileUtils

// Gives failed saves their words and remembers them; any thread.
namespace IOExceptionFilter {

// A failure to write becomes a WriteFileException, on a full disk the one that tells the size; others stay.
engine::ExceptionPtr Handle(const std::filesystem::path& path, std::string_view contents,
                            const engine::ExceptionPtr& exception);
std::shared_ptr<const WriteFileException> FilterFirst(const std::function<bool(const WriteFileException&)>& condition);
void Clear();

}  // namespace IOExceptionFilter
}  // namespace VQ
