#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/base/Base.h"
#include "engine/frames/Promise.h"
#include "engine/objects/Template.h"

namespace engine {

namespace detail {
template <class T>
struct AssetPointer {
  using Type = std::shared_ptr<T>;
};
template <class T>
requires std::is_base_of_v<Component, T>
struct AssetPointer<T> {
  using Type = TemplateOf<T>;
};
}  // namespace detail

// What a package gives for a class: a shared asset, or for a component the template whose first object has one.
template <class T>
using AssetOf = typename detail::AssetPointer<T>::Type;

// A folder of content. Each file in it that has a loader is an asset, named as the file without its ending. Everything
// is loaded when the package is open, and lives as long as the package or anybody who uses it.
class Package : public Living {
 public:
  using Taker = std::function<bool(const std::shared_ptr<Asset>&)>;  // says whether this is the one that was meant

  explicit Package(std::string folder);
  ~Package() override;

  const std::string& Name() const { return _name; }      // that of the folder
  const std::string& Folder() const { return _folder; }  // its whole path

  // Empty when there is none of that name and class.
  template <class T>
  AssetOf<T> Load(std::string_view name) {
    AssetOf<T> found;
    Find(name, [&](const auto& asset) { return ValueTypeOf<AssetOf<T>>().BindAsset(&found, asset); });
    return found;
  }
  // Every one of that class in the order of the file names.
  template <class T>
  std::vector<AssetOf<T>> LoadAll() {
    std::vector<AssetOf<T>> all;
    Each([&](const auto& asset) {
      AssetOf<T> found;
      if (ValueTypeOf<AssetOf<T>>().BindAsset(&found, asset)) all.push_back(std::move(found));
    });
    return all;
  }

  // The name may begin with folders where it alone is not enough: "icons/coin".
  bool Find(std::string_view name, const Taker& take);
  void Each(const std::function<void(const std::shared_ptr<Asset>&)>& visit);

 private:
  friend struct PackageList;
  struct File;
  const std::shared_ptr<Asset>& Load(File& file);

  std::string _folder, _name;
  std::vector<File> _files;
  std::unordered_multimap<std::string, size_t> _byName;
};

// A package on its way. It loads a slice in every frame, so that the game goes on meanwhile.
struct PackageOpening {
  float Progress = 0;  // 0…1
  Promise<std::shared_ptr<Package>> Done;
};

namespace Packages {

// An open package is given again; rejected when there is no such folder.
std::shared_ptr<const PackageOpening> Open(const std::string& folder);
// What is in use stays.
void Close(const std::string& folder);

// For tests, which put other content in place: reads all files anew when they are next asked for. What is in use stays
// as it is.
void Reload();

// For a file of the content: looks into the file's own package, then into the open ones in the order of their opening,
// then into what is built in. Without a file, own packages are left out.
bool Find(std::string_view name, std::string_view fromFile, const Package::Taker& take);

template <class T>
AssetOf<T> Find(std::string_view name, std::string_view fromFile = {}) {
  AssetOf<T> found;
  Find(name, fromFile, [&](const auto& asset) { return ValueTypeOf<AssetOf<T>>().BindAsset(&found, asset); });
  return found;
}

// The folder "resources" of the content, which serves assets before any package is open.
Package& BuiltIn();

// How files become assets, by the ending of their name. Each room adds its own when the engine starts:
//   Packages::AddLoader<&Sprite::Load>(".png");
using Loader = std::shared_ptr<Asset> (*)(const std::string& path);
void AddLoader(std::string_view ending, Loader load);
template <auto Load>
void AddLoader(std::string_view ending) {
  AddLoader(ending, [](const std::string& path) -> std::shared_ptr<Asset> { return Load(path); });
}

}  // namespace Packages

void StartPackages();
void StopPackages();

}  // namespace engine
