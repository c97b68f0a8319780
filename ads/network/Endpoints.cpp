#include "ads/network/Endpoints.h"

#include "engine/base/Clock.h"
#include "engine/web/Web.h"

namespace Tovarel::ZephrinAdNetwork {
namespace {

struct Countries {
  EndpointRegion Region;
  std::string_view Codes;
};

constexpr std::array CountryCodeToRegion = {
    Countries{EndpointRegion::Europe,
              "ALA ALB AND AUT BLR BEL BIH BGR HRV CZE DNK EST FRO FIN FRA DEU GIB GRC GGY VAT HUN ISL IRL IMN ITA JEY "
              "LVA LIE LTU LUX MLT MDA MCO MNE NLD MKD NOR POL PRT ROU RUS SMR SRB SVK SVN ESP SJM SWE CHE UKR GBR"},
    Countries{EndpointRegion::America,
              "AIA ATG ARG ABW BHS BRB BLZ BMU BOL BES BVT BRA CAN CYM CHL COL CRI CUB CUW DMA DOM ECU SLV FLK GUF GRL "
              "GRD GLP GTM GUY HTI HND JAM MTQ MEX MSR NIC PAN PRY PER PRI BLM KNA LCA MAF SPM VCT SXM SGS SUR TTO TCA "
              "USA URY VEN VGB VIR"},
    Countries{EndpointRegion::Asia,
              "AFG DZA ASM AGO ARM AUS AZE BHR BGD BEN BTN BWA IOT BRN BFA BDI CPV KHM CMR CAF TCD CHN CXR CCK COM COG "
              "COD COK CIV CYP DJI EGY GNQ ERI SWZ ETH FJI PYF ATF GAB GMB GEO GHA GUM GIN GNB HMD HKG IND IDN IRN IRQ "
              "ISR JPN JOR KAZ KEN KIR PRK KOR KWT KGZ LAO LBN LSO LBR LBY MAC MDG MWI MYS MDV MLI MHL MRT MUS MYT FSM "
              "MNG MAR MOZ MMR NAM NRU NPL NCL NZL NER NGA NIU NFK MNP OMN PAK PLW PSE PNG PHL PCN QAT REU RWA SHN WSM "
              "STP SAU SEN SYC SLE SGP SLB SOM ZAF SSD LKA SDN SYR TWN TJK TZA THA TLS TGO TKL TON TUN TUR TKM TUV UGA "
              "ARE UMI UZB VUT VNM WLF ESH YEM ZMB ZWE"}};

}  // namespace

EndpointRegion RegionDetector::UserRegion() {
  if (_detectedRegion == EndpointRegion::Unknown && !_geoResolver.CountryCode().empty())
    _detectedRegion = DetectRegionFromCountryCode(_geoResolver.CountryCode());
  return _detectedRegion;
}

EndpointRegion RegionDetector::DetectRegionFromCountryCode(std::string_view countryCode) const {
  const bool isCode = countryCode.size() == 3 && countryCode.find(' ') == std::string_view::npos;
  for (const Countries& each : CountryCodeToRegion)
    if (isCode && each.Codes.find(countryCode) != std::string_view::npos) {
      _commonSettings.Log(
          "RegionDetector.DetectRegionFromCountryCode: endpoint region = {0} detected from country code = '{1}'",
          each.Region, countryCode);
      return each.Region;
    }
  _commonSettings.LogWarning("RegionDetector.DetectRegionFromCountryCode: unknown country code = '{0}'", countryCode);
  return EndpointRegion::Unknown;
}

const std::string& EndpointManager::SelectDomain() const {
  const AdNetworkServers& servers = _settings.Servers;
  const EndpointRegion region = _regionDetector.UserRegion();
  if (region == EndpointRegion::America && !servers.America.empty()) return servers.America;
  if (region == EndpointRegion::Asia && !servers.Asia.empty()) return servers.Asia;
  return servers.Europe;
}

std::string EndpointManager::CreateRequestUrl() const {
  const std::string id = _exchangeId();
  if (!id.empty()) return SelectDomain() + "/" + id;
  _commonSettings.LogError("Tovarel.EndpointManager.CreateRequestUrl: no config provided for platform '{0}'",
                           _settings.Platform);
  return {};
}

ServiceMonitor::ServiceMonitor(const AdCommon::AdCommonSettings& commonSettings, const AdNetworkSettings& settings,
                               const EndpointManager& endpointManager)
    : _commonSettings(commonSettings), _settings(settings), _endpointManager(endpointManager) {
  IsServiceAvailable(false);
}

bool ServiceMonitor::IsServiceAvailable(bool force) {
  const double interval = _isServiceAvailable ? GoodConditionCheckInterval : BadConditionCheckInterval;
  if (force || _lastCheckTime + interval < engine::Clock::SinceStart()) TriggerNewServiceCheck();
  return _isServiceAvailable;
}

void ServiceMonitor::TriggerNewServiceCheck() {
  if (_settings.Platform.empty() || _endpointManager.SelectDomain().empty()) return;
  _lastCheckTime = engine::Clock::SinceStart();
  const std::string url = _endpointManager.CreateRequestUrl();
  engine::Web::Send({.Verb = engine::HttpVerb::Head, .Url = url, .Timeout = 30},
                    engine::WhileLives(*this, [=, this](const engine::HttpResponse& response) {
                      _isServiceAvailable = response.Status >= 200 && response.Status < 400;
                      _commonSettings.Log(
                          "Tovarel.ServiceMonitor.CheckServiceRoutine: request finished, url = '{0}', success = {1}",
                          url, _isServiceAvailable);
                    }));
}

}  // namespace Tovarel::ZephrinAdNetwork
