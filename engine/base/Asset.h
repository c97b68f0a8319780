#pragma once

#include <string>

#include "engine/base/Living.h"

namespace engine {

// What a package of content holds under a name: a picture, a sound, a template, a data asset. Shared; lives while
// anything uses it.
class Asset : public Living {
 public:
  const std::string& Name() const { return _name; }
  void SetName(std::string name) { _name = std::move(name); }

  // Runs once, when it can be found by its name: what it refers to may refer back to it.
  virtual void WhenLoaded() {}

 private:
  std::string _name;
};

}  // namespace engine
