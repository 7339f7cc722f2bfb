/*
 * Runes that raise the wearer's damage by hooking events of its vitals while a hit is being worked
 * out. HitBonusRune asks its subclass whether a hit qualifies and adds percent points to the hit
 * itself, while ElementBonusRune lets its subclass change a running bonus that counts in
 * fractions. The subclasses here hold no state, so a hit is judged by its own fields, its target
 * and, for one rune, a roll.
 */
#include "combat/runes/damage_runes.h"

#include <fmt/format.h>

#include "combat/actors/character.h"
#include "combat/status/character_status_applier.h"
#include "combat/vitals/agent_vitals.h"
#include "foundation/logging/debug.h"
#include "foundation/math/random_utils.h"

namespace {

// A target that is not a Character, is dead or has no status applier counts as not having the
// status.
bool LivesWith(const Ref<IAgent>& target, StatusIdentifier status) {
  const Ref<Character> character = target.As<Character>();
  return character && !character->vitals->IsDead && character->statusApplier &&
         character->statusApplier->HasStatusEffect(status);
}

}  // namespace

Task<> HitBonusRune::OnApplyPassive() {
  hooks += Agent->vitals->OnBeforeDealDamageOther.Subscribe(this, [this](Damage& hit) {
    if (Strengthens(hit)) hit.BonusBoonDamage += GetValue("damage_bonus");
  });
  return {};
}

/// A weakened target takes more.
class RunePassive23 : public HitBonusRune {
  bool Strengthens(const Damage& hit) override {
    // Health is compared as a fraction: a setting of 30 becomes 0.3, and a target right at the
    // threshold still qualifies.
    return hit.Target->Vitals()->GetHealthPercent() <= GetValue("hp_thresold") / 100;
  }
};
REGISTER_COMPONENT(RunePassive23)

/// A rune that adds to the boon bonus inside the damage formula, where 0.2 is 20 %.
class ElementBonusRune : public BaseRunePassive {
 protected:
  virtual void OnBeforeApplyDamage(Damage& hit, float& bonus) = 0;

 private:
  Task<> OnApplyPassive() override {
    hooks += Agent->vitals->OnBeforeApplyDamage.Subscribe(this, &ElementBonusRune::OnBeforeApplyDamage);
    return {};
  }
};

/// A tick of fire or poison may flare.
class RunePassive4 : public ElementBonusRune {
  void OnBeforeApplyDamage(Damage& hit, float& bonus) override {
    if (!hit.IsDOT || (hit.Element != DamageType::Fire && hit.Element != DamageType::Poison)) return;
    // The setting is the whole damage, not the extra: 150 gives (150 - 100) / 100 = 0.5, and 100
    // adds nothing. The roll comes after the filter, so other hits never roll.
    if (MathUtils::RandomRate(GetValue("rate"))) bonus += (GetValue("damage_increase") - 100) / 100;
  }
};
REGISTER_COMPONENT(RunePassive4)

/// Lightning hurts the slowed more.
class RunePassive12 : public ElementBonusRune {
  void OnBeforeApplyDamage(Damage& hit, float& bonus) override {
    if (hit.Element == DamageType::Lightning && LivesWith(hit.Target, StatusIdentifier::Slow)) {
      bonus += GetValue("damage_bonus") / 100;
    }
  }
};
REGISTER_COMPONENT(RunePassive12)

/// The poisoned burn worse.
class RunePassive13 : public ElementBonusRune {
  void OnBeforeApplyDamage(Damage& hit, float& bonus) override {
    // Only ticks count here, whereas RunePassive12 takes any lightning hit.
    if (!hit.IsDOT || hit.Element != DamageType::Fire || !LivesWith(hit.Target, StatusIdentifier::Poison)) return;
    bonus += GetValue("damage_bonus") / 100;
    Debug::Log(fmt::format("Add Damage Bonus Fire when Target has Poison: {}", bonus));
  }
};
REGISTER_COMPONENT(RunePassive13)
