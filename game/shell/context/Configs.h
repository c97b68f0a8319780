#pragma once

#include "ads/network/AdNetworkSettings.h"

namespace Verdalis {

// Which outside services this build uses, with which keys, and whether it is for developers. None has a value of its
// own, and a service without its key is off. They are asked of the environment, as VERDALIS_AMPLITUDE_KEY, then of the
// settings in the data folder, as "amplitude_key". Never write them to a log.
struct ConfigSettings {
  std::string AmplitudeKey, AmplitudeServer;  // analytics: the project, and the address that takes its events
  std::string AppsflyerKey;                   // attribution
  // The support desk: its page, and what its library for phones asks for beside that.
  std::string HelpshiftDomainName, HelpshiftApiKey, HelpshiftAppId;
  std::string AdNetworkPlatform;  // as which the ad network knows this game; off without one
  Tovarel::ZephrinAdNetwork::AdNetworkServers AdNetworkServers;
  bool EnableDevInfo = false;  // F1 opens the developers' menus; any "dev_info" switches it on
};

class Configs {
 public:
  static ConfigSettings Current();
};

}  // namespace Verdalis
