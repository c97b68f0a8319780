#pragma once

#include "engine/frames/Promise.h"
#include "framework/backend/BackendData.h"
#include "framework/backend/BackendExceptions.h"
#include "framework/backend/IBackend.h"

namespace VQ::Backend {

// Each failure that the backend tells.
struct BrainCloudRequestError {
  int Status = 0, Code = 0;
  std::string Error;
};

// Calls the backend and reads its answer into a record:
//   _api.Read<PlayerFriends>("BrainCloudFriend", "ListFriends", {{"platform", "All"}}).Then(…)
// A failure rejects with the exception of its reason code, an answer that can't be read with BrainCloudParseException.
class ApiCallRunner {
 public:
  template <class T>
  using Reader = std::function<T(const std::string& json)>;

  explicit ApiCallRunner(IBackend& backend) : _backend(backend) {}

  IBackend& Backend() const { return _backend; }

  // The whole answer.
  template <class T>
  engine::Promise<T> Call(const std::string& service, const std::string& operation, const Json& arguments,
                          bool reportParseException = true, Reader<T> read = &ReadJson<T>) const {
    engine::Promise<T> promise;
    _backend.Call(
        service, operation, arguments,
        [=, read = std::move(read)](const std::string& json) {
          if (!promise.IsPending()) return ReportLate(service, operation, "resolve", promise.State());
          try {
            promise.Resolve(read(WithValidText(json)));
          } catch (...) {
            promise.Reject(ParseFailure(service, operation, json, reportParseException));
          }
        },
        [=](int status, int code, const std::string& error) {
          if (!promise.Reject(ExceptionFactory::Create(service, operation, status, code, error)))
            ReportLate(service, operation, "reject", promise.State());
          ReportFailure(status, code, error);
        });
    return promise;
  }
  // Its data; an answer without any fails.
  template <class T>
  engine::Promise<T> Read(const std::string& service, const std::string& operation, const Json& arguments) const {
    return Call<DataResponse<T>>(service, operation, arguments).Then([](const DataResponse<T>& answer) {
      return answer.data.value();
    });
  }
  // Only whether it worked.
  engine::Promise<> Do(const std::string& service, const std::string& operation, const Json& arguments) const {
    return Call<Json>(service, operation, arguments).Then([](const Json&) {});
  }

 private:
  template <class T>
  static T ReadJson(const std::string& json) {
    return JsonTextSerializer().ToObject<T>(json, true);
  }
  static std::string WithValidText(const std::string& json);
  static engine::ExceptionPtr ParseFailure(const std::string& service, const std::string& operation,
                                           const std::string& json, bool isReported);  // in a catch block
  static void ReportLate(const std::string& service, const std::string& operation, std::string_view action,
                         engine::PromiseState state);
  static void ReportFailure(int status, int code, const std::string& error);

  IBackend& _backend;
};

// Texts in the backend's own form, in which "$type" is a name like any other.
class SdkJsonSerializer final : public JsonTextSerializer {
  void Read(std::string_view json, bool, void* object, const engine::ValueType& type) const override {
    JsonTextSerializer::Read(json, false, object, type);
  }
  std::string Write(const void* object, const engine::ValueType& type, bool) const override {
    return JsonTextSerializer::Write(object, type, false);
  }
};

// Runs the backend's scripts. A script that answers plain text has worked when the backend says so.
class ScriptRunner {
 public:
  explicit ScriptRunner(IBackend& backend) : _api(backend) {}

  template <class TRequest>
  engine::Promise<> RunScript(const std::string& name, const TRequest& data) const {
    return Run<ScriptResponse>(name, SdkJsonSerializer().ToJson(data), &CheckScript).Then([](const ScriptResponse&) {});
  }
  template <class T, class TRequest>
  engine::Promise<T> RunDataScript(const std::string& name, const TRequest& data) const {
    return Run<T>(name, SdkJsonSerializer().ToJson(data), [](const T&, int status) { CheckStatus(status); });
  }

 private:
  template <class T>
  engine::Promise<T> Run(const std::string& name, const std::string& data,
                         std::function<void(const T& response, int status)> check) const {
    engine::Promise<T> result;
    _api.Call<DataResponse<ScriptResult<T>>>(Service, Operation, {{"scriptName", name}, {"scriptData", data}}, false)
        .Then([check = std::move(check)](const DataResponse<ScriptResult<T>>& answer) {
          if (!answer.data || !answer.data->success) Fail(answer.status, -1, "Failed response");
          check(answer.data->response, answer.status);
          return answer.data->response;
        })
        .WhenSettled([result](const engine::Promise<T>& settled) {
          if (settled.State() == engine::PromiseState::Resolved)
            result.Resolve(settled.Result());
          else if (auto failure = FailureOf(settled.Error()))
            result.Reject(failure);
          else
            result.Resolve();
        });
    return result;
  }

  static constexpr const char *Service = "BrainCloudScript", *Operation = "RunScript";
  static void CheckStatus(int status);
  static void CheckScript(const ScriptResponse& response, int status);
  [[noreturn]] static void Fail(int status, int code, const std::string& error);
  static engine::ExceptionPtr FailureOf(const engine::ExceptionPtr& exception);  // null for a plain text of success

  ApiCallRunner _api;
};

// Who else may read or write an entity, as the backend wants to be told.
ENUM(AclAccess, None, ReadOnly, ReadWrite)
namespace CustomAcl {

constexpr const char* Create(AclAccess others) {
  constexpr std::array Texts = {R"({"other":0})", R"({"other":1})", R"({"other":2})"};
  return Texts.at(static_cast<size_t>(others));
}
inline constexpr const char *Private = Create(AclAccess::None), *Default = Private,
                            *PublicReadOnly = Create(AclAccess::ReadOnly),
                            *PublicReadWrite = Create(AclAccess::ReadWrite);

}  // namespace CustomAcl

}  // namespace VQ::Backend
