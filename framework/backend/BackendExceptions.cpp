/*
 * Builds the exceptions for failed backend calls and keeps the session id out of what they say.
 * ExceptionFactory picks a type by reason code. The parse exception is built from the unreadable
 * text itself: its message gets that text with the id masked and the inner error reduced to its
 * type name if it might quote the id.
 */
#include "framework/backend/BackendExceptions.h"

#include "engine/base/Format.h"

namespace VQ::Backend {
namespace {

// The session id opens the player's profile for whoever reads it. A reader's error quotes pieces of the text.
constexpr std::string_view Secret = "\"sessionId\"";

std::string WithoutSession(std::string json) {
  // The search goes on behind the key just found, so the loop ends and repeated keys are masked
  // too. {"sessionId":"abc","id":"x"} becomes {"sessionId":"***","id":"x"}.
  for (size_t at = json.find(Secret); at != std::string::npos; at = json.find(Secret, at)) {
    at += Secret.size();
    const size_t from = json.find('"', at);
    if (from == std::string::npos) break;
    // In text that was cut off inside the value there is no closing quote; find then gives npos,
    // and the smaller size() masks everything to the end.
    const size_t end = std::min(json.find('"', from + 1), json.size());
    json.replace(from + 1, end - from - 1, "***");
  }
  return json;
}

// A reader's message can't be masked reliably, as it may quote the id without its key. So it is
// dropped whole, and just the exception's type name is kept.
engine::ExceptionPtr WithoutQuotes(const std::string& json, const engine::ExceptionPtr& exception) {
  if (json.find(Secret) == std::string::npos) return exception;
  return std::make_shared<engine::Exception>(exception->TypeName());
}

}  // namespace

BrainCloudException::BrainCloudException(std::string service, const std::string& operation, int status, int code,
                                         std::string error)
    : ExceptionOf(engine::Format("BrainCloud: {0}.{1}: status: {2}, code: {3}, error: '{4}'", service, operation,
                                 status, code, error)),
      Service(std::move(service)),
      Error(std::move(error)),
      Status(status),
      Code(code) {}

// The base is built before the member, so json is still whole when the message reads it and is
// moved away only afterwards.
BrainCloudParseException::BrainCloudParseException(const std::string& service, const std::string& operation,
                                                   std::string json, const engine::ExceptionPtr& exception)
    : ExceptionOf(engine::Format("BrainCloud: {0}.{1}: exception: {2}, json: {3}", service, operation,
                                 WithoutQuotes(json, exception)->Message(), WithoutSession(json)),
                  WithoutQuotes(json, exception)),
      Json(std::move(json)) {
  Service = service;
  // Taken from Inner() and not from the parameter, because the inner one has already been through
  // WithoutQuotes.
  Error = Inner()->Message();
}

engine::ExceptionPtr ExceptionFactory::Create(const std::string& service, const std::string& operation, int status,
                                              int code, const std::string& error) {
  // The tag argument lets the compiler deduce T, which spares the awkward syntax for naming a
  // lambda's template argument.
  const auto make = [&]<class T>(std::type_identity<T>) -> engine::ExceptionPtr {
    return std::make_shared<T>(service, operation, status, code, error);
  };
  switch (code) {
    case ReasonCodes::SessionExpired: return make(std::type_identity<SessionExpiredException>());
    case ReasonCodes::NoSession: return make(std::type_identity<NoSessionException>());
    case ReasonCodes::EntityVersionMismatch: return make(std::type_identity<EntityVersionMismatchException>());
    case ReasonCodes::SessionLoggedOut: return make(std::type_identity<PlayerSessionLoggedOutException>());
    case ReasonCodes::NetworkErrorTimeout: return make(std::type_identity<NetworkErrorTimeoutException>());
    case ReasonCodes::ClientDisabled: return make(std::type_identity<ClientDisabledException>());
    // Codes without a type of their own end here. RefusesIds in the connector asks for exactly
    // this type, so giving a code its own class also changes whether stored ids are forgotten.
    default: return make(std::type_identity<BrainCloudException>());
  }
}

}  // namespace VQ::Backend
