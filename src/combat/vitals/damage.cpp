/*
 * Builds the record of a hit. The short form and the one that turns an older hit into its outcome
 * both delegate to the full form, which fills the fields.
 */
#include "combat/vitals/damage.h"

#include "platform/scene/transform.h"

// The source is copied, not moved, because a neighbouring argument reads the same reference for
// the position, and the order in which arguments are evaluated is not fixed. Without a source the
// hit lands at the origin.
Damage::Damage(float damage, DamageType element, Ref<IAgent> source, Ref<IAgent> target, ::SourceDamage sourceDamage,
               bool canCirt, float critChance, bool isDodge, bool isDOT, float bonusDamage, std::string animationCast)
    : Damage(damage, Vec3(0), source ? source->MyTransform()->Position() : Vec3(0), element, source, std::move(target),
             sourceDamage, canCirt, critChance, isDodge, bonusDamage, std::move(animationCast)) {
  IsDOT = isDOT;
}

Damage::Damage(float damage, Vec3 pushVelocity, Vec3 impactPos, DamageType element, Ref<IAgent> source,
               Ref<IAgent> target, ::SourceDamage sourceDamage, bool canCirt, float critChance, bool isDodge,
               float bonusDamage, std::string animationCast)
    : AnimationCast(std::move(animationCast)),
      Source(std::move(source)),
      Target(std::move(target)),
      Value(damage),
      CanCirt(canCirt),
      PushVelocity(pushVelocity),
      Element(element),
      ImpactPosition(impactPos),
      SourceDamage(sourceDamage),
      CritChance(critChance),
      IsDodge(isDodge),
      BonusDamage(bonusDamage) {}

// The amount is final, so the crit chance goes back to 0 and the factor to 1. Fields that are not
// passed on, such as IsDOT, get their defaults.
Damage::Damage(float updatedDamage, bool canCirt, bool isDodge, const Damage& oldData)
    : Damage(updatedDamage, oldData.PushVelocity, oldData.ImpactPosition, oldData.Element, oldData.Source,
             oldData.Target, oldData.SourceDamage, canCirt, 0, isDodge, 1, oldData.AnimationCast) {}
