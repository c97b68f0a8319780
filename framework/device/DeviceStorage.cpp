/*
 * Passes each call on to the engine's settings store. The class holds no values of its own, so all
 * its instances read and write the same keys.
 */
#include "framework/device/DeviceStorage.h"

#include "engine/files/SettingsStore.h"

namespace VQ {

namespace Store = engine::SettingsStore;

std::string KeyValueStorage::GetString(std::string_view key, std::string_view defaultValue) const {
  return Store::GetText(key, defaultValue);
}
void KeyValueStorage::SetString(std::string_view key, std::string_view value) { Store::SetText(key, value); }
bool KeyValueStorage::GetBool(std::string_view key, bool defaultValue) const {
  // The flag goes through the store's integers: a default of true is passed as 1, and any stored
  // number but 0 reads as true.
  return Store::GetInt(key, defaultValue) != 0;
}
void KeyValueStorage::SetBool(std::string_view key, bool value) { Store::SetInt(key, value); }
float KeyValueStorage::GetFloat(std::string_view key, float defaultValue) const {
  return Store::GetFloat(key, defaultValue);
}
void KeyValueStorage::SetFloat(std::string_view key, float value) { Store::SetFloat(key, value); }
bool KeyValueStorage::HasKey(std::string_view key) const { return Store::Has(key); }
void KeyValueStorage::DeleteKey(std::string_view key) { Store::Delete(key); }
void KeyValueStorage::DeleteAll() { Store::DeleteAll(); }

}  // namespace VQ
