/*
 * Binds a consideration to one brain and turns its raw measurement into a score. Initialize has to
 * come before GetScore, which throws otherwise.
 */
#include "ai/engine/consideration_base.h"

#include "ai/engine/black_board.h"
#include "ai/engine/brain.h"
#include "platform/math/scalar.h"

std::shared_ptr<ConsiderationBase> ConsiderationBase::Clone() {
  return instantiatePerAgent ? ShallowClone(*this) : std::static_pointer_cast<ConsiderationBase>(shared_from_this());
}

void ConsiderationBase::Initialize(Brain& owner) {
  if (minRange >= maxRange) {
    throw std::logic_error("minRange of a consideration should always be less than its maxRange " + TypeNameOf(*this));
  }
  // These are set before OnInitialized, so an override can already read them.
  brain = owner;
  IsInitialized = true;
  characterActor = owner.characterActor;
  blackBoard = owner.GetComponent<BlackBoard>();
  OnInitialized();
}

void ConsiderationBase::UpdateRange(float min, float max) {
  // The check comes before the assignments, so a rejected range leaves the old one in place.
  if (min >= max) throw std::invalid_argument("minRange should be always less than maxRange " + TypeNameOf(*this));
  minRange = min;
  maxRange = max;
}

float ConsiderationBase::GetScore(const Ref<Component>& target) {
  if (!IsInitialized) {
    throw std::logic_error("Considerations should be initialized before being used. Initialize " + Name +
                           " before using it");
  }
  const float value = GetValue(target);
  // With a range of 10 to 30, a raw value of 15 enters the curve at 0.25.
  return score = ResponseCurve.Evaluate(Math::InverseLerp(minRange, maxRange, value));
}
