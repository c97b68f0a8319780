// How the loading of packages and configurations goes on, told through the event manager.
#pragma once

#include <string>
#include <vector>

namespace VQ::Bundles {

template <class TBundleTag>
struct Loading_Started {
  std::vector<TBundleTag> Tags;
};
template <class TBundleTag>
struct Loading_TagProgressChange {
  TBundleTag Tag{};
  float Progress = 0;
};
template <class TBundleTag>
struct Loading_TagFinish {
  TBundleTag Tag{};
  std::string Error;  // empty when it succeeded
};
struct Loading_BundleProgressChange {
  std::string BundleName;
  float Progress = 0;
};
struct Loading_BundleFinish {
  std::string BundleName;
  std::string Error;  // empty when it succeeded
};

}  // namespace VQ::Bundles

namespace VQ::Configs {

// A refresh is over, whether it brought anything or failed.
struct Configs_Updated {};

}  // namespace VQ::Configs
