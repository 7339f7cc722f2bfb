/*
 * Builds tweens that change a transform's position, scale or angles over time. A `Property` names
 * the getter and setter, and a small function turns the start value and the eased progress into
 * the value to set. `Drive` joins the two and hands them to `Tweens::Start`. The public functions
 * pick a property and a function, while the punches share one damped swing that ends where it
 * began.
 */
#include "platform/scene/transform.h"
#include "platform/tween/tween.h"

namespace {

/// One of a transform's vectors.
struct Property {
  Vec3 (Transform::*get)() const;
  void (Transform::*set)(Vec3);
};

constexpr Property kPosition{&Transform::Position, &Transform::SetPosition};
constexpr Property kLocalPosition{&Transform::LocalPosition, &Transform::SetLocalPosition};
constexpr Property kScale{&Transform::LocalScale, &Transform::SetLocalScale};
constexpr Property kAngles{&Transform::LocalEulerAngles, &Transform::SetLocalEulerAngles};

/// `valueAt` is given the value at the start and the eased progress.
Tween Drive(Ref<Transform> target, Property property, float seconds, std::function<Vec3(Vec3, float)> valueAt) {
  // The start value is read when `Start` calls the outer function, not when this line builds it.
  // The inner function then keeps it, so later steps do not build on values the tween itself has
  // set.
  return Tweens::Start(target, seconds, [=] {
    return [=, from = ((*target).*property.get)()](float share) { ((*target).*property.set)(valueAt(from, share)); };
  });
}

auto Towards(Vec3 to) {
  // Not clamped, so an ease that overshoots carries through: from 0 to 10, a share of 1.1 gives
  // 11.
  return [to](Vec3 from, float share) { return from * (1 - share) + to * share; };
}

auto By(Vec3 change) {
  return [change](Vec3 from, float share) { return from + change * share; };
}

Tween Punch(Ref<Transform> target, Property property, Vec3 punch, float seconds, int vibrato, float elasticity) {
  // Counts half waves. A vibrato of 10 over 0.5 seconds gives 5. A whole number brings the sine
  // back to zero at the end, and the minimum of 2 leaves room for one swing each way.
  const float swings = std::max(2.0f, std::round(vibrato * seconds));
  const auto swing = [=](Vec3 from, float share) {
    if (share <= 0 || share >= 1) return from;
    // With 2 swings the first peak is at share 0.25, where this is 0.75 / 0.75 = 1. At the second
    // peak, share 0.75, it has dropped to a third.
    const float strength = std::min(1.0f, (1 - share) / (1 - 0.5f / swings));  // full until the first peak
    const float wave = std::sin(share * swings * Math::kPi) * strength;
    // Elasticity scales just the swings against `punch`; at 0 the value does not pass the start on
    // that side.
    return from + punch * (wave < 0 ? wave * Math::Clamp01(elasticity) : wave);
  };
  // Linear, because `swing` shapes the motion itself and another ease would shift its peaks.
  return Drive(target, property, seconds, swing).SetEase(Ease::Linear);
}

}  // namespace

namespace Tweens {

Tween Number(Ref<const Object> target, double from, double to, float seconds, std::function<void(double)> show) {
  return To(std::move(target), [from] { return from; }, std::move(show), to, seconds);
}

Tween Move(Ref<Transform> target, Vec3 to, float seconds) { return Drive(target, kPosition, seconds, Towards(to)); }

Tween LocalMove(Ref<Transform> target, Vec3 to, float seconds) {
  return Drive(target, kLocalPosition, seconds, Towards(to));
}

Tween LocalMoveBy(Ref<Transform> target, Vec3 offset, float seconds) {
  return Drive(target, kLocalPosition, seconds, By(offset));
}

Tween Scale(Ref<Transform> target, Vec3 to, float seconds) { return Drive(target, kScale, seconds, Towards(to)); }

Tween Scale(Ref<Transform> target, float to, float seconds) { return Scale(target, Vec3(to), seconds); }

Tween Rotate(Ref<Transform> target, float degrees, float seconds) {
  return Drive(target, kAngles, seconds, [degrees](Vec3 from, float share) {
    // The difference is added to the start angle, so the end can lie outside one turn: 350 plus a
    // difference of 20 ends at 370.
    return from + Vec3(0, 0, Math::DeltaAngle(from.z, degrees) * share);
  });
}

Tween PunchPosition(Ref<Transform> target, Vec3 punch, float seconds, int vibrato, float elasticity) {
  return Punch(target, kLocalPosition, punch, seconds, vibrato, elasticity);
}

Tween PunchScale(Ref<Transform> target, Vec3 punch, float seconds, int vibrato, float elasticity) {
  return Punch(target, kScale, punch, seconds, vibrato, elasticity);
}

Tween PunchRotation(Ref<Transform> target, Vec3 degrees, float seconds, int vibrato, float elasticity) {
  return Punch(target, kAngles, degrees, seconds, vibrato, elasticity);
}

}  // namespace Tweens
