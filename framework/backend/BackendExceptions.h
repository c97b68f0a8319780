/*
 * Declares what a backend call can fail with, so that callers can tell the cases apart by type or
 * by reason code. Refusals and unreadable answers share BrainCloudException as their base, with
 * service, status and code at hand. The cases where no request was possible stand apart from it,
 * so a handler for backend answers doesn't catch them.
 */
#pragma once

#include "engine/base/Exception.h"

namespace VQ::Backend {

// What the backend answers when it refuses or fails.
class BrainCloudException : public engine::ExceptionOf<BrainCloudException> {
 public:
  BrainCloudException(std::string service, const std::string& operation, int status, int code, std::string error);

  std::string Service, Error;
  int Status = 0, Code = 0;

 protected:
  // For derived types that word their own message. Service and Error stay empty, and Status and
  // Code stay 0, until the derived constructor sets them.
  BrainCloudException(std::string message, engine::ExceptionPtr inner)
      : ExceptionOf(std::move(message), std::move(inner)) {}
};

// An answer that can't be read. Its message may be logged: it shows no session.
class BrainCloudParseException : public engine::ExceptionOf<BrainCloudParseException, BrainCloudException> {
 public:
  BrainCloudParseException(const std::string& service, const std::string& operation, std::string json,
                           const engine::ExceptionPtr& exception);

  // The text as it came, with the session id still in it. Log the message instead, where the id is
  // masked.
  std::string Json;
};

// The inherited constructors let ExceptionFactory build each of these with the same five
// arguments. A new type also needs a case in ExceptionFactory::Create, or its code keeps giving a
// plain BrainCloudException.
#define BACKEND_EXCEPTION(Name)                                        \
  class Name : public engine::ExceptionOf<Name, BrainCloudException> { \
   public:                                                             \
    using ExceptionOf::ExceptionOf;                                    \
  };
BACKEND_EXCEPTION(SessionExpiredException)
BACKEND_EXCEPTION(NoSessionException)
BACKEND_EXCEPTION(EntityVersionMismatchException)
BACKEND_EXCEPTION(PlayerSessionLoggedOutException)
BACKEND_EXCEPTION(NetworkErrorTimeoutException)
BACKEND_EXCEPTION(ClientDisabledException)
#undef BACKEND_EXCEPTION

// The backend was not asked at all.
class NetworkNotAvailableException : public engine::ExceptionOf<NetworkNotAvailableException> {
 public:
  NetworkNotAvailableException() : ExceptionOf("The network is not available") {}
};
class NotLoggedInException : public engine::ExceptionOf<NotLoggedInException> {
 public:
  NotLoggedInException() : ExceptionOf("Player is not logged in") {}
};
class NotConnectedException : public engine::ExceptionOf<NotConnectedException> {
 public:
  NotConnectedException() : ExceptionOf("Player is not connected") {}
};

namespace ReasonCodes {
// Six of these have an exception type; the others have to be told apart by Code. The connector
// takes DuplicateIdentityType and MergeProfiles as success when attaching, and stops retrying a
// login on FacebookError.
inline constexpr int SessionExpired = 40303, NoSession = 40304, EntityVersionMismatch = 40344, SessionLoggedOut = 40356,
                     SingletonNotFound = 40675, DuplicateIdentityType = 40211, MergeProfiles = 40212,
                     NetworkErrorTimeout = 90001, ClientDisabled = 90200, FacebookError = 500010;
}
// What our own scripts answer.
namespace CustomReasonCodes {
inline constexpr int EmptyNameFound = 700011, FeatureDisabled = 900001;
}

class ExceptionFactory {
 public:
  // Of the type that belongs to the reason code.
  static engine::ExceptionPtr Create(const std::string& service, const std::string& operation, int status, int code,
                                     const std::string& error);
};

}  // namespace VQ::Backend
