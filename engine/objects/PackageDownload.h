#pragma once

#include <future>

#include "engine/objects/Packages.h"
#include "engine/web/Web.h"

namespace engine {

// Tells two versions of a file apart. All zero: nobody knows.
struct Hash128 {
  uint64_t High = 0, Low = 0;
  bool IsValid() const { return High || Low; }
  bool operator==(const Hash128&) const = default;
};
bool Parse(std::string_view text, Hash128& hash);  // 32 hexadecimal digits
std::string Print(const Hash128& hash);

// One part of a path, which can't lead anywhere else.
bool IsPackageName(std::string_view name);

// The packages that were downloaded, unpacked. Each is kept by its name, the last part of its address, and its hash.
namespace PackageCache {

bool IsCached(std::string_view address, const Hash128& hash);  // never without a hash
// Removes the other copies of that package, half ones too; without a hash all of them.
void KeepOnly(std::string_view name, const Hash128& hash);

}  // namespace PackageCache

// Gets a package from a server, where it is a zip archive of its folder, or from the cache, and opens it.
class PackageDownload {
 public:
  PackageDownload(std::string url, const Hash128& hash, std::string publicKey = {});
  ~PackageDownload() { Abort(); }
  PackageDownload(const PackageDownload&) = delete;

  bool Step();   // goes on; to be called once a frame until it says that it is done
  void Abort();  // what was downloaded so far is lost

  float Progress() const;                                             // 0…1
  const std::shared_ptr<Package>& Result() const { return _result; }  // null when it failed
  const HttpResponse& Response() const;                               // empty when it came from the cache
  const std::string& Error() const { return _error; }

 private:
  bool Fail(std::string error);

  std::filesystem::path _folder, _archive;
  std::shared_ptr<HttpTransfer> _transfer;
  std::future<void> _unpacking;
  std::shared_ptr<const PackageOpening> _opening;
  std::shared_ptr<Package> _result;
  std::string _error;
};

}  // namespace engine
