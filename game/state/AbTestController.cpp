#include "game/state/AbTestController.h"

#include "engine/base/Lists.h"
#include "framework/core/Guid.h"
#include "framework/core/ProjectContext.h"
#include "framework/xml/XmlElementExtensions.h"
#include "game/state/LatestConfig.h"
#include "game/values/RandUtils.h"
#include "game/values/VersionUtility.h"

namespace Verdalis {
namespace {

// Each test draws with its own prime, so that it splits the players independently of the others.
constexpr std::array Primes = {3, 5, 7, 11, 13, 17, 19, 23, 29, 31};

int32_t SumOf(std::string_view id) {
  uint32_t sum = 0;
  for (char16_t c : engine::ToUtf16(id)) sum += (uint32_t{c} - 48) * (uint32_t{c} - 46);
  return static_cast<int32_t>(sum);
}

int64_t GetUserUniqueValue(const std::string& userId) {
  int32_t value = SumOf(userId.empty() ? VQ::NewGuid() : userId);
  if (value == 0) value = SumOf(VQ::NewGuid());
  return value == 0 ? RandUtils::GetRandValue(1000, 10000) : value;
}

}  // namespace

AbTestController::AbTestController(IGameState& owner, VQ::IConfigsLoader& configsLoader,
                                   const IUserIdSource& userIdSource)
    : BaseStateController(owner), _configsLoader(configsLoader), _userIdSource(userIdSource) {}

void AbTestController::Init() {
  _deviceBasedValue = GetUserUniqueValue(_userIdSource.UserId());
  _abConfig = LatestConfig<AbTestConfig>(_configsLoader);
  _startClientVersion = VQ::ProjectContextResolver::Version();
  _isBeforeStartVersion = !Owner().IsFirstSession();
  if (!_isBeforeStartVersion) RefreshState();
}

void AbTestController::Load(VQ::XmlNode node) {
  auto version = VQ::Context::VersionInfo::FromString(VQ::GetAttrValue(node, "start_client_version", ""));
  _startClientVersion = version.value_or(VQ::ProjectContextResolver::Version());
  _isBeforeStartVersion = !version || VQ::GetAttrValue(node, "is_before_this_version", true);
  RefreshState();
  Owner().TryRefreshConfigs();  // what was taken so far was taken without the tests
}

void AbTestController::Save(VQ::XmlElement element) {
  VQ::AddAttrValue(element, "start_client_version", _startClientVersion.ClientVerString());
  VQ::AddAttrValue(element, "is_before_this_version", _isBeforeStartVersion);
}

void AbTestController::RefreshState() {
  _currentSegments.Clear();
  for (const AbTestInfo& test : _abConfig->AbTestInfos)
    if (IsClientVersionAffected(test)) _currentSegments.Set(test.Name, RollSegment(test));
  StateRefreshed.Fire();
}

bool AbTestController::IsClientVersionAffected(const AbTestInfo& test) const {
  if (_isBeforeStartVersion) return false;
  auto minVersion = ShortVersionInfo::FromString(test.MinClientVersion);
  bool isSound = minVersion && !test.Segments.empty() && static_cast<size_t>(test.DistributionId) < Primes.size();
  if (!isSound) VQ::Log::TraceErrorFormat(VerdalisLogTag::State, "The test '{0}' can't be drawn", test.Name);
  return isSound && _startClientVersion.CompareTo(*minVersion) >= 0;
}

AbTestController::SegmentName AbTestController::RollSegment(const AbTestInfo& test) const {
  int64_t prime = Primes.at(static_cast<size_t>(test.DistributionId));
  int64_t value = _deviceBasedValue % prime;
  while (value >= 1 && value <= 99) value *= prime;
  int64_t bucket = (_deviceBasedValue + value) % 100, start = 0;
  for (const Segment& segment : test.Segments) {
    auto width = static_cast<int64_t>(segment.Probability * 100.0F);
    if (start <= bucket && bucket < start + width) return segment.Name.empty() ? SegmentName() : segment.Name;
    start += width;
  }
  return {};
}

std::string AbTestController::GetSegment(const std::string& testName) const {
  if (const SegmentName* segment = _currentSegments.Find(testName)) return segment->value_or("");
  const AbTestInfo* test = FindTest(testName);
  return test && !test->Segments.empty() ? test->Segments.front().Name : "";
}

std::string AbTestController::GetSegmentForConfigs(const std::string& testName) const {
  std::string segment = GetSegment(testName);
  return segment == ControlGroup ? "" : segment;
}

std::optional<std::string> AbTestController::GetSegmentForAnalytics(const std::string& testName) const {
  const SegmentName* segment = _currentSegments.Find(testName);
  return segment ? *segment : std::nullopt;
}

void AbTestController::SetNextSegment(const std::string& testName) {
  SegmentName* current = _currentSegments.Find(testName);
  const AbTestInfo* test = FindTest(testName);
  if (!current || !test || test->Segments.empty()) return;
  auto next = std::ranges::find(test->Segments, current->value_or(""), &Segment::Name);
  if (next != test->Segments.end()) ++next;
  *current = (next == test->Segments.end() ? test->Segments.front() : *next).Name;
}

std::string AbTestController::GetAbTestConfigSuffix(std::string_view configName) const {
  std::string suffix;
  for (const auto& [testName, segment] : _currentSegments) {
    const AbTestInfo* test = FindTest(testName);
    if (test && std::ranges::count(test->AffectedConfigs, configName) && segment != ControlGroup)
      suffix += "_" + segment.value_or("");
  }
  return suffix.empty() ? suffix : suffix.substr(1);
}

const AbTestInfo* AbTestController::FindTest(std::string_view testName) const {
  return engine::FindItem(_abConfig->AbTestInfos, testName, &AbTestInfo::Name);
}

}  // namespace Verdalis
