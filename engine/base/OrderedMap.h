#pragma once

#include <algorithm>
#include <stdexcept>
#include <unordered_map>
#include <utility>
#include <vector>

namespace engine {

// A map that keeps the order of insertion, for everything whose order a file, a list or a menu shows.
// A value put under a known key takes the old one's place. Removing is linear.
template <class K, class V>
class OrderedMap {
 public:
  using key_type = K;
  using mapped_type = V;
  using value_type = std::pair<K, V>;

  OrderedMap() = default;
  OrderedMap(std::initializer_list<value_type> entries) {
    for (const value_type& entry : entries) Set(entry.first, entry.second);
  }

  V* Find(const K& key) {
    auto found = _index.find(key);
    return found == _index.end() ? nullptr : &_entries[found->second].second;
  }
  const V* Find(const K& key) const { return const_cast<OrderedMap*>(this)->Find(key); }
  bool Has(const K& key) const { return _index.contains(key); }
  V& operator[](const K& key) {
    auto [found, isNew] = _index.try_emplace(key, _entries.size());
    if (isNew) _entries.emplace_back(key, V());
    return _entries[found->second].second;
  }
  void Set(const K& key, V value) { (*this)[key] = std::move(value); }
  bool Remove(const K& key) {
    auto found = _index.find(key);
    if (found == _index.end()) return false;
    size_t place = found->second;
    _index.erase(found);
    _entries.erase(_entries.begin() + static_cast<std::ptrdiff_t>(place));
    for (auto& each : _index)
      if (each.second > place) --each.second;
    return true;
  }
  void Clear() {
    _entries.clear();
    _index.clear();
  }

  size_t Size() const { return _entries.size(); }
  bool IsEmpty() const { return _entries.empty(); }
  value_type& At(size_t place) { return _entries.at(place); }
  const value_type& At(size_t place) const { return _entries.at(place); }

  auto begin() { return _entries.begin(); }
  auto end() { return _entries.end(); }
  auto begin() const { return _entries.begin(); }
  auto end() const { return _entries.end(); }
  bool operator==(const OrderedMap& other) const { return _entries == other._entries; }

 private:
  std::vector<value_type> _entries;
  std::unordered_map<K, size_t> _index;
};

}  // namespace engine
