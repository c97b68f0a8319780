#pragma once

#include "framework/events/EventBus.h"

namespace VQ::DeepLinkSupport {

// Where the values of links come from.
class IDeepLinkProvider {
 public:
  virtual ~IDeepLinkProvider() = default;

  EventBus<std::string> OnValueUpdated;
  virtual std::string PendingValue() const = 0;  // with which the program was started; empty without one
  virtual void Init() = 0;                       // starts to listen
  virtual void Reset() = 0;                      // stops
};

// Links that the attribution service has seen the player follow. It tells them when it has started, never before.
class DeepLinkAppsFlyerRuntimeProvider final : public IDeepLinkProvider, public engine::Living {
 public:
  static engine::Signal<const std::string&>& LinkReceived();  // fired by the service, with the link's value

  std::string PendingValue() const override { return {}; }
  void Init() override { LinkReceived().Add({this, &DeepLinkAppsFlyerRuntimeProvider::OnLinkReceived}); }
  void Reset() override { LinkReceived().Remove({this, &DeepLinkAppsFlyerRuntimeProvider::OnLinkReceived}); }

 private:
  void OnLinkReceived(const std::string& value) {
    if (!value.empty()) OnValueUpdated.Fire(value);
  }
};

class DeepLinkProviderFactory {
 public:
  static std::unique_ptr<IDeepLinkProvider> CreateProvider() {
    return std::make_unique<DeepLinkAppsFlyerRuntimeProvider>();
  }
};

}  // namespace VQ::DeepLinkSupport
