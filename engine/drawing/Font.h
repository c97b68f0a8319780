#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/objects/Template.h"

namespace engine {

// A font and those that stand in, in order, for letters that it lacks; each may have stand-ins of its own.
class Font : public DataAsset {
 public:
  std::string File;  // below the content folder

  const std::vector<std::shared_ptr<Font>>& Fallbacks() const { return _fallbacks; }

  static int Version();  // another number once all texts have to be laid out anew

  // What a text without a font uses.
  static std::shared_ptr<Font> Default();

  void Describe(Fields& f) override;

 private:
  std::vector<std::shared_ptr<Font>> _fallbacks;
};

}  // namespace engine
