#pragma once

#include <functional>
#include <optional>

#include "platform/core/event.h"
#include "platform/scene/component.h"

namespace detail {
/// With a `repeatRate` it goes on until it is cancelled.
void ScheduleCall(Component& component, MethodId method, std::function<void()> call, float time,
                  std::optional<float> repeatRate);
/// Cancels the scheduled calls of one method, or all.
void CancelCalls(const Component& component, std::optional<MethodId> method);
}  // namespace detail

/// Later calls of a component's own methods, on game time. They end with the component.
namespace GameExtensions {

/// At once when the time is not above 0.
template <class T>
void Invoke(T& component, void (T::*callback)(), float time) {
  detail::ScheduleCall(component, detail::IdOf(callback), std::bind_front(callback, &component), time, std::nullopt);
}

/// Once, and at once, when the rate is not above 0.
template <class T>
void InvokeRepeating(T& component, void (T::*callback)(), float time, float repeatRate) {
  detail::ScheduleCall(component, detail::IdOf(callback), std::bind_front(callback, &component), time, repeatRate);
}

inline void CancelInvoke(const Component& component) { detail::CancelCalls(component, std::nullopt); }
template <class T>
void CancelInvoke(const T& component, void (T::*callback)()) {
  detail::CancelCalls(component, detail::IdOf(callback));
}

template <class Map>
void Replace(Map& dictionary, const typename Map::key_type& key, typename Map::mapped_type value) {
  dictionary.erase(key);
  dictionary.emplace(key, std::move(value));
}

}  // namespace GameExtensions
