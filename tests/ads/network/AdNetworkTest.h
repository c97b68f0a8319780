#pragma once

#include <nlohmann/json.hpp>

#include "ads/network/AdNetworkManager.h"
#include "engine/device/Device.h"
#include "engine/files/Files.h"
#include "engine/objects/Packages.h"
#include "framework/Framework.h"
#include "tests/ads/FakeWindows.h"
#include "tests/support/Driver.h"

namespace Tovarel::ZephrinAdNetwork {

using AdCommon::CloseReason;

constexpr std::string_view RuntimeConfigText =
    R"({"Apps":{"Android":{"Name":"farm","Bundle":"com.example.farm","ExchangeId":"ex1"},"Nameless":{"Name":" "}}})";
constexpr std::string_view MetadataText =
    R"({"Apps":{"a1":{"AppIcon":"i/a.png","AppName":"Farm","AppDescription":"Grow","RedirectUrl":""},"none":null},)"
    R"("Creatives":[{"CompanyId":"c","CreativeId":"7","CustomCreativeId":"x7","AppId":"a1"},)"
    R"({"CompanyId":"c","CreativeId":"8","AppId":"none"}]})";

inline std::string Vast(std::string_view film) {
  return engine::Format(
      "<VAST><Ad><InLine><Creatives><Creative><Linear><MediaFiles>{0}</MediaFiles></Linear></Creative></Creatives>"
      "</InLine></Ad></VAST>",
      film);
}
inline VQ::Json Bid(const std::string& film, const std::string& adId = "7") {
  return {{"id", "b1"},
          {"impid", "video"},
          {"adm", Vast("<MediaFile>" + film + "</MediaFile>")},
          {"adid", adId},
          {"cid", "c"},
          {"ext", {{"clickUrl", "https://click"}, {"renderUrl", "https://render"}, {"creativeFormat", 4}}}};
}
inline std::string Answer(const VQ::Json& bid) {
  const VQ::Json seat = {{"bid", VQ::Json::array({bid})}};
  return VQ::Json{{"seatbid", VQ::Json::array({seat})}}.dump();
}

// The network with a whole world around it, which a test can break in places.
struct AdNetworkTest : testing::Test {
  Driver play;
  VQ::EngineLogger Logger;
  AdCommon::AdCommonSettings CommonSettings{.Logger = Logger};
  AdNetworkSettings Settings{
      .Platform = "Android",
      .Servers = {
          .Europe = "https://eu", .Content = "https://content", .Analytics = "https://stat", .AnalyticsKey = "key"}};
  AdCommon::FakeWindows Windows;
  bool IsOnline = true;
  std::map<std::string, engine::HttpResponse> Server;  // by address; others are missing
  std::vector<std::string> Asked;
  std::map<std::string, float> Timeouts;  // what each address was given in all
  std::string LastBid;                    // what the exchange was asked
  std::vector<VQ::Json> Events;           // of reports
  std::vector<std::pair<CloseReason, AdData>> Answers;
  std::unique_ptr<AdNetworkManager> Network;

  AdNetworkTest() {
    engine::Device::Current().Reachability = [this] {
      return IsOnline ? engine::Reachability::LocalNetwork : engine::Reachability::NotReachable;
    };
    engine::Web::Script([this](const engine::HttpRequest& request) { return Serve(request); });
    const std::string picture = engine::Files::Read(engine::Files::ContentFolder() / "resources/ui/panel.png");
    const auto folder = play.Folder() / "content/resources/ZephrinAdNetwork";
    std::filesystem::create_directories(folder);
    engine::Files::Write(folder / "adNetworkRuntimeConfig.json", RuntimeConfigText);
    engine::Files::SetContentFolder(play.Folder() / "content");
    engine::Packages::Reload();
    Put("https://eu/ex1", Answer(Bid("https://films/f.mp4?x=/1.2")));
    Put("https://content/appMetadata.json", std::string(MetadataText));
    Put("https://content/i/a.png", picture);
    Put("https://films/f.mp4?x=/1.2", "film");
    for (const char* url : {"https://render", "https://click", "https://stat/2/httpapi"}) Put(url, "ok");
  }
  ~AdNetworkTest() override {
    Network.reset();
    engine::Web::Script(nullptr);
    engine::Files::SetContentFolder({});
    VQ::ResetFramework();
  }

  void Put(const std::string& url, std::string body) { Server[url] = {.Status = 200, .Body = std::move(body)}; }
  engine::HttpResponse Serve(const engine::HttpRequest& request) {
    if (request.Url.starts_with("https://stat")) {
      Events.push_back(VQ::Json::parse(request.Body)["events"][0]);
    } else {
      Asked.push_back(request.Url);
      Timeouts[request.Url] = request.Timeout;
      if (request.Verb == engine::HttpVerb::Post) LastBid = request.Body;
    }
    const auto found = Server.find(request.Url);
    return found == Server.end() ? engine::HttpResponse{.Status = 404, .Error = "Not found"} : found->second;
  }

  void Start() {
    Network.reset();
    Network = std::make_unique<AdNetworkManager>(CommonSettings, Settings, Windows);
  }
  void Show(bool isRewarded = true) {
    const auto take = [this](CloseReason reason, const AdData& data) { Answers.emplace_back(reason, data); };
    if (isRewarded)
      Network->ShowRewardedAd("drone", take);
    else
      Network->ShowInterstitialAd("pause", take);
  }
  long CountAsked(const std::string& url) const { return std::ranges::count(Asked, url); }
  // The properties of those reports, without what differs from run to run.
  std::vector<std::string> EventsOf(const std::string& type) const {
    std::vector<std::string> found;
    for (const VQ::Json& each : Events) {
      if (each["event_type"] != type) continue;
      VQ::Json properties = each["event_properties"];
      for (auto it = properties.begin(); it != properties.end();)
        it = it.key().ends_with("_time") ? properties.erase(it) : std::next(it);
      found.push_back(properties.dump());
    }
    return found;
  }
};

}  // namespace Tovarel::ZephrinAdNetwork
