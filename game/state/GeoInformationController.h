#pragma once

#include "game/state/BaseStateController.h"

namespace engine {
struct HttpResponse;
}

namespace Verdalis {

// The player's country, which a web service tells once at every start.
class GeoInformationController final : public BaseStateController {
 public:
  static constexpr std::string_view ServiceUrl = "https://ipapi.co/json/";

  using BaseStateController::BaseStateController;

  const std::string& GetUserCountry() const { return _userCountry; }  // two letters; empty until it is known
  bool IsUserFromTier3Country() const;

  void Describe(engine::Fields& f) override;
  void PostProcess() override;

 private:
  void OnAnswer(const engine::HttpResponse& response);

  std::string _userCountry;
};

}  // namespace Verdalis
