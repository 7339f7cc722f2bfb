#include "platform/core/cancel.h"

#include <algorithm>
#include <map>
#include <utility>
#include <vector>

#include "platform/core/log.h"

/// A linked state only watches the states that it follows. They in turn own it for as long as it has callbacks, so that
/// these are called even when no token for it is left, as happens to `(a | b).OnCancel(...).Keep()`.
struct detail::CancelState {
  using Anchor = std::shared_ptr<CancelState>;
  struct Link {
    std::weak_ptr<CancelState> followed;
    uint64_t id;
  };

  ~CancelState() { Unlink(); }

  /// The caller holds a share of the state.
  void Withdraw(uint64_t id) {
    // Extracted first: destroying the callback may withdraw others from the same map.
    const auto callback = callbacks.extract(id);
    if (const auto held = callbacks.empty() ? anchor.lock() : nullptr) held->reset();
  }

  void Unlink() {
    for (const Link& link : std::exchange(links, {})) {
      if (const auto followed = link.followed.lock()) followed->Withdraw(link.id);
    }
  }

  bool cancelled = false;
  uint64_t nextId = 0;
  std::map<uint64_t, std::function<void()>> callbacks;
  std::vector<Link> links;
  /// Shared by the links' callbacks.
  std::weak_ptr<Anchor> anchor;
};

namespace {

uint64_t AddCallback(const std::shared_ptr<detail::CancelState>& state, std::function<void()> callback) {
  if (const auto anchor = state->anchor.lock()) *anchor = state;
  state->callbacks.emplace_hint(state->callbacks.end(), state->nextId, std::move(callback));
  return state->nextId++;
}

// Takes its own share of the state, because a callback may destroy the source.
void CancelNow(std::shared_ptr<detail::CancelState> state) {
  if (!state || std::exchange(state->cancelled, true)) return;
  state->Unlink();
  while (!state->callbacks.empty()) {
    const auto first = state->callbacks.extract(state->callbacks.begin());
    Guarded("a cancellation callback", first.mapped());
  }
}

}  // namespace

bool IsCancellation(const std::exception_ptr& error) {
  return error && *error.__cxa_exception_type() == typeid(Cancelled);
}

CancelRegistration& CancelRegistration::operator=(CancelRegistration&& other) noexcept {
  if (this != &other) {
    Dispose();
    state = std::move(other.state);
    id = other.id;
  }
  return *this;
}

void CancelRegistration::Dispose() {
  if (const auto held = std::move(state)) held->Withdraw(id);
}

bool CancelToken::IsCancelled() const { return state && state->cancelled; }

void CancelToken::ThrowIfCancelled() const {
  if (IsCancelled()) throw Cancelled();
}

CancelRegistration CancelToken::OnCancel(std::function<void()> callback) const {
  CancelRegistration registration;
  if (IsCancelled()) {
    callback();
  } else if (state) {
    registration.state = state;
    registration.id = AddCallback(state, std::move(callback));
  }
  return registration;
}

CancelToken CancelToken::AlreadyCancelled() {
  const CancelSource source;
  source.Cancel();
  return source.Token();
}

CancelToken operator|(const CancelToken& a, const CancelToken& b) {
  if (!a.state || a.state == b.state) return b;
  return b.state ? CancelSource::Linked({a, b}).Token() : a;
}

CancelSource::CancelSource() { token.state = std::make_shared<detail::CancelState>(); }

CancelSource CancelSource::Linked(std::initializer_list<CancelToken> tokens) {
  CancelSource source;
  const std::shared_ptr<detail::CancelState>& state = source.token.state;
  const auto anchor = std::make_shared<detail::CancelState::Anchor>();
  state->anchor = anchor;
  const auto follow = [anchor, weak = std::weak_ptr(state)] { CancelNow(weak.lock()); };
  for (const CancelToken& token : tokens) {
    if (token.state) state->links.push_back({token.state, AddCallback(token.state, follow)});
  }
  if (std::ranges::any_of(tokens, &CancelToken::IsCancelled)) source.Cancel();
  return source;
}

void CancelSource::Cancel() const { CancelNow(token.state); }

CancelToken CancelSource::Renew() {
  const CancelSource old = std::exchange(*this, CancelSource());
  const CancelToken fresh = token;
  old.Cancel();
  return fresh;
}
