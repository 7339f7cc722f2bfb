/*
 * Gives an enemy a string of melee strikes, a weapon that hurts by touch, and a blast at death.
 * The action times the strikes and turns him when the animation sends its event. The weapon works
 * apart from it: its hit boxes report touches, and the box that was touched decides which damage
 * bonus applies.
 */
#include "ai/abilities/death_blast.h"
#include "ai/enemies/enemy_1002.h"
#include "combat/weapons/damage_on_touch.h"
#include "config/enemies/enemy_configs.h"

/// The furnace butcher's three strikes, between which he turns to the hero.
class AI2105MeleeAction : public AI1002MeleeAction {
 public:
  static constexpr const char* CHECK_HERO_POS = "check_pos";

  // A fixed length, not read from the clip, so a retimed animation needs a new number here.
  float TimeToCompleteAnimation() const override { return 3.167f; }

  void AnimationStateOnEvent(TrackEntry& trackEntry, const AnimationEvent& event) override {
    AI1002MeleeAction::AnimationStateOnEvent(trackEntry, event);
    if (event.name == CHECK_HERO_POS) FacingTarget();
  }
};
REGISTER_TYPE(AI2105MeleeAction)

/// His cleaver. The first hit box is that of the opening strikes, the second that of the finisher.
class MeleeWeapon2105 : public Component {
 public:
  void OnCreate() override {
    agent = GetComponentInParent<Character>();
    // A list set in the template wins; the search of the children fills only an empty one. Order
    // carries meaning, since index 0 and index 1 get different bonuses, and boxes after the second
    // are not listened to.
    if (damageOnTouch.empty()) damageOnTouch = agent->GetComponentsInChildren<DamageOnTouch>(Inactive::Include);
    if (!damageOnTouch.empty()) damageOnTouch[0]->OnTriggerEnter().Subscribe(this, &MeleeWeapon2105::HandleOnTouch0);
    if (damageOnTouch.size() > 1) damageOnTouch[1]->OnTriggerEnter().Subscribe(this, &MeleeWeapon2105::HandleOnTouch2);
  }

 private:
  void HandleOnTouch0(Collider2D& other) { Strike(other, &Enemy2105Config::damageStrike1); }
  void HandleOnTouch2(Collider2D& other) { Strike(other, &Enemy2105Config::damageStrike3); }

  // `bonus` names the config field to read, and `*config.*bonus` means `(*config).*bonus`. A bonus
  // of 0.2 passes 1.2 to `StrikeWith`. A touch that is not the hero's, or a missing tuning, does
  // nothing.
  void Strike(const Collider2D& other, float Enemy2105Config::* bonus) const {
    const Ref<Character> hero = HeroOf(other);
    if (hero && IsTuned(*this, config.get())) StrikeWith(1 + *config.*bonus, agent, hero);
  }

  std::vector<Ref<DamageOnTouch>> damageOnTouch;
  std::shared_ptr<const Enemy2105Config> config;
  FIELDS(MeleeWeapon2105, damageOnTouch, config)

  Ref<Character> agent;
};
REGISTER_COMPONENT(MeleeWeapon2105)

class AI2105Death : public AIExplodingDeath {};
REGISTER_TYPE(AI2105Death)

class Enemy2105Explosion : public TunedDeathBlast<Enemy2105Config> {};
REGISTER_COMPONENT(Enemy2105Explosion)
