#pragma once

#include <algorithm>
#include <functional>
#include <vector>

#include "platform/core/event.h"
#include "platform/core/global.h"
#include "platform/core/wait.h"

/// Stands between the bus and one handler, and passes on what it likes. Lower orders run first.
template <class Message>
struct MessageFilter {
  using Next = std::function<void(const Message&)>;
  std::function<void(const Message&, const Next&)> handle;
  int order = 0;
};

/// Stands between the bus and one awaited handler, and passes on what it likes. Lower orders run first.
template <class Message>
struct AsyncMessageFilter {
  using Next = std::function<Task<>(Message, CancelToken)>;
  std::function<Task<>(Message, CancelToken, Next)> handle;
  int order = 0;
};

namespace detail {

/// What an awaited publish collects from its handlers.
struct Delivery {
  CancelToken token;
  std::vector<Task<>> tasks;
};

template <class Message>
struct Channel : Event<Message, Delivery*> {};

template <class Filter>
typename Filter::Next Chain(typename Filter::Next next, std::vector<Filter> filters) {
  std::ranges::stable_sort(filters, {}, &Filter::order);
  for (auto filter = filters.rbegin(); filter != filters.rend(); ++filter) {
    next = [handle = filter->handle, next](const auto&... args) { return handle(args..., next); };
  }
  return next;
}

}  // namespace detail

/// Carries messages, by their type, from publishers to subscribers that do not know each other. Delivery is
/// immediate and follows the rules of Event.
///
///     Bus::Subscribe<KillAllEnemy>(this, &Gate::Open);
///     Bus::Publish(KillAllEnemy{});
namespace Bus {

template <class Message>
void Publish(const Message& message) {
  Global<detail::Channel<Message>>()(message, nullptr);
}

/// Calls every handler like Publish, and ends when the tasks of those that used SubscribeAsync have.
template <class Message>
Task<> PublishAsync(Message message, CancelToken token = {}) {
  detail::Delivery delivery{std::move(token)};
  Global<detail::Channel<Message>>()(message, &delivery);
  co_await WhenAll(delivery.tasks);
}

template <class Message, class Owner, class Handler>
Subscription Subscribe(Owner* owner, Handler handler) {
  return Global<detail::Channel<Message>>().Subscribe(
      owner, [owner, handler = std::move(handler)](const Message& message, detail::Delivery*) mutable {
        (void)detail::CallHandler(owner, handler, message);
      });
}

template <class Message, class Owner, class Handler>
Subscription Subscribe(Owner* owner, Handler handler, std::vector<MessageFilter<Message>> filters) {
  auto last = [owner, handler = std::move(handler)](const Message& message) mutable {
    (void)detail::CallHandler(owner, handler, message);
  };
  return Subscribe<Message>(owner, detail::Chain(std::move(last), std::move(filters)));
}

/// Without an owner, the handler stays until it is disposed.
template <class Message, class Handler>
Subscription Subscribe(Handler handler) {
  return Global<detail::Channel<Message>>().Subscribe(
      [handler = std::move(handler)](const Message& message, detail::Delivery*) mutable {
        (void)detail::CallHandler(static_cast<Object*>(nullptr), handler, message);
      });
}

/// The handler takes the message and the publisher's token, and returns the Task that PublishAsync waits for.
template <class Message, class Owner, class Handler>
Subscription SubscribeAsync(Owner* owner, Handler handler, std::vector<AsyncMessageFilter<Message>> filters = {}) {
  auto last = [self = Ref<Owner>(owner), handler = std::move(handler)](Message message,
                                                                       CancelToken token) mutable -> Task<> {
    // A filter may have waited.
    return self ? detail::CallHandler(self.Get(), handler, message, token) : Task<>();
  };
  return Global<detail::Channel<Message>>().Subscribe(
      owner,
      [chain = detail::Chain(std::move(last), std::move(filters))](const Message& message, detail::Delivery* delivery) {
        Task<> task = chain(message, delivery ? delivery->token : CancelToken());
        if (delivery) delivery->tasks.push_back(std::move(task));
      });
}

/// A filter that passes the messages for which the predicate holds.
template <class Message>
MessageFilter<Message> Where(std::function<bool(const Message&)> predicate, int order = 0) {
  return {[predicate = std::move(predicate)](const Message& message, const auto& next) {
            if (predicate(message)) next(message);
          },
          order};
}

}  // namespace Bus
