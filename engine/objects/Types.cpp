#include "engine/objects/Types.h"

namespace engine::Types {
namespace {

template <class T>
auto& Makers() {
  static std::map<std::string, T (*)(), std::less<>> makers;
  return makers;
}

template <class T>
T Make(std::string_view name) {
  auto found = Makers<T>().find(name);
  return found == Makers<T>().end() ? nullptr : found->second();
}

}  // namespace

void AddComponent(std::string_view name, std::unique_ptr<Component> (*make)()) {
  Makers<std::unique_ptr<Component>>()[std::string(name)] = make;
}
void AddAsset(std::string_view name, std::shared_ptr<DataAsset> (*make)()) {
  Makers<std::shared_ptr<DataAsset>>()[std::string(name)] = make;
}
bool HasComponent(std::string_view name) { return Makers<std::unique_ptr<Component>>().contains(name); }
bool HasAsset(std::string_view name) { return Makers<std::shared_ptr<DataAsset>>().contains(name); }
std::unique_ptr<Component> MakeComponent(std::string_view name) { return Make<std::unique_ptr<Component>>(name); }
std::shared_ptr<DataAsset> MakeAsset(std::string_view name) { return Make<std::shared_ptr<DataAsset>>(name); }

}  // namespace engine::Types
