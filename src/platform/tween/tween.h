#pragma once

#include <functional>
#include <memory>

#include "platform/core/ref.h"
#include "platform/core/task.h"
#include "platform/math/color.h"
#include "platform/math/vector.h"
#include "platform/tween/ease.h"

class Transform;

namespace detail {
struct TweenState;
}

enum class LoopType { Restart, Yoyo };

/// A handle to a change that runs by itself from the end of this frame on. Dropping the handle does not stop it; the
/// end of its target, or of its target's rental from a pool, does. An empty or finished handle ignores every call.
///
///     co_await Tweens::Scale(panel, 1, 0.2f).SetEase(Ease::OutBack).SetUnscaled();
class Tween {
 public:
  static constexpr int kForever = -1;

  Tween() = default;
  explicit Tween(std::shared_ptr<detail::TweenState> state) : state(std::move(state)) {}

  /// `OutQuad` unless set.
  Tween SetEase(Ease ease) const;
  /// Any curve from 0 to 1.
  Tween SetEase(std::function<float(float)> curve) const;
  Tween SetDelay(float seconds) const;
  /// Runs on while the game is paused.
  Tween SetUnscaled(bool unscaled = true) const;
  /// `passes` counts the first too. A sequence can only restart.
  Tween SetLoops(int passes, LoopType type = LoopType::Restart) const;
  /// Not called for a tween that is killed.
  Tween OnComplete(std::function<void()> callback) const;
  /// Kills it when the token is cancelled.
  Tween Until(const CancelToken& token) const;

  bool IsActive() const;
  /// Stops it where it is.
  void Kill() const;
  /// Jumps to its end and calls `OnComplete`.
  void Complete() const;

  /// Succeeds when the tween completes or is killed by hand. Ends cancelled when a token or the target's end stops it.
  Task<> AsTask(const CancelToken& token = {}) const;
  Task<> operator co_await() const { return AsTask(); }

 protected:
  friend class TweenSequence;
  std::shared_ptr<detail::TweenState> state;
};

/// Tweens that run one after another or side by side, on the sequence's clock. Each starts from what it then finds.
class TweenSequence : public Tween {
 public:
  using Tween::Tween;

  /// After all that came before.
  TweenSequence Append(const Tween& tween) const;
  /// Together with the one that was appended last.
  TweenSequence Join(const Tween& tween) const;
  TweenSequence Insert(float time, const Tween& tween) const;
  TweenSequence AppendInterval(float seconds) const;
  TweenSequence AppendCallback(std::function<void()> callback) const;
};

namespace Tweens {

/// What all the others are made of: once the tween starts, `begin` gives the function that shows its eased progress.
Tween Start(Ref<const Object> target, float seconds, std::function<std::function<void(float)>()> begin);
TweenSequence Sequence(Ref<const Object> target);

/// Takes a number, vector or colour from what `get` gives at the start to `to`.
template <class Value, class Get, class Set>
Tween To(Ref<const Object> target, Get get, Set set, Value to, float seconds) {
  return Start(std::move(target), seconds, [=]() -> std::function<void(float)> {
    return [=, from = Value(get())](float share) { set(share == 1 ? to : Value(from + (to - from) * share)); };
  });
}

/// Reports a number as it runs. It is a double, so that large amounts count up exactly.
Tween Number(Ref<const Object> target, double from, double to, float seconds, std::function<void(double)> show);

Tween Move(Ref<Transform> target, Vec3 to, float seconds);
Tween LocalMove(Ref<Transform> target, Vec3 to, float seconds);
/// From where it is at the start, in its parent's space.
Tween LocalMoveBy(Ref<Transform> target, Vec3 offset, float seconds);
Tween Scale(Ref<Transform> target, Vec3 to, float seconds);
Tween Scale(Ref<Transform> target, float to, float seconds);
/// To a local angle about z, the short way round.
Tween Rotate(Ref<Transform> target, float degrees, float seconds);

/// A knock by `punch` that swings out and comes to rest where it began. `vibrato` is swings a second, and `elasticity`
/// how far, from 0 to 1, it swings back past the start.
Tween PunchPosition(Ref<Transform> target, Vec3 punch, float seconds, int vibrato = 10, float elasticity = 1);
Tween PunchScale(Ref<Transform> target, Vec3 punch, float seconds, int vibrato = 10, float elasticity = 1);
Tween PunchRotation(Ref<Transform> target, Vec3 degrees, float seconds, int vibrato = 10, float elasticity = 1);

/// For anything with a field `alpha` or `color`.
template <class T>
Tween Fade(Ref<T> target, float alpha, float seconds) {
  const auto field = [target]() -> float& {
    if constexpr (requires { target->alpha; }) {
      return target->alpha;
    } else {
      return target->color.a;
    }
  };
  return To(target, field, [field](float value) { field() = value; }, alpha, seconds);
}

template <class T>
Tween Tint(Ref<T> target, Color color, float seconds) {
  return To(
      target, [target] { return target->color; }, [target](Color value) { target->color = value; }, color, seconds);
}

/// Every tween of that target: of a transform, say, but not of the other components of its object.
void Kill(const Ref<const Object>& target);
void Complete(const Ref<const Object>& target);
bool IsTweening(const Ref<const Object>& target);

}  // namespace Tweens
