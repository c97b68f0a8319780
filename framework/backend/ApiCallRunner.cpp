#include "framework/backend/ApiCallRunner.h"

#include "framework/events/EventManager.h"
#include "framework/log/Log.h"
#include "framework/xml/EncodingUtils.h"

namespace VQ::Backend {

std::string ApiCallRunner::WithValidText(const std::string& json) { return EncodingUtils::StringFromBytes(json); }

engine::ExceptionPtr ApiCallRunner::ParseFailure(const std::string& service, const std::string& operation,
                                                 const std::string& json, bool isReported) {
  auto failure = std::make_shared<BrainCloudParseException>(service, operation, json, engine::Capture());
  return isReported ? Log::TraceException(failure, true) : failure;
}

void ApiCallRunner::ReportLate(const std::string& service, const std::string& operation, std::string_view action,
                               engine::PromiseState state) {
  Log::TraceErrorFormat(LogTag::BrainCloud, "{0}.{1}: trying to {2} non-pending promise (state: {3})", service,
                        operation, action, state);
}

void ApiCallRunner::ReportFailure(int status, int code, const std::string& error) {
  EventManager::Fire(BrainCloudRequestError{status, code, error});
}

void ScriptRunner::Fail(int status, int code, const std::string& error) {
  throw BrainCloudException(Service, Operation, status, code, error);
}

void ScriptRunner::CheckStatus(int status) {
  if (status != 0 && (status < 200 || status > 299)) Fail(status, -1, "Failed response");
}

void ScriptRunner::CheckScript(const ScriptResponse& response, int) {
  if (response.status != 0 && (response.status < 200 || response.status > 299))
    Fail(response.status, response.reason_code, response.status_message);
}

engine::ExceptionPtr ScriptRunner::FailureOf(const engine::ExceptionPtr& exception) {
  const auto* unread = dynamic_cast<const BrainCloudParseException*>(exception.get());
  DataResponse<ScriptResult<std::string>> answer;
  if (!unread || !JsonSerializerExtensions::TryParse(JsonTextSerializer(), unread->Json, answer)) return exception;
  if (answer.data && answer.data->success) return nullptr;
  return std::make_shared<BrainCloudException>(Service, Operation, -1, -1,
                                               answer.data ? answer.data->response : std::string());
}

}  // namespace VQ::Backend
