#pragma once

#include "game/state/BaseStateController.h"

namespace engine {
struct HttpResponse;
}

namespace Verdalis {

// The player's country, as a web service tells it. It is asked only for those who need the answer.
class GeoInformationController final : public BaseStateController {
 public:
  static constexpr std::string_view ServiceUrl = "https://ipapi.co/json/";

  using BaseStateController::BaseStateController;

  const std::string& GetUserCountry() const { return _userCountry; }  // two letters; empty until it is known
  bool IsUserFromTier3Country() const;

  void RequestCountry();  // known a moment later, and from then on

  void Describe(engine::Fields& f) override;

 private:
  void OnAnswer(const engine::HttpResponse& response);

  std::string _userCountry;
};

}  // namespace Verdalis
