/*
 * Keeps a table of makers for components and another for data assets, in which content finds a
 * class by its name. A class has to be added before content that names it is built, since an
 * unknown name gives null.
 */
#include "engine/objects/Types.h"

namespace engine::Types {
namespace {

template <class T>
auto& Makers() {
  static std::map<std::string, T (*)(), std::less<>> makers;
  return makers;
}

template <class T>
void Add(std::string_view name, T (*make)()) {
  // The first maker of a name stays. Adding the same one again goes unreported; only a different
  // one is an error.
  if (Makers<T>().try_emplace(std::string(name), make).first->second != make)
    Console::Write(LogType::Error, "Types",
                   "Content can't tell two classes apart that are both named " + std::string(name));
}

template <class T>
T Make(std::string_view name) {
  auto found = Makers<T>().find(name);
  return found == Makers<T>().end() ? nullptr : found->second();
}

}  // namespace

void AddComponent(std::string_view name, std::unique_ptr<Component> (*make)()) { Add(name, make); }
void AddAsset(std::string_view name, std::shared_ptr<DataAsset> (*make)()) { Add(name, make); }
bool HasComponent(std::string_view name) { return Makers<std::unique_ptr<Component>>().contains(name); }
std::unique_ptr<Component> MakeComponent(std::string_view name) { return Make<std::unique_ptr<Component>>(name); }
std::shared_ptr<DataAsset> MakeAsset(std::string_view name) { return Make<std::shared_ptr<DataAsset>>(name); }

}  // namespace engine::Types
