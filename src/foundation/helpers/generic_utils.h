#pragma once

#include <algorithm>
#include <functional>
#include <iterator>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "foundation/pools/object_pool.h"
#include "platform/core/scope.h"
#include "platform/data/enum.h"
#include "platform/scene/transform.h"

/// As `Global<BattleScope>()`: the scope of the battle scene, whose composition root sets it. Empty outside a battle.
struct BattleScope {
  Ref<Scope> scope;
};

namespace Utils {

/// Every member but the one called "None", in the order of declaration.
template <NamedEnum T>
const std::vector<T>& EnumToList() {
  static const std::vector<T> values = [] {
    std::vector<T> members;
    for (const EnumTable::Member& member : EnumTable::Of<T>().Members()) {
      if (Strings::ToLower(member.name) != "none") members.push_back(static_cast<T>(member.value));
    }
    return members;
  }();
  return values;
}

template <NamedEnum T>
int EnumCount() {
  return static_cast<int>(EnumToList<T>().size());
}

template <NamedEnum T>
std::vector<int> EnumToListInt() {
  std::vector<int> numbers;
  for (const T value : EnumToList<T>()) numbers.push_back(static_cast<int>(value));
  return numbers;
}

template <NamedEnum T>
std::vector<std::string> EnumToListString() {
  std::vector<std::string> names;
  std::ranges::transform(EnumToList<T>(), std::back_inserter(names), EnumName<T>);
  return names;
}

/// The value 0 for a text that names no member.
template <NamedEnum T>
T StringToEnum(std::string_view text) {
  return ParseEnum<T>(text).value_or(T{});
}

template <class T>
void Swap(std::vector<T>& list, size_t i, size_t j) {
  std::swap(list.at(i), list.at(j));
}

/// A list from the `ListPool`.
template <class T>
std::shared_ptr<std::vector<T>> ToListFromOne(T item) {
  auto list = ListPool<T>::Get();
  list->push_back(std::move(item));
  return list;
}

template <class T>
void ForEach(const std::vector<T>& list, const std::type_identity_t<std::function<void(const T&)>>& action) {
  if (action) std::ranges::for_each(list, action);
}

template <class T>
Ref<T> FindChildComponentByRecursion(const Ref<Transform>& parent, std::string_view name) {
  const Ref<Transform> child = parent ? parent->FindDescendant(name) : nullptr;
  return child ? child->GetComponent<T>() : nullptr;
}

/// A service of the running battle. Throws outside one.
template <class T>
Ref<T> InjectObject() {
  return Global<BattleScope>().scope->Resolve<T>();
}

}  // namespace Utils
