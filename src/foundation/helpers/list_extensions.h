#pragma once

#include <algorithm>
#include <iterator>
#include <vector>

namespace ListExtensions {

template <class T, class Predicate>
std::vector<T> FindAllList(const std::vector<T>& list, Predicate predicate) {
  std::vector<T> found;
  std::ranges::copy_if(list, std::back_inserter(found), predicate);
  return found;
}

/// A default T when nothing matches.
template <class T, class Predicate>
T FindList(const std::vector<T>& list, Predicate predicate) {
  const auto found = std::ranges::find_if(list, predicate);
  return found != list.end() ? *found : T{};
}

/// False if the list does not hold it.
template <class T>
bool RemoveFirst(std::vector<T>& list, const T& item) {
  const auto found = std::ranges::find(list, item);
  if (found == list.end()) return false;
  list.erase(found);
  return true;
}

}  // namespace ListExtensions
