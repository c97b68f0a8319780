#include "game/shell/context/Configs.h"

#include <cstdlib>

#include "framework/core/ProjectContext.h"

namespace Verdalis {
namespace {

std::string Setting(std::string_view name) {
  std::string variable = "VERDALIS_";
  for (char c : name) variable += static_cast<char>(c >= 'a' && c <= 'z' ? c - 'a' + 'A' : c);
  if (const char* value = std::getenv(variable.c_str())) return value;
  return VQ::ProjectContextResolver::DeviceStorage()->GetString(name);
}

}  // namespace

ConfigSettings Configs::Current() {
  return {.AmplitudeKey = Setting("amplitude_key"),
          .AmplitudeServer = Setting("amplitude_server"),
          .AppsflyerKey = Setting("appsflyer_key"),
          .HelpshiftDomainName = Setting("helpshift_domain_name"),
          .HelpshiftApiKey = Setting("helpshift_api_key"),
          .HelpshiftAppId = Setting("helpshift_app_id"),
          .AdNetworkPlatform = Setting("ad_network_platform"),
          .AdNetworkServers = {.Europe = Setting("ad_network_europe"),
                               .America = Setting("ad_network_america"),
                               .Asia = Setting("ad_network_asia"),
                               .Content = Setting("ad_network_content"),
                               .ContentQa = Setting("ad_network_content_qa"),
                               .IpEcho = Setting("ad_network_ip_echo"),
                               .IpToCountry = Setting("ad_network_ip_to_country"),
                               .Analytics = Setting("ad_network_analytics"),
                               .AnalyticsKey = Setting("ad_network_analytics_key")},
          .EnableDevInfo = !Setting("dev_info").empty()};
}

}  // namespace Verdalis
