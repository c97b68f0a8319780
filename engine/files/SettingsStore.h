#pragma once

#include <string>
#include <string_view>

namespace engine {

// Small values that outlive the program, by key. A value of another type reads as the fallback. What is set is on disk
// when the call returns; false when it could not be written, which is reported: the value then holds until the program
// ends, or until the next write succeeds. Main thread only.
namespace SettingsStore {

std::string GetText(std::string_view key, std::string_view fallback = {});
int GetInt(std::string_view key, int fallback = 0);
float GetFloat(std::string_view key, float fallback = 0);
bool SetText(std::string_view key, std::string_view value);
bool SetInt(std::string_view key, int value);
bool SetFloat(std::string_view key, float value);

bool Has(std::string_view key);
bool Delete(std::string_view key);
bool DeleteAll();

}  // namespace SettingsStore
}  // namespace engine
