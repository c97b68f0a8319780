/*
 * Takes the value of a followed link to the handler registered for its type. The value is
 * unescaped, decoded from base64 and read twice: first for the id and type, then by the setup's
 * PrepareHandler. Links that the id checks refuse are dropped silently, while malformed ones and
 * unregistered types are reported. A type must therefore be registered before its links arrive.
 */
#include "framework/deep_links/DeepLinkService.h"

#include "engine/web/Web.h"
#include "framework/log/Log.h"
#include "framework/xml/EncodingUtils.h"

namespace VQ::DeepLinkSupport {
namespace {

void Report(std::string message, engine::ExceptionPtr inner = nullptr) {
  Log::TraceException(InvalidDeepLinkException(std::move(message), std::move(inner)), true);
}

}  // namespace

engine::Signal<const std::string&>& DeepLinkAppsFlyerRuntimeProvider::LinkReceived() {
  // Made on first use, so it exists for whoever comes first, the one that fires or the one that
  // listens.
  static engine::Signal<const std::string&> signal;
  return signal;
}

engine::Signal<const std::string&>& DeepLinkEngineRuntimeProvider::UrlOpened() {
  static engine::Signal<const std::string&> signal;
  return signal;
}

BaseDeepLinkService::BaseDeepLinkService(std::function<bool(const std::string& id)> canUseDeepLink)
    : _provider(DeepLinkProviderFactory::CreateProvider()), _canUseDeepLink(std::move(canUseDeepLink)) {
  // This only connects the service; the provider itself starts to listen in its Init.
  _provider->OnValueUpdated.Subscribe(this, {this, &BaseDeepLinkService::OnValueUpdated});
}

void BaseDeepLinkService::Reset() {
  _provider->OnValueUpdated.Unsubscribe({this, &BaseDeepLinkService::OnValueUpdated});
  _provider->Reset();
}

void BaseDeepLinkService::Register(int32_t type, DeepLinkSetup setup) {
  // emplace leaves an existing entry alone, so the first registration stays in force when a second
  // one throws.
  if (!_deepLinkTypes.emplace(type, std::move(setup)).second)
    throw InvalidArgumentException("type", "registered already", TypeText(type));
}

void BaseDeepLinkService::TryHandleDeepLink(const std::string& value, bool coldStart) {
  if (value.empty()) return;
  // Must precede the decoding: base64 uses characters that addresses escape, such as "=", which
  // arrives as "%3D".
  const std::string base64 = engine::Web::Unescape(value);
  EncodingResult json = EncodingUtils::TryToDecodeStringFromBase64(base64);
  if (!json.Success()) {
    Report(engine::Format("Failed to decode data '{0}' from base64 (value: '{1}')", base64, value), json.Exception());
    return;
  }
  // Runs a parsing step and reports what it throws. The empty result has the step's own type: no
  // head below, or no handler, and both callers stop on it.
  auto read = [&](auto&& how) -> decltype(how()) {
    try {
      return how();
    } catch (...) {
      Report(engine::Format("Failed to parse deepLink '{0}' (value: '{1}')", json.Value, value), engine::Capture());
      return {};
    }
  };

  std::optional<LinkHead> head = read([&] { return std::optional(ReadHead(json.Value)); });
  if (!head) return;
  if (head->Id.empty()) {
    Report(engine::Format("No ID assigned to deepLink '{0}' (value: '{1}')", json.Value, value));
    return;
  }
  // Applies to cold starts only: while the program runs, following the same link again gets past
  // this check.
  if (coldStart && head->Id == _lastAppliedDeepLinkId) return;
  auto setup = _deepLinkTypes.find(head->Type);
  bool isConsumable = setup != _deepLinkTypes.end() && setup->second.Consumable;
  // Consumable types skip the question about the id. An unregistered type counts as not
  // consumable, so its absence is reported only for links that may be used.
  if (!isConsumable && !_canUseDeepLink(head->Id)) return;
  if (setup == _deepLinkTypes.end()) {
    Report(engine::Format("Missing deepLink type registration: {0}", TypeText(head->Type)));
    return;
  }
  // Prepared apart from the run, so that a parsing failure is reported with the link's text, while
  // one of the handler is logged as it is.
  Action handle = read([&] { return setup->second.PrepareHandler(json.Value); });
  if (!handle) return;
  try {
    handle();
  } catch (...) {
    Log::TraceException(engine::Capture(), true);
  }
}

}  // namespace VQ::DeepLinkSupport
