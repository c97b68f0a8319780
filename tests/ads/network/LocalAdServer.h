#pragma once

#include <mutex>

#include "ads/Ads.h"
#include "tests/ads/network/AdNetworkTest.h"
#include "tests/support/HttpServer.h"

namespace Tovarel::ZephrinAdNetwork {

// A real server that sells and reports, with a real film.
struct LocalAdServer {
  const std::filesystem::path Shipped = std::filesystem::absolute(engine::Files::ContentFolder());
  std::mutex Mutex;
  std::map<std::string, int> Asked;
  std::string Address, LastBid, Reports;
  HttpServer Server{[this](const ServedRequest& request) { return Serve(request); }};

  LocalAdServer() {
    const std::lock_guard lock(Mutex);
    Address = Server.Url("");
  }
  ~LocalAdServer() { engine::Files::SetContentFolder({}); }

  // The shipped content, with an entry for the network.
  void PutContent(const std::filesystem::path& content) const {
    namespace fs = std::filesystem;
    for (const auto& each : fs::recursive_directory_iterator(Shipped)) {
      const fs::path target = content / each.path().lexically_relative(Shipped);
      fs::create_directories(each.is_directory() ? target : target.parent_path());
      if (!each.is_directory()) fs::create_symlink(each.path(), target);
    }
    fs::create_directories(content / "resources/ZephrinAdNetwork");
    engine::Files::Write(content / "resources/ZephrinAdNetwork/adNetworkRuntimeConfig.json", RuntimeConfigText);
    engine::Files::SetContentFolder(content);
    engine::Packages::Reload();
  }

  ServedAnswer Serve(const ServedRequest& request) {
    const std::lock_guard lock(Mutex);
    ++Asked[request.Method + " " + request.Path];
    if (request.Path == "/2/httpapi") Reports += request.Body;
    if (request.Path == "/ex1") {
      if (request.Method == "POST") LastBid = request.Body;
      VQ::Json bid = Bid(Address + "/film.ogv");
      bid["ext"]["renderUrl"] = Address + "/render";
      return {.Body = Answer(bid)};
    }
    if (request.Path == "/appMetadata.json") return {.Body = std::string(MetadataText)};
    if (request.Path == "/i/a.png") return {.Body = engine::Files::Read(Shipped / "resources/ui/panel.png")};
    if (request.Path == "/film.ogv") return {.Body = engine::Files::Read(Shipped / "resources/AdSystem/film.ogv")};
    return {.Body = "ok"};
  }
  int Count(const std::string& what) {
    const std::lock_guard lock(Mutex);
    return Asked[what];
  }
  int CountReports(const std::string& event) {
    const std::lock_guard lock(Mutex);
    int count = 0;
    for (size_t at = Reports.find(event); at != Reports.npos; at = Reports.find(event, at + 1)) ++count;
    return count;
  }
};

struct LocalAdServerTest : testing::Test, LocalAdServer {
  Driver play;

  LocalAdServerTest() {
    PutContent(play.Folder() / "content");
    RegisterAds();
    engine::Device::Current().Reachability = [] { return engine::Reachability::LocalNetwork; };
  }
  ~LocalAdServerTest() override {
    engine::Scenes::DestroyAll();
    VQ::ResetFramework();
  }

  // To the end of the ad that is open.
  void Watch() {
    ASSERT_TRUE(play.RunUntil([&] { return play.Find("CloseAdButton").IsActive(); }, 60));
    play.Tap("CloseAdButton");
  }
};

}  // namespace Tovarel::ZephrinAdNetwork
