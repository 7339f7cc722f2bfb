/*
 * Hurts agents that touch the trap, at most once per cooldown for each life. OnStart fixes the
 * hero's damage and subscribes one handler to both entering and staying, and that handler decides
 * who is hit and how hard. OnEnable needs the attributes that OnBind looks up.
 */
#include "ai/traps/trap.h"

#include "combat/actors/base_enemy.h"
#include "combat/attributes/agent_attributes.h"
#include "combat/vitals/agent_vitals.h"
#include "config/enemies/enemy_configs.h"
#include "domain/run/battle_data.h"
#include "foundation/helpers/tags.h"
#include "platform/core/clock.h"
#include "platform/core/log.h"
#include "platform/core/scope.h"
#include "platform/physics/physics_2d.h"
#include "platform/scene/transform.h"

REGISTER_COMPONENT(Trap)

Vec3 Trap::MidPosition() const { return GetTransform().Position(); }

void Trap::Inject(Scope& scope) { battleData = scope.TryResolve<BattleData>(); }

void Trap::OnBind() {
  if (!attributes) attributes = GetComponent<AgentAttributes>();
  if (!vitals) vitals = GetComponent<AgentVitals>();
}

void Trap::OnEnable() { attributes->Initialize(); }

void Trap::OnStart() {
  const auto room = battleData ? battleData->GetCampaignData() : nullptr;
  // Worked out once, so a later change of room doesn't alter it. Without campaign data the basic
  // amount holds.
  damageToHeroAmount = room ? EnemyConfigBase::ScaledBy(*room, damageBasic) : damageBasic;

  TouchEvents<Collider2D>& touches = Physics2D::TouchesOf(Owner());
  touches.OnTriggerEnter.Subscribe(this, &Trap::HandleOnTouch);
  touches.OnTriggerStay.Subscribe(this, &Trap::HandleOnTouch);
}

void Trap::HandleOnTouch(Collider2D& other) {
  const bool isHero = other.Owner().tag == Tags::Player;
  if (!isHero && other.Owner().tag != Tags::Enemy) return;

  const Ref<IAgent> target = other.GetComponent<IAgent>();
  if (!target) return Log::Error("{} is in a trap, but is no agent", other.Owner().name);
  if (const Ref<BaseEnemy> enemy = target.As<BaseEnemy>(); enemy && enemy->enemyType == EnemyType::Boss) return;

  const Ref<AgentVitals> life = target->Vitals();
  const auto [last, isFirst] = _lifeIdToLastDamageTime.try_emplace(life->LifeId());
  // A new entry reads 0, which would look recent while the clock is still below the cooldown, so a
  // first touch skips the test. With a cooldown of 1, a hit at 10 allows the next at 11.
  if (!isFirst && Clock::Time() - last->second < cooldown) return;
  last->second = Clock::Time();

  // Enemies lose a share of their maximum, not of what is left: 10 percent of 200 makes 20.
  const float amount =
      isHero ? damageToHeroAmount : life->GetHealthMax() * static_cast<float>(damagePercentEnemy) / 100;
  life->TakeDamage(Damage(amount, DamageType::Kinetic, this, target, SourceDamageType::Trap));
}
