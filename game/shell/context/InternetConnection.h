#pragma once

#include "engine/device/Device.h"
#include "framework/events/EventBus.h"

namespace Verdalis {

// Looks every frame whether the network can be reached, from its first use on.
class InternetConnection final : public VQ::SingleBehaviour<InternetConnection> {
 public:
  static bool Available() { return engine::Device::Current().IsOnline(); }
  VQ::EventBus<bool> InternetAvailabilityChanged;

 protected:
  void WhenUpdated() override {
    if (_lastStatus == Available()) return;
    _lastStatus = !_lastStatus;
    InternetAvailabilityChanged.Fire(_lastStatus);
  }

 private:
  bool _lastStatus = Available();
};

}  // namespace Verdalis
