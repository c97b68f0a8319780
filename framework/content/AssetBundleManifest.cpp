/*
 * Lists what a package needs by walking the dependencies depth first.
 */
#include "framework/content/AssetBundleManifest.h"

#include <algorithm>

namespace VQ {

void AssetBundleManifest::Bundle::Describe(engine::Fields& f) { FIELDS(f, Name, Dependencies) }
void AssetBundleManifest::Describe(engine::Fields& f) { f("Bundles", Bundles); }

std::vector<std::string> AssetBundleManifest::GetAllDependencies(const std::string& bundleName) const {
  // The package itself counts as known from the start, so a circle can't put it into its own list.
  std::vector<std::string> known{bundleName}, sorted;
  Collect(bundleName, known, sorted);
  return sorted;
}

void AssetBundleManifest::Collect(const std::string& bundleName, std::vector<std::string>& known,
                                  std::vector<std::string>& sorted) const {
  for (const Bundle& bundle : Bundles) {
    if (bundle.Name != bundleName) continue;
    for (const std::string& each : bundle.Dependencies) {
      if (std::find(known.begin(), known.end(), each) != known.end()) continue;  // packages may need each other
      known.push_back(each);
      Collect(each, known, sorted);
      // Added after its own needs: if A needs B and C, and B needs C, the result for A is C, B.
      sorted.push_back(each);
    }
  }
}

}  // namespace VQ
