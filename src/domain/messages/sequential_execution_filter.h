#pragma once

#include "platform/core/bus.h"

/// A filter that passes every message on and ends when the handler behind it has.
template <class TMessage>
struct SequentialExecutionFilter : AsyncMessageFilter<TMessage> {
  SequentialExecutionFilter() : AsyncMessageFilter<TMessage>{HandleAsync} {}

  static Task<> HandleAsync(TMessage message, CancelToken token, AsyncMessageFilter<TMessage>::Next next) {
    co_await next(std::move(message), std::move(token));
  }
};
