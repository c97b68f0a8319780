// What the exchange sells, and what becomes of it.
#pragma once

#include "ads/common/AdUnit.h"
#include "engine/base/Fields.h"

namespace Tovarel::ZephrinAdNetwork {

ENUM(CreativeFormat, Unknown, TextAd, Banner, RichMediaAd, VideoAd, NativeAd = 51, Html5Ad, DynamicCreativeAd)
// Why the exchange has no ad for us.
ENUM(NbrMode, UnknownError, TechnicalError, InvalidRequest, KnownWebSpider, SuspectedNonHumanTraffic,
     CloudDataCenterOrProxyIP, UnsupportedDevice, BlockedPublisherOrSite, UnmatchedUser, DailyReaderCapMet,
     DailyDomainCapMet)

struct BidExt {
  std::string ClickUrl, RenderUrl;  // told of a click, and that the ad is seen
  std::string ImageUrl;             // of a banner
  ZephrinAdNetwork::CreativeFormat CreativeFormat = ZephrinAdNetwork::CreativeFormat::Unknown;
  void Describe(engine::Fields& f) { FIELDS(f, ClickUrl, RenderUrl, ImageUrl, CreativeFormat) }
};

struct Bid {
  std::string Id, ImpId;
  std::string Adm;        // a film's VAST document
  std::string AdId, CId;  // the ad and the company that pays for it
  BidExt Ext;
  void Describe(engine::Fields& f) { FIELDS(f, Id, ImpId, Adm, AdId, CId, Ext) }
};

struct SeatBid {
  std::vector<ZephrinAdNetwork::Bid> Bid;
  void Describe(engine::Fields& f) { FIELDS(f, Bid) }
};

struct BidResponse {
  std::vector<ZephrinAdNetwork::SeatBid> SeatBid;
  std::optional<int> Nbr;  // an NbrMode, and then there is no bid
  void Describe(engine::Fields& f) { FIELDS(f, SeatBid, Nbr) }
};

// An ad that can be shown.
struct CompleteAdResponse {
  ZephrinAdNetwork::Bid Bid = {};
  AdCommon::AdUnit AdUnit = {};
  std::string CustomCreativeId = {};  // our own name for it
  std::string RequestUrl = {};        // where it was bought
  bool IsCached = false;
};

}  // namespace Tovarel::ZephrinAdNetwork
