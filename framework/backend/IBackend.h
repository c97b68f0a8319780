#pragma once

#include <functional>

#include "engine/base/Signal.h"
#include "framework/core/Json.h"

namespace VQ::Backend {

struct ConnectorSettings {
  std::string Url, SecretKey, AppId, Version;
};

// The connection to the backend, whoever provides it. All answers come on the main thread.
class IBackend {
 public:
  using Success = std::function<void(const std::string& json)>;
  // The real-time connection calls it again when it is lost later.
  using Failure = std::function<void(int status, int code, const std::string& error)>;

  virtual ~IBackend() = default;
  virtual void Init(const std::string& serverUrl, const ConnectorSettings& settings) = 0;
  // `arguments` is an object with what the operation asks for.
  virtual void Call(const std::string& service, const std::string& operation, const Json& arguments, Success onSuccess,
                    Failure onFailure) = 0;

  virtual bool IsAuthenticated() const = 0;
  virtual bool IsRttEnabled() const = 0;

  // What it keeps on the device from one login to the next; empty without one.
  virtual std::string StoredProfileId() const = 0;
  virtual std::string StoredAnonymousId() const = 0;
  virtual std::string StoredAuthenticationType() const = 0;
  virtual void ForgetProfile() = 0;  // its id and the authentication type
  virtual void ForgetAnonymousId() = 0;

  engine::Signal<const std::string&> LiveMessages;  // JSON texts, while the real-time connection is enabled
};

inline constexpr std::string_view AnonymousAuthentication = "anonymous";

}  // namespace VQ::Backend
