#pragma once

#include <algorithm>
#include <iterator>
#include <vector>

namespace engine {

// Takes the items out that fit and gives them back in order: what their end sets off finds the list in good order.
template <class T, class F>
std::vector<T> TakeOut(std::vector<T>& from, F&& fits) {
  auto rest = std::stable_partition(from.begin(), from.end(), [&](const T& each) { return !fits(each); });
  std::vector<T> taken(std::make_move_iterator(rest), std::make_move_iterator(from.end()));
  from.erase(rest, from.end());
  return taken;
}

}  // namespace engine
