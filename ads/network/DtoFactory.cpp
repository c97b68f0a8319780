#include "ads/network/DtoFactory.h"

#include <nlohmann/json.hpp>
#include <pugixml.hpp>

#include "ads/common/AdVideoPlayer.h"
#include "engine/drawing/Screen.h"
#include "framework/core/Guid.h"

namespace Tovarel::ZephrinAdNetwork {
namespace {

using VQ::Json;

// The numbers are those of OpenRTB.
constexpr std::string_view Request =
    R"({"id":"","imp":[],"app":{"id":""},)"
    R"("device":{"ua":"","geo":{"country":""},"lmt":0,"ip":"","devicetype":0,"model":"","os":"","ifa":""},)"
    R"("user":{"id":""},"test":0,"at":1,"tmax":2000,"cur":["USD"],"source":{}})";
constexpr std::string_view Banner =
    R"({"id":"banner","banner":{"format":[{"w":1080,"h":1920}],"mimes":["jpg","jpeg","png"],"api":[3,5,6]},)"
    R"("instl":1,"secure":1})";
constexpr std::string_view Video =
    R"({"id":"video","video":{"mimes":[],"protocols":[2,3,5,6],"w":1080,"h":1920,"placement":5,)"
    R"("linearity":1,"skip":0,"boxingallowed":1,"playbackmethod":[1],"pos":7,"api":[2],"ext":{"rewarded":0}},)"
    R"("instl":1,"secure":1})";

// Films are played from files too, so that another address could lead into the device.
bool IsWebAddress(std::string_view text) {
  return (text.starts_with("https://") || text.starts_with("http://")) &&
         std::ranges::none_of(text, [](char c) { return static_cast<unsigned char>(c) <= ' '; });
}

}  // namespace

std::string DtoFactory::CreateAdRequest(const AdRequest& request) const {
  Json dto = Json::parse(Request), banner = Json::parse(Banner), video = Json::parse(Video);
  dto["id"] = VQ::NewGuid();
  video["video"]["mimes"] = AdCommon::AdVideoPlayer::MimeTypes;
  video["video"]["skip"] = request.IsRewardedAd ? 0 : 1;
  video["video"]["ext"]["rewarded"] = request.IsRewardedAd ? 1 : 0;
  if (const engine::Vector2 screen = engine::Screen::Size(); screen.X > screen.Y)
    for (Json* each : {&banner["banner"]["format"][0], &video["video"]}) std::swap((*each)["w"], (*each)["h"]);
  if (!request.IsRewardedAd) dto["imp"].push_back(std::move(banner));
  dto["imp"].push_back(std::move(video));
  dto["app"]["id"] = request.PlacementName;
  if (const AdAppConfig* config = _configs.CurrentConfig()) dto["app"]["bundle"] = config->Bundle;

  Json& device = dto["device"];
  device["ua"] = DeviceDetector::UserAgent();
  device["geo"]["country"] = _geo.CountryCode();
  device["lmt"] = _users.IsAdvertisingTrackingLimited() ? 1 : 0;
  device["devicetype"] = DeviceDetector::DeviceType;
  device["model"] = DeviceDetector::Model();
  device["os"] = DeviceDetector::OperationSystem();
  device["ifa"] = dto["user"]["id"] = _users.AdvertisingId();
  if (_ip.IP().empty())
    device.erase("ip");
  else
    device["ip"] = _ip.IP();
  dto["test"] = _settings.IsTestModeCallback() ? 1 : 0;
  return dto.dump(2, ' ', false, Json::error_handler_t::replace);
}

std::string FindVideo(const AdCommon::AdCommonSettings& settings, const std::string& vast) {
  pugi::xml_document document;
  const auto result = document.load_buffer(vast.data(), vast.size(), pugi::parse_default, pugi::encoding_utf8);
  if (!result) {
    settings.LogError("Tovarel.VastParser.TryParse: unexpected error on VAST content = {0}, exception = {1}", vast,
                      result.description());
    return {};
  }
  pugi::xml_node node = document;
  for (const auto& [name, path] : {std::pair{"Creative", "VAST/Ad/InLine/Creatives/Creative"},
                                   std::pair{"MediaFile", "Linear/MediaFiles/MediaFile"}}) {
    const auto found = node.select_nodes(path);
    if (found.size() != 1) {
      settings.LogError("Tovarel.VastParser.TryParse: invalid {0} nodes count = {1} (only 1 is supported)", name,
                        found.size());
      return {};
    }
    node = found[0].node();
  }
  const std::string url = node.text().get();
  if (IsWebAddress(url)) return url;
  settings.LogError("Tovarel.VastParser.TryParse: invalid URL in MediaFile inner text = {0}", url);
  return {};
}

}  // namespace Tovarel::ZephrinAdNetwork
