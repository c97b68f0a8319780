#include "framework/core/BaseEnumFactory.h"

#include <algorithm>
#include <mutex>

#include "framework/core/ProjectContext.h"

namespace VQ {
namespace Utils::Exceptions {

EnumParseException::EnumParseException(std::string_view text, std::string_view enumName, engine::ExceptionPtr inner)
    : ExceptionOf(engine::Format("Failed to convert '{0}' to {1}", text, enumName), std::move(inner)) {}

}  // namespace Utils::Exceptions

namespace Utils {

EnumTexts::EnumTexts(const engine::EnumInfo& info) : _info(info) {
  auto members = info.Members;
  std::stable_sort(members.begin(), members.end(), [](const auto& a, const auto& b) {
    return static_cast<uint32_t>(a.Value) < static_cast<uint32_t>(b.Value);
  });
  for (const auto& member : members) {
    _values.push_back(member.Value);
    _names.emplace_back(member.Name);
  }
}

const EnumTexts& EnumTexts::Of(const engine::EnumInfo& info, std::string_view fullName) {
  struct Known {
    std::mutex Lock;
    std::unordered_map<const engine::EnumInfo*, std::unique_ptr<const EnumTexts>> Texts;
  };
  static auto* known = new Known;  // threads may still log while the program ends
  {
    std::lock_guard guard(known->Lock);
    if (auto found = known->Texts.find(&info); found != known->Texts.end()) return *found->second;
  }
  // Without the lock: the project's settings and the reports below may need factories themselves.
  std::unique_ptr<EnumTexts> made(new EnumTexts(info));
  std::vector<std::string> faults = made->TakeLegacyNames(fullName);
  const EnumTexts* texts = nullptr;
  {
    std::lock_guard guard(known->Lock);
    texts = known->Texts.try_emplace(&info, std::move(made)).first->second.get();
  }
  for (const std::string& fault : faults) Log::TraceError(LogTag::Utils, fault);
  return *texts;
}

std::vector<std::string> EnumTexts::TakeLegacyNames(std::string_view fullName) {
  auto settings = ProjectContextResolver::EnumSettings();
  const auto* legacy = settings ? settings->LegacyEnums.Find(std::string(fullName)) : nullptr;
  if (!legacy) return {};
  std::vector<std::string> faults;
  if (legacy->Size() != _names.size())
    faults.push_back(
        engine::Format("Invalid legacy enum names count for {0}: {1} != {2}. EnumSettings in respective Context are "
                       "not set properly for this enum.",
                       fullName, legacy->Size(), _names.size()));
  for (std::string& name : _names)
    if (const std::string* text = legacy->Find(name))
      name = *text;
    else
      faults.push_back(engine::Format(
          "legacy enum name {0} not found for type {1}. Fill all values for this enum in EnumSettings (Context)", name,
          fullName));
  return faults;
}

bool EnumTexts::TryParse(std::string_view text, int32_t& value, bool silent) const {
  for (size_t i = _names.size(); i-- > 0;)
    if (_names[i] == text) {
      value = _values[i];
      return true;
    }
  if (engine::ParseEnum(_info, text, value)) return true;
  if (!silent)
    Log::TraceException(
        EnumParseException(text, _info.Name, std::make_shared<engine::Exception>("No such name and no number")), true);
  return false;
}

std::string EnumTexts::ConvertToString(int32_t value) const {
  for (size_t i = _values.size(); i-- > 0;)
    if (_values[i] == value) return _names[i];
  return engine::PrintEnum(_info, value);
}

}  // namespace Utils
}  // namespace VQ
