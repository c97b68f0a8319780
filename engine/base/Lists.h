#pragma once

#include <algorithm>
#include <iterator>
#include <vector>

namespace engine {

// The item in that place; null when there is none.
template <class List>
auto ItemAt(List& items, int index) -> decltype(&items[0]) {
  return index >= 0 && index < std::ssize(items) ? &items[static_cast<size_t>(index)] : nullptr;
}

// The first item that fits, or that has this value as its member; null when there is none.
template <class List, class F>
auto FindItem(List& items, F&& fits) -> decltype(&*items.begin()) {
  auto found = std::ranges::find_if(items, fits);
  return found == items.end() ? nullptr : &*found;
}
template <class List, class Value, class Member>
auto FindItem(List& items, const Value& value, Member member) -> decltype(&*items.begin()) {
  auto found = std::ranges::find(items, value, member);
  return found == items.end() ? nullptr : &*found;
}

// Takes the items out that fit and gives them back in order: what their end sets off finds the list in good order.
template <class T, class F>
std::vector<T> TakeOut(std::vector<T>& from, F&& fits) {
  auto rest = std::stable_partition(from.begin(), from.end(), [&](const T& each) { return !fits(each); });
  std::vector<T> taken(std::make_move_iterator(rest), std::make_move_iterator(from.end()));
  from.erase(rest, from.end());
  return taken;
}

}  // namespace engine
