#pragma once

#include <memory>

#include "game/state/BaseStateController.h"

namespace Verdalis {

class GameState;

// Where players ask for help.
class ISupportDesk {
 public:
  // What a question says of the player and his device by itself; the type tells the desk how to show the value.
  struct IssueField {
    std::string Key, Type, Value;
  };
  using IssueFields = std::vector<IssueField>;

  virtual ~ISupportDesk() = default;
  virtual void ShowFaq(const std::string& language, const IssueFields& fields) = 0;
  virtual void ShowConversation(const std::string& language, const IssueFields& fields) = 0;
};

// A page on the web, which gets the fields with its address.
class SupportPage final : public ISupportDesk {
 public:
  explicit SupportPage(std::string domainName) : _domainName(std::move(domainName)) {}
  void ShowFaq(const std::string& language, const IssueFields& fields) override { Open("faq", language, fields); }
  void ShowConversation(const std::string& language, const IssueFields& fields) override {
    Open("contact", language, fields);
  }

 private:
  void Open(std::string_view page, const std::string& language, const IssueFields& fields) const;
  const std::string _domainName;
};

// Takes the player to the support desk. Saves nothing.
class HelpshiftController final : public BaseStateController {
 public:
  HelpshiftController(GameState& owner, std::unique_ptr<ISupportDesk> desk);  // null: there is none

  bool HasDesk() const { return _desk != nullptr; }
  void ShowFaq() const;
  void ShowConversation() const;

  void PostProcess() override;

 private:
  ISupportDesk::IssueFields GetIssueFields() const;
  std::string GetLanguage() const;

  const GameState& _gameState;
  const std::unique_ptr<ISupportDesk> _desk;
};

}  // namespace Verdalis
