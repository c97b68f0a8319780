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

// Somebody may have written it by hand: "true" is 1 as well, and "1" is 1.0.
template <class T>
T Get(std::string_view key, T fallback, std::initializer_list<bool (Json::*)() const noexcept> fitting) {
  const auto found = Values().find(std::string(key));
  const bool fits = found != Values().end() && std::ranges::any_of(fitting, [&](auto is) { return ((*found).*is)(); });
  return fits ? found->template get<T>() : fallback;
}

}  // namespace

std::string GetText(std::string_view key, std::string_view fallback) {
  return Get(key, std::string(fallback), {&Json::is_string});
}

int GetInt(std::string_view key, int fallback) {
  return Get(key, fallback, {&Json::is_number_integer, &Json::is_boolean});
}

float GetFloat(std::string_view key, float fallback) { return Get(key, fallback, {&Json::is_number}); }

bool SetText(std::string_view key, std::string_view value) { return Set(key, std::string(value)); }
bool SetInt(std::string_view key, int value) { return Set(key, value); }
bool SetFloat(std::string_view key, float value) { return Set(key, ToDouble(value)); }

bool Has(std::string_view key) { return Values().contains(std::string(key)); }

bool Delete(std::string_view key) { return Values().erase(std::string(key)) == 0 || Save(); }

bool DeleteAll() {
  Values().clear();
  return Save();
}

}  // namespace engine::SettingsStore
