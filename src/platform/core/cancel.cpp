#include "platform/core/cancel.h"

#include <map>
#include <utility>
#include <vector>

#include "platform/core/log.h"

struct detail::CancelState {
  bool cancelled = false;
  uint64_t nextId = 0;
  std::map<uint64_t, std::function<void()>> callbacks;
  std::vector<CancelRegistration> links;
};

namespace {

// Takes its own share of the state, because a callback may destroy the source.
void CancelNow(std::shared_ptr<detail::CancelState> state) {
  if (!state || std::exchange(state->cancelled, true)) return;
  state->links.clear();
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
  // Extracted first: destroying the callback may withdraw others from the same map.
  if (const auto held = std::move(state)) const auto callback = held->callbacks.extract(id);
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
    registration.id = state->nextId++;
    state->callbacks.emplace_hint(state->callbacks.end(), registration.id, std::move(callback));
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
  const std::weak_ptr weak = source.token.state;
  for (const CancelToken& token : tokens) {
    auto link = token.OnCancel([weak] { CancelNow(weak.lock()); });
    source.token.state->links.push_back(std::move(link));
  }
  return source;
}

void CancelSource::Cancel() const { CancelNow(token.state); }

CancelToken CancelSource::Renew() {
  const CancelSource old = std::exchange(*this, CancelSource());
  const CancelToken fresh = token;
  old.Cancel();
  return fresh;
}
