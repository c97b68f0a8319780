// Links that lead into the game. Each carries one value: an object as JSON in Base64, escaped as in an address. The
// object says its type and its id; what else it holds depends on the type.
#pragma once

#include <map>

#include "framework/core/Json.h"
#include "framework/deep_links/DeepLinkProvider.h"

namespace VQ {
namespace DeepLinkSupport {

class InvalidDeepLinkException : public WrapperExceptionOf<InvalidDeepLinkException> {
 public:
  explicit InvalidDeepLinkException(std::string message, engine::ExceptionPtr inner = nullptr)
      : ExceptionOf(std::move(message), std::move(inner)) {}
};

template <engine::NamedEnum T>
struct BaseDeepLinkResponse {
  T Type{};
  std::string Id;
  void Describe(engine::Fields& f) {
    f("Type", Type);
    f("Id", Id);
  }
};

// What is the same for all types of links.
class BaseDeepLinkService : public engine::Living {
 public:
  void Init() { _provider->Init(); }
  void Reset();
  void HandlePendingDeepLink() { TryHandleDeepLink(_provider->PendingValue(), true); }
  // The link has done its work: the program's start value is not handled again.
  void ApplyDeepLink(const std::string& id) { _lastAppliedDeepLinkId = id; }

 protected:
  using Action = std::function<void()>;
  struct DeepLinkSetup {
    bool Consumable = false;                                        // may be used again and again
    std::function<Action(const std::string& json)> PrepareHandler;  // reads the link; throws when it doesn't fit
  };
  struct LinkHead {
    int32_t Type = 0;
    std::string Id;
  };

  explicit BaseDeepLinkService(std::function<bool(const std::string& id)> canUseDeepLink);
  void Register(int32_t type, DeepLinkSetup setup);

 private:
  virtual LinkHead ReadHead(const std::string& json) const = 0;
  virtual std::string TypeText(int32_t type) const = 0;
  void OnValueUpdated(const std::string& value) { TryHandleDeepLink(value, false); }
  void TryHandleDeepLink(const std::string& value, bool coldStart);

  static inline std::string _lastAppliedDeepLinkId;

  std::map<int32_t, DeepLinkSetup> _deepLinkTypes;
  std::unique_ptr<IDeepLinkProvider> _provider;
  std::function<bool(const std::string& id)> _canUseDeepLink;
};

// Hands each valid link to the handler of its type. Bad ones are reported and dropped.
template <engine::NamedEnum T>
class DeepLinkService final : public BaseDeepLinkService {
 public:
  explicit DeepLinkService(std::function<bool(const std::string& id)> canUseDeepLink)
      : BaseDeepLinkService(std::move(canUseDeepLink)) {}

  // `Response` derives from BaseDeepLinkResponse. A type can be registered once. A link that is not consumable is
  // handled only while `canUseDeepLink` accepts its id.
  template <class Response>
  void RegisterDeepLinkType(T type, std::function<void(const Response&)> handler, bool consumable) {
    Register(static_cast<int32_t>(type),
             {consumable, [handler = std::move(handler)](const std::string& json) -> Action {
                return [handler, response = JsonTextSerializer().ToObject<Response>(json)] { handler(response); };
              }});
  }

 private:
  LinkHead ReadHead(const std::string& json) const override {
    auto head = JsonTextSerializer().ToObject<BaseDeepLinkResponse<T>>(json);
    return {static_cast<int32_t>(head.Type), std::move(head.Id)};
  }
  std::string TypeText(int32_t type) const override { return engine::Print(static_cast<T>(type)); }
};

}  // namespace DeepLinkSupport

using namespace DeepLinkSupport;

}  // namespace VQ
