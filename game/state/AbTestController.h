#pragma once

#include "framework/core/VersionInfo.h"
#include "framework/events/EventBus.h"
#include "game/configs/AbTestConfig.h"
#include "game/state/BaseStateController.h"

namespace Verdalis {

// The tests whose segments the support desk is told; none at present.
namespace KnownAbTests {
inline constexpr std::array<std::string_view, 0> Set{};
}

// Tests that show parts of the players other configurations. Which segment of a test the player is in follows from the
// device's id alone, so that every run finds the same one without asking anybody.
class AbTestController final : public BaseStateController {
 public:
  static constexpr std::string_view ControlGroup = "control_group";  // plays with the configuration of everybody else

  // `configsLoader`: without the variants that are decided here.
  AbTestController(IGameState& owner, VQ::IConfigsLoader& configsLoader, const IUserIdSource& userIdSource);

  VQ::EventBus<> StateRefreshed;

  const AbTestConfig& AbConfig() const { return *_abConfig; }
  const VQ::Context::VersionInfo& StartClientVersion() const { return _startClientVersion; }
  bool IsBeforeStartVersion() const { return _isBeforeStartVersion; }  // the player is older than the tests: in none

  void RefreshState();
  bool IsAffected(const std::string& testName) const { return _currentSegments.Has(testName); }
  bool IsClientVersionAffected(const AbTestInfo& test) const;
  std::string GetSegment(const std::string& testName) const;  // of a test that the player isn't in: its first
  std::string GetSegmentForConfigs(const std::string& testName) const;
  // None outside the test, and for players that no segment got.
  std::optional<std::string> GetSegmentForAnalytics(const std::string& testName) const;
  void SetNextSegment(const std::string& testName);  // until the program ends

  // The variant of a configuration class; empty for the one that everybody has.
  std::string GetAbTestConfigSuffix(std::string_view configName) const;
  template <class Config>
  std::string GetAbTestConfigSuffix() const {
    return GetAbTestConfigSuffix(engine::TypeName<Config>());
  }

  void Init() override;
  void Load(VQ::XmlNode node) override;
  void Save(VQ::XmlElement element) override;

 private:
  using SegmentName = std::optional<std::string>;

  const AbTestInfo* FindTest(std::string_view testName) const;
  SegmentName RollSegment(const AbTestInfo& test) const;

  VQ::IConfigsLoader& _configsLoader;
  const IUserIdSource& _userIdSource;
  std::shared_ptr<const AbTestConfig> _abConfig = std::make_shared<AbTestConfig>();
  engine::OrderedMap<std::string, SegmentName> _currentSegments;  // by test
  int64_t _deviceBasedValue = 0;
  VQ::Context::VersionInfo _startClientVersion;
  bool _isBeforeStartVersion = true;
};

}  // namespace Verdalis
