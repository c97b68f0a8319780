#include "engine/files/ZipFile.h"

#include <zip.h>

#include "engine/base/Text.h"
#include "engine/files/Files.h"

namespace engine {
namespace {

constexpr uint64_t mostBytes = 256 << 20;  // of all files: a small archive must not fill the memory or the disk

zip_t* As(const std::shared_ptr<void>& archive) { return static_cast<zip_t*>(archive.get()); }

[[noreturn]] void Throw(std::string_view what, zip_error_t* error) {
  throw ZipException(std::string(what) + ": " + zip_error_strerror(error));
}

}  // namespace

ZipFile::ZipFile(std::string bytes) : _bytes(std::move(bytes)) {
  if (_bytes.empty()) throw ZipException("No archive: empty");  // the library would start a new one
  zip_error_t error;
  zip_error_init(&error);
  zip_source_t* source = zip_source_buffer_create(_bytes.data(), _bytes.size(), 0, &error);
  zip_t* opened = source ? zip_open_from_source(source, ZIP_RDONLY, &error) : nullptr;
  if (!opened) {
    if (source) zip_source_free(source);
    Throw("No archive", &error);
  }
  _archive = {opened, [](void* archive) { zip_discard(static_cast<zip_t*>(archive)); }};
  auto count = static_cast<uint64_t>(zip_get_num_entries(opened, 0));
  uint64_t total = 0;
  for (uint64_t i = 0; i < count; ++i) {
    const char* name = zip_get_name(opened, i, 0);
    if (!name) Throw("No name", zip_get_error(opened));
    if (FileName(name).empty()) continue;
    zip_stat_t about;
    if (zip_stat_index(opened, i, 0, &about) != 0) Throw(name, zip_get_error(opened));
    total = about.size > mostBytes ? mostBytes + 1 : total + about.size;
    if (total > mostBytes) throw ZipException("The archive is too large");
    _names.emplace_back(name);
    _places.push_back(i);
  }
}

std::string ZipFile::Read(size_t place) const {
  zip_t* archive = As(_archive);
  zip_stat_t about;
  if (zip_stat_index(archive, _places.at(place), 0, &about) != 0) Throw(_names[place], zip_get_error(archive));
  std::string content(about.size, '\0');
  std::unique_ptr<zip_file_t, int (*)(zip_file_t*)> file(zip_fopen_index(archive, _places[place], 0), &zip_fclose);
  if (!file) Throw(_names[place], zip_get_error(archive));
  // One byte more than it says finds the end, where its checksum is compared.
  char beyond = 0;
  if (zip_fread(file.get(), content.data(), content.size()) != static_cast<zip_int64_t>(content.size()) ||
      zip_fread(file.get(), &beyond, 1) != 0)
    Throw(_names[place], zip_file_get_error(file.get()));
  return content;
}

void ZipFile::ExtractTo(const std::filesystem::path& folder) const {
  for (size_t i = 0; i < _names.size(); ++i) {
    std::filesystem::path name = std::filesystem::path(Replace(_names[i], "\\", "/")).lexically_normal();
    if (name.is_absolute() || *name.begin() == "..") throw ZipException(_names[i] + " leads out of its folder");
    std::filesystem::create_directories((folder / name).parent_path());
    Files::Write(folder / name, Read(i));
  }
}

}  // namespace engine
