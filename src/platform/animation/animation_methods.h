#pragma once

#include <string_view>

#include "platform/data/fields.h"
#include "platform/scene/component.h"

/// In a .cpp file: lets the "calls" of a clip or an animator state reach a component's public method by its name.
#define REGISTER_ANIMATION_METHOD(Type, Method)                                   \
  [[maybe_unused]] static const bool DETAIL_JOIN(kAnimationMethod, __COUNTER__) = \
      AnimationMethods::Add(#Method, [](Component& component) {                   \
        auto* receiver = dynamic_cast<Type*>(&component);                         \
        if (receiver) (void)receiver->Method();                                   \
      });

namespace AnimationMethods {

bool Add(std::string_view name, void (*callIfItsType)(Component&));
bool Exists(std::string_view name);
/// On every component at and below `stage` that has the method.
void Call(std::string_view name, SceneObject& stage);

}  // namespace AnimationMethods
