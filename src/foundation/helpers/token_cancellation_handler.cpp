/*
 * Ties one token to several outside tokens and a timeout, which all end in CancelSafe. Renew swaps
 * in a fresh source for the next use, and Dispose shuts the handler for good.
 */
#include "foundation/helpers/token_cancellation_handler.h"

#include "foundation/pools/release_event.h"
#include "platform/core/wait.h"

CancelToken TokenCancellationHandler::Token() const {
  if (_isDisposed) throw ObjectDisposedError("TokenCancellationHandler");
  return _cts.Token();
}

TokenCancellationHandler& TokenCancellationHandler::AddToken(const std::vector<CancelToken>& tokens) {
  // Linking a token twice, or the handler's own, is harmless: CancelSafe acts once.
  for (const CancelToken& token : tokens) {
    if (!_isDisposed && token.CanBeCancelled()) _registrations.push_back(token.OnCancel([this] { CancelSafe(); }));
  }
  return *this;
}

TokenCancellationHandler& TokenCancellationHandler::Renew(const std::vector<CancelToken>& tokens) {
  if (_isDisposed) return *this;
  // The old links go first, so that a token from the last use cannot cancel the new one.
  _registrations.clear();
  _cts.Renew();
  return AddToken(tokens);
}

TokenCancellationHandler& TokenCancellationHandler::SetTimeout(TimeSpan timeout) {
  if (_isDisposed) return *this;
  const CancelToken stopped = _timeoutCts.Renew();
  const auto expire = [this, stopped] {
    if (!stopped.IsCancelled()) CancelSafe();
  };
  CallAfter(static_cast<float>(timeout.TotalSeconds()), stopped, expire, TimeKind::Real);
  return *this;
}

TokenCancellationHandler& TokenCancellationHandler::CancelTaskPending() {
  CancelSafe();
  return *this;
}

void TokenCancellationHandler::CancelSafe() {
  if (_isDisposed || _cts.IsCancelled()) return;
  // Cancelling before the event lets the guard above stop a listener that calls back in.
  _cts.Cancel();
  OnCanceled();
}

void TokenCancellationHandler::Dispose() {
  _isDisposed = true;
  // The callbacks hold this, so their links must go before the object does.
  _registrations.clear();
  OnCanceled.Clear();
  _timeoutCts.Cancel();
}
