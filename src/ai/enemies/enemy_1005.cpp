#include "ai/abilities/tuned_hits.h"
#include "ai/actions/skill_actions.h"
#include "ai/engine/brain.h"
#include "combat/actors/base_enemy.h"
#include "combat/vitals/agent_vitals.h"
#include "combat/weapons/damage_on_touch.h"
#include "config/enemies/enemy_configs.h"
#include "movement/body/character_actor.h"
#include "movement/states/character_state_controller.h"
#include "platform/core/log.h"
#include "platform/scene/transform.h"

/// The shield. It stops everything from the front but a status's ticks, and answers the third weapon hit in a row.
class Enemy1005Skill0 : public BaseSkill {
 public:
  static constexpr int kHitsToCounter = 3;

  void OnEnable() override { numberTakeDamage = 0; }
  void OnStart() override { character->vitals->OnCalculateTakeDamage.Subscribe(this, &Enemy1005Skill0::Block); }
  void SetData(std::function<void()> callback) { activeSkill = std::move(callback); }

 private:
  void Block(float& amount, Damage& hit) {
    const SourceDamageType kind = hit.SourceDamage.sourceType;
    const bool isAhead = character->characterActor->IsFacing(shield->Position(), hit.ImpactPosition);
    if (!isAhead || kind == SourceDamageType::StatusEffect) {
      numberTakeDamage = 0;
      return;
    }

    amount = 0;
    if (kind != SourceDamageType::Weapon || ++numberTakeDamage < kHitsToCounter) return;
    if (activeSkill) activeSkill();
    numberTakeDamage = 0;
  }

  Ref<Transform> shield;
  FIELDS(Enemy1005Skill0, shield)

  int numberTakeDamage = 0;
  std::function<void()> activeSkill;
};
REGISTER_COMPONENT(Enemy1005Skill0)

/// Throws back a hero who runs into the shield, unless he dashes through it.
class Enemy1005Skill0New : public MeleeWeapon {
 public:
  void KnockHero(const Character& hero) const {
    const auto states = hero.GetComponentInChildren<CharacterStateController>();
    if (hero.vitals->IsDead || agent->vitals->IsDead) return;
    if (agent->CanTakeDamageWithShield(hero.MidPosition()) || states->IsIn(StateRole::Dash)) return;
    if (states->IsIn(StateRole::ExternalForce)) return;  // He flies on past other bearers.

    states->ForceState(StateRole::ExternalForce);
    const Vec3 force = (characterActor->Forward() + hero.characterActor->Up()) * knockBackForce;
    hero.characterActor->GetRigidbodyComponent().AddForce(force, true);
  }

 private:
  void HandleOnTouch(Collider2D& other) override {
    const Ref<Character> hero = HeroOf(other);
    if (!hero) return;
    // Not one whom the shield meets as its bearer appears or turns.
    const float way = characterActor->Position().x - hero->characterActor->Position().x;
    if (hero->characterActor->Velocity().x * way > 0) KnockHero(*hero);
  }

  float knockBackForce = 70;
  FIELDS(Enemy1005Skill0New, knockBackForce)
};
REGISTER_COMPONENT(Enemy1005Skill0New)

/// The shield bearer stands his ground. He is slow to turn, which is the way past his shield.
class Enemy1005Skill0Action : public BaseSkillMeleeAction {
 public:
  static constexpr const char* kCounterParameter = "Attack1";

  void Initialize(Brain& owner) override {
    BaseSkillMeleeAction::Initialize(owner);
    _canFlip = _canActiveSkill = true;
    _skill = character->skills.empty() ? nullptr : character->skills.front().As<Enemy1005Skill0>();
    if (!_skill) Log::Error("The first skill of {} is no shield", owner.Owner().name);
    timeActiveSkill1 = character->GetAnimationDuration(AnimationType::attack_1);
    if (IsTuned(owner, config.get())) _cooldownConfig = config->attackCooldown;
    characterActor->SetKinematic(true);
  }

  void OnStart() override {
    BaseSkillMeleeAction::OnStart();
    characterActor->SetVelocity(Vec3(0));
    characterActor->SetKinematic(true);
    DetectTarget();
  }

  bool CanSkill() const override { return BaseSkillMeleeAction::CanSkill() && _canFlip; }

  void DoSkill() override {
    BaseSkillMeleeAction::DoSkill();
    if (_canFlip) {
      FacingTarget();
      CoolDownFlip().Forget();
    }
    if (_skill) {
      _skill->SetData([self = Ref(this)] {
        if (self) self->ActiveSkill();
      });
    }
  }

  /// Once raised, the guard stays up.
  void SetAnimation(bool play) override {
    if (play) BaseSkillMeleeAction::SetAnimation(true);
  }

 private:
  Task<> CoolDownFlip() {
    _canFlip = false;
    co_await DelayOnActor(characterActor, timeFlip, LifeToken());
    _canFlip = true;
  }

  void ActiveSkill() {
    if (!std::exchange(_canActiveSkill, false)) return;
    SetBoolAnimation(kCounterParameter, true);
    EndActiveSkill().Forget();
  }

  Task<> EndActiveSkill() {
    // Frozen, he has no time scale to divide by.
    const float timeScale = characterActor->timeScale > 0 ? characterActor->timeScale : 1;
    co_await DelayOnActor(characterActor, timeActiveSkill1 / timeScale, LifeToken());
    SetBoolAnimation(kCounterParameter, false);
    _canActiveSkill = true;
  }

  std::shared_ptr<const Enemy1005Config> config;
  float timeFlip = 2;  // from one turn to the next, at least
  FIELDS(Enemy1005Skill0Action, config, timeFlip)

  Ref<Enemy1005Skill0> _skill;
  float timeActiveSkill1 = 0;
  bool _canFlip = true;
  bool _canActiveSkill = true;
};
REGISTER_TYPE(Enemy1005Skill0Action)
