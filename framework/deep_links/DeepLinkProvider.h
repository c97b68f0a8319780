#pragma once

#include "framework/deep_links/DeepLinkValueParser.h"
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

// Links in addresses that open the game itself. The factory doesn't choose it: the attribution service tells these too.
class DeepLinkEngineRuntimeProvider final : public IDeepLinkProvider, public engine::Living {
 public:
  static inline std::string LaunchUrl;                     // with which the system has started the program
  static engine::Signal<const std::string&>& UrlOpened();  // fired with each later one

  std::string PendingValue() const override { return ValueOf(LaunchUrl); }
  void Init() override { UrlOpened().Add({this, &DeepLinkEngineRuntimeProvider::OnUrlOpened}); }
  void Reset() override { UrlOpened().Remove({this, &DeepLinkEngineRuntimeProvider::OnUrlOpened}); }

 private:
  static std::string ValueOf(const std::string& url) {
    return DeepLinkValueParser::GetValueFromUrl(url, "deep_link_value");
  }
  void OnUrlOpened(const std::string& url) {
    if (std::string value = ValueOf(url); !value.empty()) OnValueUpdated.Fire(value);
  }
};

class DeepLinkProviderFactory {
 public:
  static std::unique_ptr<IDeepLinkProvider> CreateProvider() {
    return std::make_unique<DeepLinkAppsFlyerRuntimeProvider>();
  }
};

}  // namespace VQ::DeepLinkSupport
