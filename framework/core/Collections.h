// Lookups in lists, sets and maps that answer with a default.
#pragma once

#include <algorithm>
#include <string>
#include <unordered_set>
#include <vector>

#include "engine/base/Exception.h"
#include "framework/core/Namespaces.h"

namespace VQ::Utils::Extensions {

class CollectionExtensions {
 public:
  template <class T>
  static T GetAtOrElse(const std::vector<T>& items, int index, T def) {
    return index >= 0 && static_cast<size_t>(index) < items.size() ? items[static_cast<size_t>(index)] : def;
  }
  template <class T>
  static T GetAtOrDefault(const std::vector<T>& items, int index) {
    return GetAtOrElse(items, index, T());
  }
  template <class C>
  static typename C::value_type FirstOrDef(const C& source) {
    return source.empty() ? typename C::value_type() : *source.begin();
  }
  static bool HasDuplicates(const std::vector<std::string>& collection) {
    std::unordered_set<std::string_view> seen;
    return !std::all_of(collection.begin(), collection.end(),
                        [&](const std::string& text) { return seen.insert(text).second; });
  }
  // True when it is new in the set.
  template <class Set>
  static bool AddIfNotEmpty(Set& queue, const std::string& value) {
    return !value.empty() && queue.insert(value).second;
  }
  // Into a map: a key that is there already ends it with an exception.
  template <class C, class Other>
  static void AddRange(C& to, const Other& from) {
    for (const auto& item : from) {
      [[maybe_unused]] bool isNew = to.insert(item).second;
      if constexpr (requires { typename C::mapped_type; })
        if (!isNew) throw engine::Exception("The key is in the map already");
    }
  }
  // Throws when the item at the nearest place within the bounds doesn't exist.
  template <class T>
  static const T& FindByClampIndex(const std::vector<T>& source, int index, int min, int max) {
    return source.at(static_cast<size_t>(index < min ? min : index > max ? max : index));
  }
  template <class T>
  static const T& FindByClampIndex(const std::vector<T>& source, int index) {
    return FindByClampIndex(source, index, 0, static_cast<int>(source.size()) - 1);
  }
  // The first item that fits gives its place to the element; without one it goes to the end.
  template <class T, class F>
  static void AddOrReplace(std::vector<T>& collection, F&& condition, T element) {
    auto found = std::find_if(collection.begin(), collection.end(), condition);
    if (found == collection.end())
      collection.push_back(std::move(element));
    else
      *found = std::move(element);
  }
};

// For std maps and engine::OrderedMap.
class DictionaryExtensions {
 public:
  template <class M, class K>
  static typename M::mapped_type GetOrElse(const M& dict, const K& key, typename M::mapped_type def) {
    const auto* value = Find(dict, key);
    return value ? *value : def;
  }
  template <class M, class K>
  static typename M::mapped_type GetOrDefault(const M& dict, const K& key) {
    return GetOrElse(dict, key, typename M::mapped_type());
  }
  template <class M, class K>
  static std::string GetOrEmpty(const M& dict, const K& key) {
    return GetOrDefault(dict, key);
  }
  template <class M, class K, class F>
  static typename M::mapped_type& GetOrCreate(M& dict, const K& key, F&& factory) {
    if (!Find(dict, key)) {
      typename M::mapped_type made = factory();
      if (Find(dict, key)) throw engine::Exception("The factory has put a value under the key itself");
      dict[key] = std::move(made);
    }
    return dict[key];
  }
  template <class M, class K>
  static void Increment(M& dict, const K& key, int count = 1) {
    dict[key] += count;
  }

 private:
  template <class M, class K>
  static const typename M::mapped_type* Find(const M& dict, const K& key) {
    if constexpr (requires { dict.Find(key); }) {
      return dict.Find(key);
    } else {
      auto found = dict.find(key);
      return found == dict.end() ? nullptr : &found->second;
    }
  }
};

}  // namespace VQ::Utils::Extensions
