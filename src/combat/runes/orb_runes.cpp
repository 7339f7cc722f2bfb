/*
 * Runes about the wearer's orbs. One keeps up a number of basic orbs and sets their damage and
 * cooldown as they appear; the others pick out orb hits for HitBonusRune to strengthen. OrbCreated
 * may tell of another agent's orb, so its handlers check the owner before they touch anything.
 */
#include <set>

#include "combat/actors/character.h"
#include "combat/boons/elemental_abilities.h"
#include "combat/boons/orbs/basic_orb.h"
#include "combat/boons/orbs/orb_controller.h"
#include "combat/boons/orbs/orb_placeholder.h"
#include "combat/runes/damage_runes.h"
#include "combat/vitals/orb_damage.h"
#include "domain/messages/boon_messages.h"
#include "domain/messages/combat_messages.h"
#include "foundation/math/random_utils.h"
#include "platform/core/bus.h"
#include "platform/core/wait.h"

/// Orbs without an element circle the wearer.
class RunePassive6 : public BaseRunePassive {
  static constexpr float kStartDelay = 1;
  static constexpr float kPerkDelay = 0.1f;  // lets the boon manager take the perk first

  // Subscribes before the first wait, so that orbs made in the meantime, and those that FillTo
  // asks for, get this rune's damage and cooldown.
  Task<> OnApplyPassive() override {
    Bus::Subscribe<OrbCreated>(this, &RunePassive6::OnOrbCreated);
    Bus::Subscribe<BoonPerk>(this, &RunePassive6::OnBoonPerk);
    orbs = Agent->GetComponentInChildren<OrbController>();
    co_await Delay(kStartDelay, DisableToken());
    // The ability's maximum replaces the rune's own number; the two are not added up.
    const auto dosage = FindAbility<AddDosage52Ability>(Agent);
    FillTo(dosage ? dosage->MaxOrbs : GetWhole("number"));
  }

  Task<> OnBoonPerk() {
    co_await Delay(kPerkDelay, DisableToken());
    if (const auto dosage = FindAbility<AddDosage52Ability>(Agent)) FillTo(dosage->MaxOrbs);
  }

  void FillTo(int count) {
    // Orbs on their way count too, or two calls close together would ask for the same ones twice.
    // For a count of 5 with 2 present and 1 coming, 2 are added. A surplus is left alone.
    const int missing = count - orbs->GetOrbCount(OrbType::Basic) - orbs->GetComingOrbCount(OrbType::Basic);
    if (missing > 0) orbs->Initialize(OrbType::Basic, missing);
  }

  void OnOrbCreated(const OrbCreated& message) {
    const Ref<BasicOrb> orb = message.orb.As<BasicOrb>();
    if (!orb || !IsWearer(orb->GetOwner())) return;
    orb->DmgPercent = GetValue("damage");
    orb->Cooldown = GetValue("time_cooldown");
  }

  Ref<OrbController> orbs;
};
REGISTER_COMPONENT(RunePassive6)

/// An orb's hit may be a stronger one.
class RunePassive7 : public HitBonusRune {
  bool Strengthens(const Damage& hit) override {
    // The roll is made for orb hits only, as the check before it cuts the others off.
    return Utils::IsOrbDamage(hit) && MathUtils::RandomRate(GetValue("rate"));
  }
};
REGISTER_COMPONENT(RunePassive7)

/// Orbs hurt an enemy more once they have met it.
class RunePassive15 : public HitBonusRune {
  Task<> OnApplyPassive() override {
    Bus::Subscribe<UnitKilled>(this, [this](const UnitKilled& message) {
      // Forgetting the victim keeps the set small, and an enemy that came back under the same id
      // would start as unmet.
      if (IsWearer(message.killer)) enemies_Id.erase(message.victim->GetInstanceID());
    });
    return HitBonusRune::OnApplyPassive();
  }

  bool Strengthens(const Damage& hit) override {
    // The insert both asks and remembers: the first orb hit on an enemy stores its id and gets no
    // bonus, later ones find it there and do. Asking twice about one hit would therefore spoil the
    // answer.
    return Utils::IsOrbDamage(hit) && !enemies_Id.insert(hit.Target->GetInstanceID()).second;
  }

  std::set<int> enemies_Id;
};
REGISTER_COMPONENT(RunePassive15)

/// The wearer's orbs are faster, bigger and stronger.
class RunePassive16 : public HitBonusRune {
  Task<> OnApplyPassive() override {
    Bus::Subscribe<OrbCreated>(this, [this](const OrbCreated& message) {
      if (IsWearer(message.orb->GetOwner())) Grow(*message.orb);
    });
    OrbController& orbs = *Agent->GetComponentInChildren<OrbController>();
    // This multiplies what is there, so 20 gives 1.2 times the speed, and a second run would
    // compound it. Grow sets an absolute scale and can be repeated on the same orb.
    orbs.orbitSpeed *= 1 + GetValue("move_speed") / 100;
    // A resumed run may have its orbs back already.
    for (const Ref<OrbPlaceholder>& place : orbs.GetPlaces()) {
      if (place->Orb) Grow(*place->Orb);
    }
    return HitBonusRune::OnApplyPassive();
  }

  bool Strengthens(const Damage& hit) override { return Utils::IsOrbDamage(hit); }

  void Grow(const OrbBase& orb) { orb.GetTransform().SetLocalScale(Vec3(1 + GetValue("scale") / 100)); }
};
REGISTER_COMPONENT(RunePassive16)
