#pragma once

#include <string>
#include <vector>

#include "engine/objects/Template.h"

namespace VQ {

// Which packages need others. An asset of that name in the package that is named as the quality: HD/HD.
class AssetBundleManifest final : public engine::DataAsset {
 public:
  struct Bundle {
    std::string Name;
    std::vector<std::string> Dependencies;
    void Describe(engine::Fields& f);
  };
  std::vector<Bundle> Bundles;

  // With what these need in turn; each comes after those that it needs itself.
  std::vector<std::string> GetAllDependencies(const std::string& bundleName) const;
  void Describe(engine::Fields& f) override;

 private:
  void Collect(const std::string& bundleName, std::vector<std::string>& known, std::vector<std::string>& sorted) const;
};

}  // namespace VQ
