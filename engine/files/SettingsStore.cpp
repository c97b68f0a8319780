#include "engine/files/SettingsStore.h"

#include <nlohmann/json.hpp>

#include "engine/files/Files.h"

namespace engine::SettingsStore {
namespace {

using Json = nlohmann::ordered_json;

struct Store {
  std::filesystem::path File;
  Json Values = Json::object();
};

void Load(Store& store) {
  store.Values = Json::object();
  if (!std::filesystem::exists(store.File)) return;
  Json read;
  Guarded([&] { read = Json::parse(Files::Read(store.File), nullptr, false); });
  if (read.is_object()) {
    store.Values = std::move(read);
    return;
  }
  std::filesystem::path aside = store.File;
  aside += ".corrupted";
  Console::Write(LogType::Error, {}, Format("The settings can't be read and start anew; see '{0}'", aside.string()));
  Guarded([&] { Files::Replace(aside, store.File); });
}

Json& Values() {
  static Store store;
  std::filesystem::path file;
  try {
    file = Files::DataFolder() / "settings.json";
  } catch (const FileException&) {
    return store.Values;  // the folder has vanished: what is known holds, and the next write reports it
  }
  if (file != store.File) {
    store.File = std::move(file);
    Load(store);
  }
  return store.Values;
}

bool Save() {
  return Guarded([] {
    // Bad bytes in a text are replaced: they must not cost the other settings.
    Files::Write(Files::DataFolder() / "settings.json", Values().dump(1, ' ', false, Json::error_handler_t::replace),
                 {.Flush = true, .Backup = {}});
  });
}

template <class T>
bool Set(std::string_view key, T value) {
  Values()[std::string(key)] = value;
  return Save();
}

const Json* Find(std::string_view key, bool (Json::*isFitting)() const noexcept) {
  auto found = Values().find(std::string(key));
  return found != Values().end() && ((*found).*isFitting)() ? &*found : nullptr;
}

}  // namespace

std::string GetText(std::string_view key, std::string_view fallback) {
  const Json* value = Find(key, &Json::is_string);
  return value ? value->get<std::string>() : std::string(fallback);
}

int GetInt(std::string_view key, int fallback) {
  const Json* value = Find(key, &Json::is_number_integer);
  return value ? value->get<int>() : fallback;
}

float GetFloat(std::string_view key, float fallback) {
  const Json* value = Find(key, &Json::is_number_float);
  return value ? value->get<float>() : fallback;
}

bool SetText(std::string_view key, std::string_view value) { return Set(key, std::string(value)); }
bool SetInt(std::string_view key, int value) { return Set(key, value); }
bool SetFloat(std::string_view key, float value) { return Set(key, value); }

bool Has(std::string_view key) { return Values().contains(std::string(key)); }

bool Delete(std::string_view key) { return Values().erase(std::string(key)) == 0 || Save(); }

bool DeleteAll() {
  Values().clear();
  return Save();
}

}  // namespace engine::SettingsStore
