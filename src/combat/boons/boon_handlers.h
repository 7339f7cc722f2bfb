#pragma once

#include <functional>
#include <type_traits>

#include "platform/scene/scene_object.h"

class Hero;

/// The components through which some boons act. Every pick of such a boon finds or adds its handler on the object of
/// the hero's orb controller, injects it, and calls the method that its registration names, if any, with the hero.
///
///     REGISTER_BOON_HANDLER(FireDash, BoonIds::_20__FireDash, &FireDash::Init)
///     REGISTER_BOON_HANDLER(FireExplode33Handler, BoonIds::_33_FireExplode)
namespace BoonHandlers {

using Attacher = std::function<void(SceneObject& host, const Ref<Scope>& scope, const Ref<Hero>& hero)>;

/// Returns true, so that it can initialise a constant.
bool Register(int boonId, Attacher attach);

template <class Handler, class OnPick = std::nullptr_t>
bool Register(int boonId, OnPick onPick = nullptr) {
  return Register(boonId, [=](SceneObject& host, const Ref<Scope>& scope, const Ref<Hero>& hero) {
    const Ref<Handler> handler = host.GetOrAddComponent<Handler>();
    if (scope) static_cast<Object&>(*handler).Inject(*scope);
    if constexpr (!std::is_null_pointer_v<OnPick>) std::invoke(onPick, *handler, hero);
  });
}

/// Does nothing for a boon without a handler.
void Attach(int boonId, const Ref<Scope>& scope, const Ref<Hero>& hero);

}  // namespace BoonHandlers

#define REGISTER_BOON_HANDLER(Handler, ...) \
  [[maybe_unused]] static const bool kIsBoonHandler##Handler = BoonHandlers::Register<Handler>(__VA_ARGS__);
