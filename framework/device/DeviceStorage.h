/*
 * Keeps small values under text keys behind one interface, so that callers holding an
 * IDeviceStorage can work with either implementation. KeyValueStorage hands the calls to the
 * engine's settings store, while InMemoryStorage keeps the values in a map of its own.
 */
#pragma once

#include <string>
#include <string_view>
#include <unordered_map>
#include <variant>

#include "framework/core/Namespaces.h"

namespace VQ {

// Small values by key that belong to the device, not to the saved game. Main thread only.
class IDeviceStorage {
 public:
  // Lets an implementation be deleted through a pointer to the interface.
  virtual ~IDeviceStorage() = default;

  // Default arguments are taken from the type that the caller sees, not from the object, so the
  // overrides below must repeat the same ones.
  virtual std::string GetString(std::string_view key, std::string_view defaultValue = {}) const = 0;
  virtual void SetString(std::string_view key, std::string_view value) = 0;
  virtual bool GetBool(std::string_view key, bool defaultValue = false) const = 0;
  virtual void SetBool(std::string_view key, bool value) = 0;
  virtual float GetFloat(std::string_view key, float defaultValue = 0) const = 0;
  virtual void SetFloat(std::string_view key, float value) = 0;
  virtual bool HasKey(std::string_view key) const = 0;
  virtual void DeleteKey(std::string_view key) = 0;
  virtual void DeleteAll() = 0;
};

// The engine's settings store: every change is kept at once. Flags are stored as 1 and 0.
class KeyValueStorage final : public IDeviceStorage {
 public:
  std::string GetString(std::string_view key, std::string_view defaultValue = {}) const override;
  void SetString(std::string_view key, std::string_view value) override;
  bool GetBool(std::string_view key, bool defaultValue = false) const override;
  void SetBool(std::string_view key, bool value) override;
  float GetFloat(std::string_view key, float defaultValue = 0) const override;
  void SetFloat(std::string_view key, float value) override;
  bool HasKey(std::string_view key) const override;
  void DeleteKey(std::string_view key) override;
  void DeleteAll() override;
};

// Forgets everything with its end. A value of another type reads as the default.
class InMemoryStorage final : public IDeviceStorage {
 public:
  std::string GetString(std::string_view key, std::string_view defaultValue = {}) const override {
    // The default becomes a std::string so that Get looks for the type under which SetString
    // stores texts.
    return Get(key, std::string(defaultValue));
  }
  void SetString(std::string_view key, std::string_view value) override {
    // Key and value are copied, so the caller's text needn't outlive the call.
    _units[std::string(key)] = std::string(value);
  }
  bool GetBool(std::string_view key, bool defaultValue = false) const override { return Get(key, defaultValue); }
  void SetBool(std::string_view key, bool value) override { _units[std::string(key)] = value; }
  float GetFloat(std::string_view key, float defaultValue = 0) const override { return Get(key, defaultValue); }
  void SetFloat(std::string_view key, float value) override { _units[std::string(key)] = value; }
  bool HasKey(std::string_view key) const override { return _units.contains(std::string(key)); }
  void DeleteKey(std::string_view key) override { _units.erase(std::string(key)); }
  void DeleteAll() override { _units.clear(); }

 private:
  // T must be one of the variant's types. A missing key and a value of another type both give the
  // default: after SetFloat("a", 2), GetBool("a", true) is true.
  template <class T>
  T Get(std::string_view key, T defaultValue) const {
    auto found = _units.find(std::string(key));
    const T* value = found == _units.end() ? nullptr : std::get_if<T>(&found->second);
    return value ? *value : defaultValue;
  }
  // One value per key, whatever its type: SetBool("a", true) after SetFloat("a", 2) replaces the
  // number, and GetFloat("a") then gives 0.
  std::unordered_map<std::string, std::variant<std::string, bool, float>> _units;
};

}  // namespace VQ
