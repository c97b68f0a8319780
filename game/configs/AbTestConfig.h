// Tests that show parts of the players other configurations.
#pragma once

#include "game/configs/BaseConfig.h"

namespace Verdalis {

struct Segment {
  std::string Name = "A";  // also the variant of the configurations
  float Probability = 0;   // share of the players, from 0 to 1
  void Describe(engine::Fields& f);
};

struct AbTestInfo {
  std::string Name;
  std::string MinClientVersion = "0.0.0";  // with which a player must have started
  std::vector<Segment> Segments;
  std::vector<std::string> AffectedConfigs;  // class names
  int DistributionId = 0;                    // its place in the document
  void Describe(engine::Fields& f);
};

struct AbTestConfig : BaseConfig<AbTestConfig> {
  std::vector<AbTestInfo> AbTestInfos;
  void Describe(engine::Fields& f);
  void OnAfterParsing();
};

}  // namespace Verdalis
