#pragma once

#include <fstream>

#include "framework/content/CdnSettings.h"
#include "tests/framework/FrameworkTest.h"
#include "tests/support/HttpServer.h"
#include "tests/support/Zip.h"

namespace VQ {

ENUM(TestMode, Dev, Prod)

// The game's files and its server in a test: what lies below "content" comes with the game, `Served` is on the server.
struct ContentTest : FrameworkTest {
  struct File {
    std::string Body, Tag;
    int Status = 200;
    size_t Withheld = 0;
    std::function<void()> HalfWay = {};
  };

  ContentTest() { engine::Files::SetContentFolder(Folder / "content"); }
  ~ContentTest() override { engine::Files::SetContentFolder({}); }

  void Write(std::string_view name, std::string_view text) const { Folder.Write("content/" + std::string(name), text); }
  // Base addresses that the requests try one after the other.
  CdnRequest& Connect(std::vector<std::string> bases) {
    Settings = std::make_unique<CdnSettings<TestMode>>(
        CdnSettings<TestMode>::BaseCdnMap{{TestMode::Prod, std::move(bases)}}, TestMode::Prod, false);
    Utility = std::make_unique<CdnUtility<TestMode>>(*Settings);
    Request = std::make_unique<CdnRequest>(*Utility, Requests);
    return *Request;
  }
  size_t Count(std::string_view path) const {
    return static_cast<size_t>(
        std::count_if(Asked.begin(), Asked.end(), [&](const ServedRequest& each) { return each.Path == path; }));
  }

  std::map<std::string, File> Served;  // by path; others are not found
  std::vector<ServedRequest> Asked;
  HttpServer Server{[this](const ServedRequest& request) {
    Asked.push_back(request);
    auto found = Served.find(request.Path);
    if (found == Served.end()) return ServedAnswer{.Status = 404};
    const File& file = found->second;
    ServedAnswer answer{.Status = file.Status, .Body = file.Body, .Withheld = file.Withheld, .HalfWay = file.HalfWay};
    if (!file.Tag.empty()) answer.Headers.Set("ETag", file.Tag);
    if (!file.Tag.empty() && request.Headers.Get("If-None-Match") == file.Tag) {
      answer.Status = 304;
      answer.Body.clear();
    }
    return answer;
  }};
  WebRequestManager Requests;
  std::unique_ptr<CdnSettings<TestMode>> Settings;
  std::unique_ptr<CdnUtility<TestMode>> Utility;
  std::unique_ptr<CdnRequest> Request;
};

}  // namespace VQ
