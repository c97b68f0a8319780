#pragma once

#include <memory>
#include <string_view>

#include "engine/base/Base.h"
#include "engine/objects/Component.h"
#include "engine/objects/Template.h"

namespace engine {

// The classes that content can name. Each room has one function that registers its own, called by the composition root:
//   void RegisterControls() { Types::Add<Button, Toggle, Slider>(); }
namespace Types {

void AddComponent(std::string_view name, std::unique_ptr<Component> (*make)());
void AddAsset(std::string_view name, std::shared_ptr<DataAsset> (*make)());
bool HasComponent(std::string_view name);
std::unique_ptr<Component> MakeComponent(std::string_view name);  // null for an unknown one
std::shared_ptr<DataAsset> MakeAsset(std::string_view name);

template <class... T>
void Add() {
  (
      [] {
        if constexpr (std::is_base_of_v<Component, T>)
          AddComponent(TypeName<T>(), []() -> std::unique_ptr<Component> { return std::make_unique<T>(); });
        else
          AddAsset(TypeName<T>(), []() -> std::shared_ptr<DataAsset> { return std::make_shared<T>(); });
      }(),
      ...);
}

}  // namespace Types
}  // namespace engine
