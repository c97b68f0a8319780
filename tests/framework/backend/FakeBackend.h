#pragma once

#include <deque>

#include "framework/backend/BackendExceptions.h"
#include "framework/backend/IBackend.h"

namespace VQ::Backend {

// Records what is asked, and answers as the test has laid down for each operation; what it has no answer for waits.
struct FakeBackend : IBackend {
  struct Request {
    std::string Operation;
    Json Arguments;
    Success OnSuccess;
    Failure OnFailure;
  };
  struct Answer {
    std::string Json;  // empty: it fails
    int Status = 0, Code = 0;
  };

  std::deque<Request> Requests;
  std::map<std::string, std::deque<Answer>> Answers;
  bool IsIn = false, HasRtt = false;
  std::string ProfileId, AnonymousId, AuthenticationType;

  Request& Last() { return Requests.back(); }
  int CountOf(const std::string& operation) const {
    return static_cast<int>(std::ranges::count(Requests, operation, &Request::Operation));
  }
  void WillAnswer(const std::string& operation, Json data) {
    Answers[operation].push_back({Json{{"status", 200}, {"data", std::move(data)}}.dump()});
  }
  void WillFail(const std::string& operation, int status, int code, int times = 1) {
    for (int i = 0; i < times; ++i) Answers[operation].push_back({{}, status, code});
  }

  void Init(const std::string&, const ConnectorSettings&) override {}
  void Call(const std::string&, const std::string& operation, const Json& arguments, Success onSuccess,
            Failure onFailure) override {
    Requests.push_back({operation, arguments, onSuccess, onFailure});
    auto& answers = Answers[operation];
    if (answers.empty()) return;
    const Answer answer = answers.front();
    answers.pop_front();
    if (answer.Json.empty()) return onFailure(answer.Status, answer.Code, "refused");
    if (operation.starts_with("Authenticate")) {
      IsIn = true;
      ProfileId = "profile";
      if (operation == "AuthenticateAnonymous")
        AnonymousId = "anonymous-1", AuthenticationType = AnonymousAuthentication;
    }
    if (operation == "EnableRTT") HasRtt = true;
    onSuccess(answer.Json);
  }
  bool IsAuthenticated() const override { return IsIn; }
  bool IsRttEnabled() const override { return HasRtt; }
  std::string StoredProfileId() const override { return ProfileId; }
  std::string StoredAnonymousId() const override { return AnonymousId; }
  std::string StoredAuthenticationType() const override { return AuthenticationType; }
  void ForgetProfile() override { ProfileId.clear(), AuthenticationType.clear(); }
  void ForgetAnonymousId() override { AnonymousId.clear(); }
};

}  // namespace VQ::Backend
