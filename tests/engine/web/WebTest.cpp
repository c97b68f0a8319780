#include <latch>

#include "engine/files/Files.h"
#include "engine/frames/Application.h"
#include "engine/frames/Frames.h"
#include "engine/web/Web.h"
#include "tests/support/HttpServer.h"
#include "tests/support/TemporaryFolder.h"

using namespace engine;

namespace {

class WebTest : public testing::Test {
 protected:
  WebTest() { StartWeb(); }
  ~WebTest() override {
    Web::Script(nullptr);
    StopWeb();
  }

  static HttpResponse Result(HttpRequest request) {
    HttpResponse result;
    bool isTold = false;
    Web::Send(std::move(request), [&](const HttpResponse& response) {
      result = response;
      isTold = true;
    });
    EXPECT_TRUE(StepUntil([&] { return isTold; }));
    return result;
  }

  TemporaryFolder _folder;
};

ServedAnswer Echo(const ServedRequest& request) {
  ServedAnswer answer{.Body = request.Method + " " + request.Path + " " + request.Body};
  answer.Headers.Set("ETag", "\"7\"");
  answer.Headers.Set("Seen", request.Headers.Get("x-mark"));
  answer.Headers.Set("Seen-Type", request.Headers.Get("Content-Type"));
  return answer;
}

}  // namespace

TEST_F(WebTest, EveryVerbCarriesHeadersAndBodyBothWays) {
  HttpServer server(Echo);
  std::string body("bytes\0and more", 14);
  struct {
    HttpVerb Verb;
    std::string Body, Answer;
  } cases[] = {{HttpVerb::Get, "", "GET /a?b=c "},
               {HttpVerb::Post, body, "POST /a?b=c " + body},
               {HttpVerb::Post, "", "POST /a?b=c "},
               {HttpVerb::Put, body, "PUT /a?b=c " + body},
               {HttpVerb::Head, "", ""}};
  for (auto& each : cases) {
    HttpRequest request{.Verb = each.Verb, .Url = server.Url("/a?b=c"), .Body = each.Body};
    request.Headers.Set("X-Mark", "here");
    request.Headers.Set("content-type", "application/json");
    request.Headers.Set("Content-Length", "9999");
    HttpResponse response = Result(request);
    EXPECT_EQ(response.Status, 200) << response.Error;
    EXPECT_EQ(response.Body, each.Answer);
    EXPECT_EQ(response.ByteCount, each.Answer.size());
    EXPECT_EQ(response.Headers.Get("etag"), "\"7\"");
    EXPECT_EQ(response.Headers.Get("SEEN"), "here");
    EXPECT_EQ(response.Headers.Get("Seen-Type"), "application/json");
  }
}

TEST_F(WebTest, AStatusIsNoConnectionError) {
  HttpServer server([](const ServedRequest&) { return ServedAnswer{.Status = 404, .Body = "gone"}; });
  HttpResponse missing = Result({.Url = server.Url("/")});
  EXPECT_EQ(missing.Status, 404);
  EXPECT_FALSE(missing.ConnectionFailed);
  EXPECT_EQ(missing.Error, "HTTP/1.1 404 Text");
  EXPECT_EQ(missing.Body, "gone");

  for (const char* url : {"http://127.0.0.1:1/", "", "file:///etc/hostname", "ftp://127.0.0.1/"}) {
    HttpResponse failed = Result({.Url = url});
    EXPECT_TRUE(failed.ConnectionFailed) << url;
    EXPECT_EQ(failed.Status, 0);
    EXPECT_NE(failed.Error, "");
    EXPECT_EQ(failed.Body, "");
  }
}

TEST_F(WebTest, RedirectsAreFollowedButNotOutOfTheWebNorForEver) {
  HttpServer server([](const ServedRequest& request) {
    if (request.Path == "/new") return Echo(request);
    ServedAnswer answer{.Status = 302, .Body = "moved"};
    answer.Headers.Set("Old", "yes");
    answer.Headers.Set("Location", request.Path == "/old"   ? "/new"
                                   : request.Path == "/out" ? "file:///etc/hostname"
                                                            : request.Path);
    return answer;
  });
  HttpResponse moved = Result({.Url = server.Url("/old")});
  EXPECT_EQ(moved.Body, "GET /new ");
  EXPECT_FALSE(moved.Headers.Has("Old"));
  for (const char* path : {"/out", "/round"}) EXPECT_TRUE(Result({.Url = server.Url(path)}).ConnectionFailed) << path;
}

TEST_F(WebTest, TheResultIsToldOnceAndNeverInTheFrameOfTheRequest) {
  Web::Script([](const HttpRequest& request) { return HttpResponse{.Status = 200, .Body = request.Url}; });
  int told = 0;
  std::shared_ptr<HttpTransfer> second;
  auto first = Web::Send({.Url = "a"}, [&](const HttpResponse& response) {
    ++told;
    EXPECT_EQ(response.Body, "a");
    second = Web::Send({.Url = "b"}, [&](const HttpResponse&) { ++told; });
  });
  EXPECT_EQ(told, 0);
  Frames::Step(1);
  EXPECT_EQ(told, 1);
  EXPECT_TRUE(first->IsDone());
  EXPECT_FALSE(second->IsDone());
  Frames::Step(1);
  Frames::Step(1);
  EXPECT_EQ(told, 2);
}

TEST_F(WebTest, ABodyGoesToAFileThatAnAbortRemoves) {
  std::string body(1'000'000, 'x');
  std::atomic<size_t> withheld = 0;
  HttpServer server([&](const ServedRequest&) { return ServedAnswer{.Body = body, .Withheld = withheld}; });
  auto file = _folder / "download";
  HttpResponse whole = Result({.Url = server.Url("/"), .File = file});
  EXPECT_EQ(whole.ByteCount, body.size());
  EXPECT_EQ(whole.Body, "");
  EXPECT_EQ(Files::Read(file), body);

  withheld = 500'000;
  HttpResponse result;
  auto transfer = Web::Send({.Url = server.Url("/"), .File = file}, [&](const auto& response) { result = response; });
  EXPECT_TRUE(StepUntil([&] { return transfer->Response().ByteCount == 500'000; }));
  EXPECT_FLOAT_EQ(transfer->Progress(), 0.5f);
  EXPECT_TRUE(std::filesystem::exists(file));
  transfer->Abort();
  EXPECT_FALSE(std::filesystem::exists(file));
  EXPECT_TRUE(StepUntil([&] { return transfer->IsDone(); }));
  EXPECT_TRUE(result.ConnectionFailed);

  EXPECT_TRUE(Result({.Url = server.Url("/"), .File = _folder / "missing/download"}).ConnectionFailed);
  withheld = 0;
  body = "short enough to wait in a buffer";
  std::filesystem::create_symlink("/dev/full", _folder / "full");  // a failed download removes the link alone
  EXPECT_TRUE(Result({.Url = server.Url("/"), .File = _folder / "full"}).ConnectionFailed);
}

TEST_F(WebTest, NobodyFillsTheMemoryWithWhatWasNotAskedFor) {
  HttpServer server([](const ServedRequest& request) {
    ServedAnswer answer{.Body = "1234"};
    answer.Headers.Set("Long", std::string(request.Path == "/long" ? 70'000 : 60'000, 'x'));
    return answer;
  });
  EXPECT_EQ(Result({.Url = server.Url("/"), .MostBytes = 4}).Status, 200);
  EXPECT_EQ(Result({.Url = server.Url("/"), .MostBytes = 3}).Error, "The answer is too long");
  EXPECT_EQ(Result({.Url = server.Url("/long")}).Error, "The answer is too long");
}

TEST_F(WebTest, AFractionOfASecondIsATimeoutOfOne) {
  HttpServer server([](const ServedRequest&) { return ServedAnswer{.Body = "never whole", .Withheld = 5}; });
  for (HttpRequest request : {HttpRequest{.Url = server.Url("/"), .Timeout = 0.2f},
                              HttpRequest{.Url = server.Url("/"), .IdleTimeout = 0.2f}}) {
    // The machine's time: frames move the engine's clock on by themselves when an earlier test has stopped it.
    auto start = std::chrono::steady_clock::now();
    HttpResponse response = Result(request);  // ends by itself, or fails here
    EXPECT_TRUE(response.ConnectionFailed);
    EXPECT_EQ(response.Body, "");
    EXPECT_GT(std::chrono::steady_clock::now() - start, std::chrono::milliseconds(800));
  }
}

TEST_F(WebTest, OnlyTheServerWithTheExpectedKeyIsAccepted) {
  HttpServer server(Echo, true), other(Echo, true);
  struct {
    std::string Key;
    bool IsAccepted;
  } cases[] = {{server.PublicKey(), true}, {other.PublicKey(), false}, {"", false}, {"no key", false}, {"3082", false}};
  for (auto& each : cases) {
    HttpResponse response = Result({.Url = server.Url("/"), .PublicKey = each.Key});
    EXPECT_EQ(response.Status == 200, each.IsAccepted) << each.Key << " " << response.Error;
    EXPECT_EQ(response.ConnectionFailed, !each.IsAccepted);
  }
}

TEST_F(WebTest, WhatMustArriveIsSentWithoutAnotherFrame) {
  std::latch first(1), second(1);
  HttpServer server([&](const ServedRequest& request) {
    (request.Path == "/paused" ? first : second).count_down();
    return ServedAnswer{};
  });
  Web::Send({.Url = server.Url("/paused")});
  for (int i = 0; i < 1000 && !first.try_wait(); ++i) {
    Application::WhilePaused().Fire();
    std::this_thread::sleep_for(std::chrono::milliseconds(10));
  }
  EXPECT_TRUE(first.try_wait());
  Web::Send({.Url = server.Url("/ended"), .MustArrive = true});
  StopWeb();
  EXPECT_TRUE(second.try_wait());
  StartWeb();
}

TEST(HttpHeaders, AValueCannotStartAnotherLine) {
  HttpHeaders headers;
  EXPECT_FALSE(headers.Set("A", "1\r\nB: 2"));
  EXPECT_FALSE(headers.Set("A: 1\r\nB", "2"));
  EXPECT_FALSE(headers.Set("", "2"));
  EXPECT_TRUE(headers.Set("A", "1"));
  EXPECT_TRUE(headers.Set("a", "2"));
  EXPECT_THAT(headers.Lines(), testing::ElementsAre(testing::Pair("A", "2")));
}
