/*
 * Maps names to functions that registrations add, and calls those of a name on the components
 * under an object.
 */
#include "platform/animation/animation_methods.h"

namespace {

auto& Registry() {
  // Built on first use, since static initialisers in other files may register before this file's
  // have run.
  static std::multimap<std::string_view, void (*)(Component&)> methods;
  return methods;
}

}  // namespace

bool AnimationMethods::Add(std::string_view name, void (*callIfItsType)(Component&)) {
  Registry().emplace(name, callIfItsType);
  return true;
}

bool AnimationMethods::Exists(std::string_view name) { return Registry().contains(name); }

void AnimationMethods::Call(std::string_view name, SceneObject& stage) {
  const auto [first, last] = Registry().equal_range(name);
  for (const Ref<Component>& component : stage.GetComponentsInChildren<Component>()) {
    for (auto method = first; method != last && component; ++method) method->second(*component);
  }
}
