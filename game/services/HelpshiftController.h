#pragma once

#include <memory>

#include "game/events/ApplicationEvents.h"
#include "game/state/BaseStateController.h"

namespace Verdalis {

class GameState;

// Where players ask for help. Installed once, before anything else is asked of it.
class ISupportDesk {
 public:
  // The game's own at the desk.
  struct Account {
    std::string ApiKey, DomainName, AppId;
  };
  // What a question says of the player and his device by itself; the type tells the desk how to show the value.
  struct IssueField {
    std::string Key, Type, Value;
  };
  using IssueFields = std::vector<IssueField>;

  virtual ~ISupportDesk() = default;
  virtual void Install(const Account& account) = 0;
  virtual void SetLanguage(const std::string& code) = 0;  // "en-US"
  virtual void ShowFaq(const IssueFields& fields) = 0;
  virtual void ShowConversation(const IssueFields& fields) = 0;
  virtual void ApplicationQuits() {}
};

// A page on the web, which gets the fields with its address.
class SupportPage final : public ISupportDesk {
 public:
  void Install(const Account& account) override { _domainName = account.DomainName; }
  void SetLanguage(const std::string& code) override { _language = code; }
  void ShowFaq(const IssueFields& fields) override { Open("faq", fields); }
  void ShowConversation(const IssueFields& fields) override { Open("contact", fields); }

 private:
  void Open(std::string_view page, const IssueFields& fields) const;
  std::string _domainName, _language;
};

// Takes the player to the support desk. Saves nothing.
class HelpshiftController final : public BaseStateController {
 public:
  // Without a domain there is no desk.
  HelpshiftController(GameState& owner, std::unique_ptr<ISupportDesk> desk, const ISupportDesk::Account& account);

  bool HasDesk() const { return _desk != nullptr; }
  void ShowFaq() const;
  void ShowConversation() const;

  void PostProcess() override;
  void Reset() override;
  void OnAppQuit() override;

 private:
  ISupportDesk::IssueFields GetIssueFields() const;
  void OnLanguageChanged(const Events::Settings_LanguageChanged& event);

  const GameState& _gameState;
  const std::unique_ptr<ISupportDesk> _desk;
};

}  // namespace Verdalis
