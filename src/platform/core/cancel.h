#pragma once

#include <cstdint>
#include <exception>
#include <functional>
#include <initializer_list>
#include <memory>

/// What a cancelled wait throws. Uncaught, it ends a task quietly. It is deliberately no std::exception, so that
/// `catch (const std::exception&)` handles failures and lets cancellation pass.
struct Cancelled {};

bool IsCancellation(const std::exception_ptr& error);

namespace detail {
struct CancelState;
}

/// A callback waiting on a token. Destroying it withdraws the callback.
class [[nodiscard]] CancelRegistration {
 public:
  CancelRegistration() = default;
  CancelRegistration(CancelRegistration&& other) noexcept = default;
  CancelRegistration& operator=(CancelRegistration&& other) noexcept;
  ~CancelRegistration() { Dispose(); }

  void Dispose();
  /// Leaves the callback with the token for as long as anything can cancel it.
  void Keep() { state.reset(); }

 private:
  friend class CancelToken;
  std::shared_ptr<detail::CancelState> state;
  uint64_t id = 0;
};

/// Tells work that it is no longer wanted. The default token is never cancelled.
class CancelToken {
 public:
  CancelToken() = default;

  bool IsCancelled() const;
  bool CanBeCancelled() const { return state != nullptr; }
  void ThrowIfCancelled() const;
  /// Callbacks run inside Cancel(), oldest first; at once if the token is already cancelled.
  CancelRegistration OnCancel(std::function<void()> callback) const;

  static CancelToken AlreadyCancelled();
  /// A token that is cancelled when either is.
  friend CancelToken operator|(const CancelToken& a, const CancelToken& b);

 private:
  friend class CancelSource;
  std::shared_ptr<detail::CancelState> state;
};

/// Cancels the tokens that it hands out. Copies share them. Destroying a source does not cancel it.
class CancelSource {
 public:
  CancelSource();
  /// A source that is also cancelled by any of the tokens.
  static CancelSource Linked(std::initializer_list<CancelToken> tokens);

  CancelToken Token() const { return token; }
  bool IsCancelled() const { return token.IsCancelled(); }
  void Cancel() const;
  /// Cancels the tokens handed out so far and starts afresh. Returns the new token.
  CancelToken Renew();

 private:
  CancelToken token;
};
