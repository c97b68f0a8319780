/*
 * Connects the player to the support desk: installs it, keeps its language equal to the game's and
 * opens its pages with facts about the player and the device. Without a domain name or a desk the
 * pointer stays null, and the public calls that would use it do nothing. PostProcess needs the
 * other controllers of the game to be there, and Reset ends what it subscribed to.
 */
#include "game/services/HelpshiftController.h"

#include "engine/device/Device.h"
#include "engine/web/Web.h"
#include "framework/core/ProjectContext.h"
#include "framework/events/EventManager.h"
#include "game/state/AbTestController.h"
#include "game/state/FarmController.h"
#include "game/state/GameState.h"
#include "game/state/GeoInformationController.h"
#include "game/state/LocaleController.h"
#include "game/state/PurchasesController.h"
#include "game/values/LocaleUtils.h"

namespace Verdalis {

void SupportPage::Open(std::string_view page, const IssueFields& fields) const {
  std::string address = engine::Format("https://{0}/{1}?language={2}", _domainName, page, _language);
  // Keys and values are escaped, so that an & inside a value does not begin a new parameter. The
  // page and the language go in as they are.
  for (const IssueField& each : fields)
    address += "&" + engine::Web::Escape(each.Key) + "=" + engine::Web::Escape(each.Value);
  engine::Device::Current().Open(address);
}

HelpshiftController::HelpshiftController(GameState& owner, std::unique_ptr<ISupportDesk> desk,
                                         const ISupportDesk::Account& account)
    : BaseStateController(owner), _gameState(owner), _desk(account.DomainName.empty() ? nullptr : std::move(desk)) {
  if (_desk) _desk->Install(account);
}

void HelpshiftController::PostProcess() {
  if (!_desk) return;
  // The event tells of changes alone, so the language in force now is passed on by hand first.
  OnLanguageChanged({_gameState.Get<LocaleController>().CurrentLocale()});
  VQ::Hear<Events::Settings_LanguageChanged>(this, &HelpshiftController::OnLanguageChanged);
  _gameState.Get<GeoInformationController>().RequestCountry();  // a question says where it comes from
}

void HelpshiftController::Reset() {
  // Done without asking for a desk, though PostProcess subscribes only when there is one.
  VQ::EventManager::Unsubscribe<Events::Settings_LanguageChanged>({this, &HelpshiftController::OnLanguageChanged});
}

void HelpshiftController::OnLanguageChanged(const Events::Settings_LanguageChanged& event) {
  // No check for null is needed: both ways here, the call in PostProcess and the subscription, lie
  // behind its check.
  _desk->SetLanguage(std::string(LocaleUtils::ToCountryCode(event.NewLanguage)));
}

void HelpshiftController::OnAppQuit() {
  if (_desk) _desk->ApplicationQuits();
}

void HelpshiftController::ShowFaq() const {
  if (_desk) _desk->ShowFaq(GetIssueFields());
}

void HelpshiftController::ShowConversation() const {
  if (_desk) _desk->ShowConversation(GetIssueFields());
}

// Gathered anew for every page opened, so a purchase or a country learned since the last time is
// included. Each entry is a key, a type code and a value.
ISupportDesk::IssueFields HelpshiftController::GetIssueFields() const {
  const auto& purchases = _gameState.Get<PurchasesController>();
  const auto& abTests = _gameState.Get<AbTestController>();
  std::vector<std::string> tests;
  // Tests that do not affect this player are left out. Two that do read "test A segment X, test B
  // segment Y"; with none, the field says "none" rather than staying empty.
  for (std::string_view name : KnownAbTests::Set)
    if (const std::string test(name); abTests.IsAffected(test))
      tests.push_back(engine::Format("test {0} segment {1}", test, abTests.GetSegment(test)));
  return {{"id", "sl", engine::Device::Current().Id()},
          {"paid", "b", engine::Print(purchases.HadIap())},
          {"system_total_ram", "n", engine::Print(engine::Device::Current().Memory() >> 20)},
          {"country", "sl", _gameState.Get<GeoInformationController>().GetUserCountry()},
          {"a_b_tests", "ml", tests.empty() ? "none" : engine::Join(tests, ", ")},
          {"build_version", "sl", VQ::ProjectContextResolver::Version().ClientVerString()},
          {"config_version", "sl", _gameState.Get<FarmController>().GetFarmVersion()},
          {"total_spent", "n", engine::Print(purchases.TotalSpentUsd())},
          {"apps_list", "dd", "Dunmoor"},
          {"os_list", "dd", "PC"}};
}

}  // namespace Verdalis
