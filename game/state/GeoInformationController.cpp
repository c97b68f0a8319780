#include "game/state/GeoInformationController.h"

#include <nlohmann/json.hpp>

#include "engine/web/Web.h"
#include "framework/core/Json.h"
#include "framework/xml/XmlElementExtensions.h"
#include "game/configs/AnalyticsConfig.h"
#include "game/shell/context/InternetConnection.h"

namespace Verdalis {

bool GeoInformationController::IsUserFromTier3Country() const {
  return std::ranges::count(GeoInfo::Tier3Countries, _userCountry) > 0;
}

void GeoInformationController::Describe(engine::Fields& f) { f("user_country", _userCountry); }

void GeoInformationController::RequestCountry() {
  if (!InternetConnection::Available()) return;
  engine::Web::Send({.Url = std::string(ServiceUrl)},
                    WhileLives(*this, [this](const engine::HttpResponse& response) { OnAnswer(response); }));
}

void GeoInformationController::OnAnswer(const engine::HttpResponse& response) {
  // What tells nothing of the country leaves the one that is known.
  if (response.Status != 200) return;
  VQ::Json answer = VQ::JsonTextSerializer().ToJObject(response.Body);
  auto country = VQ::JsonExtensions::GetStr(answer, "country_code");
  if (country && country->size() == 2) _userCountry = *country;
}

}  // namespace Verdalis
