#include "engine/objects/Packages.h"

#include "engine/files/Files.h"
#include "engine/frames/Frames.h"
#include "engine/objects/ContentFile.h"

namespace engine {
namespace fs = std::filesystem;

// Seconds of one frame in which content is turned into assets, so that it stays a short one. A stopped clock sees none
// of them pass, so that tests load everything at once.
constexpr double slice = 0.008;

struct Package::File {
  std::string Path;
  std::string Name;  // with its folders, without ending
  Packages::Loader Loader = nullptr;
  std::shared_ptr<Asset> Loaded;
  bool WasLoaded = false;
};

struct PackageList {
  struct Opening : PackageOpening {
    std::shared_ptr<Package> Result;
    size_t Next = 0;
  };

  std::vector<std::shared_ptr<Package>> Open;  // in the order of their opening
  std::vector<std::shared_ptr<Opening>> OnTheirWay;
  std::unique_ptr<Package> BuiltIn;
  // These serve before the engine's start too: settings of the log are content.
  std::vector<std::pair<std::string, Packages::Loader>> Loaders = {
      {".xml", &ContentFile::Load},
      {".scene.xml", [](const std::string& path) -> std::shared_ptr<Asset> { return SceneFile::Load(path); }}};

  static PackageList& Get() {
    static PackageList list;
    return list;
  }

  static void LoadSlice() {
    const Stopwatch watch;
    for (const auto& each : std::vector(Get().OnTheirWay)) {
      std::vector<Package::File>& files = each->Result->_files;
      while (each->Next < files.size()) {
        if (watch.Seconds() > slice) return;
        each->Result->Load(files[each->Next++]);
        each->Progress = static_cast<float>(each->Next) / static_cast<float>(files.size());
      }
      each->Progress = 1;
      std::erase(Get().OnTheirWay, each);
      Get().Open.push_back(each->Result);
      each->Done.Resolve(each->Result);
    }
  }
};

Package::Package(std::string folder) : _folder(std::move(folder)), _name(fs::path(_folder).filename()) {
  std::error_code error;
  for (const auto& each : fs::recursive_directory_iterator(_folder, error)) {
    std::string path = each.path();
    const std::pair<std::string, Packages::Loader>* fitting = nullptr;
    for (const auto& loader : PackageList::Get().Loaders)
      if (path.ends_with(loader.first) && (!fitting || loader.first.size() > fitting->first.size())) fitting = &loader;
    if (!fitting || !each.is_regular_file()) continue;
    std::string name = path.substr(_folder.size() + 1, path.size() - _folder.size() - 1 - fitting->first.size());
    _files.push_back({path, name, fitting->second, nullptr, false});
  }
  std::sort(_files.begin(), _files.end(), [](const File& a, const File& b) { return a.Path < b.Path; });
  for (size_t i = 0; i < _files.size(); ++i) _byName.emplace(fs::path(_files[i].Name).filename(), i);
}
Package::~Package() = default;

const std::shared_ptr<Asset>& Package::Load(File& file) {
  if (!std::exchange(file.WasLoaded, true)) {
    Guarded([&] { file.Loaded = file.Loader(file.Path); }, file.Path);
    if (file.Loaded) {
      file.Loaded->SetName(fs::path(file.Name).filename());
      file.Loaded->WhenLoaded();
    }
  }
  return file.Loaded;
}

bool Package::Find(std::string_view name, const Taker& take) {
  auto [from, to] = _byName.equal_range(fs::path(name).filename());
  for (auto each = from; each != to; ++each) {
    File& file = _files[each->second];
    bool isMeant = file.Name == name || file.Name.ends_with("/" + std::string(name));
    if (isMeant && Load(file) && take(file.Loaded)) return true;
  }
  return false;
}

void Package::Each(const std::function<void(const std::shared_ptr<Asset>&)>& visit) {
  for (File& each : _files)
    if (Load(each)) visit(each.Loaded);
}

namespace Packages {

std::shared_ptr<const PackageOpening> Open(const std::string& folder) {
  PackageList& list = PackageList::Get();
  for (const auto& each : list.OnTheirWay)
    if (each->Result->Folder() == folder) return each;
  auto opening = std::make_shared<PackageList::Opening>();
  for (const auto& each : list.Open)
    if (each->Folder() == folder) {
      opening->Progress = 1;
      opening->Done.Resolve(each);
      return opening;
    }
  if (!fs::is_directory(folder)) {
    opening->Done.Reject(std::make_shared<Exception>("There is no package " + folder));
    return opening;
  }
  opening->Result = std::make_shared<Package>(folder);
  list.OnTheirWay.push_back(opening);
  return opening;
}

void Close(const std::string& folder) {
  std::erase_if(PackageList::Get().Open, [&](const auto& each) { return each->Folder() == folder; });
}

void Reload() {
  PackageList& list = PackageList::Get();
  list.BuiltIn.reset();
  for (auto& each : list.Open) each = std::make_shared<Package>(each->Folder());
}

bool Find(std::string_view name, std::string_view fromFile, const Package::Taker& take) {
  PackageList& list = PackageList::Get();
  const auto isOwn = [&](const Package& package) {
    return fromFile.size() > package.Folder().size() && fromFile.starts_with(package.Folder()) &&
           fromFile[package.Folder().size()] == '/';
  };
  for (const auto& each : list.OnTheirWay)
    if (isOwn(*each->Result) && each->Result->Find(name, take)) return true;
  for (bool wantsOwn : {true, false})
    for (size_t i = 0; i < list.Open.size(); ++i)
      if (isOwn(*list.Open[i]) == wantsOwn && std::shared_ptr(list.Open[i])->Find(name, take)) return true;
  return BuiltIn().Find(name, take);
}

Package& BuiltIn() {
  std::unique_ptr<Package>& builtIn = PackageList::Get().BuiltIn;
  if (!builtIn) builtIn = std::make_unique<Package>((Files::ContentFolder() / "resources").string());
  return *builtIn;
}

void AddLoader(std::string_view ending, Loader load) {
  PackageList::Get().Loaders.emplace_back(ending, load);
  PackageList::Get().BuiltIn.reset();  // it may have been asked for before, and knows none of these files
}

}  // namespace Packages

void StartPackages() { Frames::Each().Input.Add(&PackageList::LoadSlice); }

void StopPackages() { PackageList::Get() = {}; }

}  // namespace engine
