#pragma once

#include <vector>

#include "platform/core/event.h"
#include "platform/time/time_span.h"

/// One token for all the pending steps of its owner, which ends them together when any linked token is cancelled.
/// It is renewed for each use:
///
///     co_await Delay(windUp, handler.Renew({DestroyToken(), vitals->DeadCancellationTokenRef()}).Token());
class TokenCancellationHandler {
 public:
  TokenCancellationHandler() = default;
  TokenCancellationHandler(const TokenCancellationHandler&) = delete;
  ~TokenCancellationHandler() { Dispose(); }

  /// Throws once the handler is disposed.
  CancelToken Token() const;
  bool IsDisposed() const { return _isDisposed; }

  /// A token that is cancelled already cancels the handler at once.
  TokenCancellationHandler& AddToken(const std::vector<CancelToken>& tokens);
  /// Ends the steps of the last use, without `OnCanceled`, and drops its links. A running timeout goes on.
  TokenCancellationHandler& Renew(const std::vector<CancelToken>& tokens = {});
  /// In real time. It replaces an earlier one.
  TokenCancellationHandler& SetTimeout(TimeSpan timeout);
  TokenCancellationHandler& CancelTaskPending();
  void CancelSafe();
  /// Drops the links without cancelling. From here on the handler does nothing.
  void Dispose();

  /// At most once for each use.
  Event<> OnCanceled;

 private:
  CancelSource _cts;
  CancelSource _timeoutCts;
  std::vector<CancelRegistration> _registrations;
  bool _isDisposed = false;
};
