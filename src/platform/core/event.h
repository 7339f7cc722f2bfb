#pragma once

#include <array>
#include <cstring>
#include <functional>
#include <memory>
#include <tuple>
#include <type_traits>
#include <vector>

#include "platform/core/cancel.h"
#include "platform/core/ref.h"

namespace detail {

/// One handler's place on an event or a stream.
struct Connection {
  bool IsActive() const { return !disposed && (!owner.IsSet() || owner.IsAlive()); }

  bool disposed = false;
  Life owner;
  std::function<void()> onDispose;
  std::vector<CancelRegistration> tokens;
};

}  // namespace detail

/// A handle with which to end a subscription early. Dropping the handle does not end it; its owner's destruction does.
class Subscription {
 public:
  Subscription() = default;
  explicit Subscription(std::shared_ptr<detail::Connection> connection) : connection(std::move(connection)) {}

  bool IsActive() const { return connection && connection->IsActive(); }
  void Dispose() const;
  /// Also ends it when the token is cancelled: `.Until(DisableToken())`, `.Until(RentalToken())`.
  Subscription Until(const CancelToken& token) const;

 private:
  std::shared_ptr<detail::Connection> connection;
};

/// Subscriptions that end together, at the latest when the bag is destroyed.
class Subscriptions {
 public:
  Subscriptions() = default;
  Subscriptions(Subscriptions&&) = default;
  ~Subscriptions() { Clear(); }

  void operator+=(Subscription subscription) { all.push_back(std::move(subscription)); }
  void Clear();

 private:
  std::vector<Subscription> all;
};

namespace detail {

/// The bytes of a pointer to a member function; zero for any other handler.
using MethodId = std::array<char, 2 * sizeof(void*)>;

template <class Handler>
MethodId IdOf(const Handler& handler) {
  MethodId id{};
  if constexpr (std::is_member_function_pointer_v<Handler>) std::memcpy(id.data(), &handler, sizeof handler);
  return id;
}

/// Calls a method of the owner, or any other callable, with the arguments or, if it takes none, without.
template <class Owner, class Handler, class... Args>
decltype(auto) CallHandler(Owner* owner, Handler& handler, Args&... args) {
  if constexpr (std::is_member_function_pointer_v<Handler>) {
    if constexpr (std::is_invocable_v<Handler, Owner*>) {
      return (owner->*handler)();
    } else {
      return (owner->*handler)(args...);
    }
  } else if constexpr (std::is_invocable_v<Handler&, Args&...> || !std::is_invocable_v<Handler&>) {
    return handler(args...);
  } else {
    return handler();
  }
}

/// The part of an Event that does not depend on its arguments.
class Handlers {
 public:
  Handlers() = default;
  Handlers(const Handlers&) {}
  Handlers(Handlers&&) = default;
  Handlers& operator=(const Handlers&) { return *this; }
  Handlers& operator=(Handlers&&) = default;

  Subscription Add(const Object* owner, MethodId method, std::function<void(void*)> call);
  void Remove(const Object& owner, MethodId method);
  /// Removes the handlers of one owner, or all for null.
  void RemoveAll(const Object* owner);
  bool IsEmpty() const;
  void Call(void* arguments) const;

 private:
  struct List;
  std::shared_ptr<List> list;
};

}  // namespace detail

/// Calls its handlers in the order in which they subscribed. While it is calling, handlers may be added (they wait for
/// the next call) or removed (they are not called), and the event itself may be destroyed. An exception from a handler
/// goes to the caller. `Event<Damage&>` lets handlers change the argument. A copy of an event has no handlers.
///
/// A handler is a method of its owner or any callable, may leave out all the arguments, and may return a Task.
template <class... Args>
class Event {
 public:
  /// The handler is dropped when its owner is destroyed.
  template <class Owner, class Handler>
  Subscription Subscribe(Owner* owner, Handler handler) {
    return Add(&detail::ObjectOf(*owner), owner, std::move(handler));
  }
  /// Without an owner, the handler stays until it is disposed or the event goes.
  template <class Handler>
  Subscription Subscribe(Handler handler) {
    return Add(nullptr, static_cast<Object*>(nullptr), std::move(handler));
  }

  /// Removes the latest subscription of this method of this owner, if there is one.
  template <class Owner, class Method>
    requires std::is_member_function_pointer_v<Method>
  void Unsubscribe(Owner* owner, Method method) {
    handlers.Remove(detail::ObjectOf(*owner), detail::IdOf(method));
  }
  template <class Owner>
  void UnsubscribeAll(Owner* owner) {
    handlers.RemoveAll(&detail::ObjectOf(*owner));
  }
  void Clear() { handlers.RemoveAll(nullptr); }
  bool HasHandlers() const { return !handlers.IsEmpty(); }

  void operator()(const Args&... args) const {
    Arguments arguments(args...);
    handlers.Call(&arguments);
  }

 private:
  using Arguments = std::tuple<const Args&...>;

  template <class Owner, class Handler>
  Subscription Add(const Object* object, Owner* owner, Handler handler) {
    const detail::MethodId id = detail::IdOf(handler);
    return handlers.Add(object, id, [owner, handler = std::move(handler)](void* arguments) mutable {
      std::apply([&](auto&... args) { (void)detail::CallHandler(owner, handler, args...); },
                 *static_cast<Arguments*>(arguments));
    });
  }

  detail::Handlers handlers;
};
