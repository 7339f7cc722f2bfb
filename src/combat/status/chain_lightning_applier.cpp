/*
 * Runs chain lightning from a source through a row of characters, one after another. The applier
 * loads the config and hands it to a Chain, which may strike a given first target and then hops to
 * the nearest one not yet struck, until the targets run out, the limit is reached or a shield
 * stops it. Each strike lowers the damage of the next and rolls the source's lightning boons.
 * Source and target can vanish during a wait, so they are tested again after spawns and delays
 * before they are used.
 */
#include "combat/status/chain_lightning_applier.h"

#include <algorithm>

#include "combat/actors/hero.h"
#include "combat/boons/boon_hits.h"
#include "combat/boons/boon_ids.h"
#include "combat/boons/duo_abilities.h"
#include "combat/boons/elemental_abilities.h"
#include "combat/effects/fx_wrapper.h"
#include "combat/effects/lightning_bolt.h"
#include "foundation/layers.h"
#include "foundation/logging/debug.h"
#include "platform/assets/assets.h"
#include "platform/core/wait.h"
#include "platform/math/random.h"

REGISTER_TYPE(ChainLightningConfig)

namespace {

constexpr const char* kBolt = "VFX_DashBoon_LightningBolt";
constexpr float kHopTime = 0.05f;
// Counted from the end of the hop, so a bolt that struck stays in view for about 0.15 seconds in
// all.
constexpr float kBoltLinger = 0.1f;
constexpr float kDoubleThunderDelay = 0.1f;
// The nearest few, some of which the chain may have struck already.
constexpr size_t kCandidates = 16;

// A chance of 25 succeeds when the draw is at most 0.25.
bool Roll(float percent) { return Random::Value() <= percent / 100; }

/// One chain, from its first hit to its last.
class Chain : public Object {
 public:
  Chain(Ref<IAgent> source, const ChainLightningConfig& config, CancelToken token)
      : source(std::move(source)), config(config), token(std::move(token)) {}

  Task<> Run(Ref<Character> firstEnemyTarget, bool lightningFromSource) {
    const auto overcharge = FindAbility<Overcharge54Ability>(source);
    const int maxTargets = config.maxTargets + (overcharge ? overcharge->MaxTargetsIncrease : 0);
    currentCenter = source->MidPosition();
    if (firstEnemyTarget && !co_await Begin(firstEnemyTarget, lightningFromSource)) co_return;
    // A first target that was struck counts towards the limit: with 4 targets and 2 more from the
    // boon, the loop runs from 1 to 5 and adds five hops. If it was not struck, the loop starts at
    // 0 and all six are left.
    for (int i = startIndex; i < maxTargets; ++i) {
      if (!co_await Hop(i)) break;
    }
  }

 private:
  /// Like `Hop`, it tells whether the chain goes on.
  Task<bool> Begin(Ref<Character> target, bool lightningFromSource) {
    // Listed even if it turns out to be dead already, so that no later hop comes back to it.
    hitTargets.push_back(target);
    previousTarget = target;
    currentCenter = target->MidPosition();
    Rental bolt;
    if (lightningFromSource) {
      // The request is tied to the target's death and may yield no bolt, which is why the bolt is
      // tested before it is aimed or given back. The strike does not depend on it.
      bolt = Rental(co_await PoolManager::CreateSpawnRequest(kBolt)
                        .SetPosition(currentCenter)
                        .SetCancellationToken(target->vitals->DeadCancellationTokenRef())
                        .CallRequest());
      if (!source || !target) co_return false;
      if (bolt) Aim(bolt, source->MidPosition(), *target);
    }
    // From whom the blow itself has killed it only sets out.
    const bool isInVain = !CanBeHurt(*target);
    const bool firstTargetBlocked = !isInVain && ShieldFaces(*target, source);
    if (!isInVain && !firstTargetBlocked) {
      Strike(target);
      startIndex = 1;
      co_await Delay(kHopTime, token);
    }
    GiveBack(bolt);
    if (firstTargetBlocked) Debug::Log("First target is blocked by shield");
    co_return !firstTargetBlocked;
  }

  Task<bool> Hop(int i) {
    const Ref<Character> target = NearestUnstruck(i == 0 ? config.firstRange : config.range);
    if (!target) co_return false;
    hitTargets.push_back(target);
    // A shield bearer struck from the front takes the damage but passes nothing on; struck from
    // behind, he lets the chain continue. The orientation is that of the last strike, so this must
    // be tested before the next one overwrites it.
    if (previousTarget && previousTarget->HasShieldBlock() && priviousOrientation == AttackOrientation::Front) {
      co_return false;
    }
    const Rental bolt(co_await PoolManager::Spawn(kBolt, {.position = currentCenter, .token = token}));
    if (!source || !target) co_return false;
    // Aimed before the shield is tested, so the bolt is seen to reach a target that blocks it.
    Aim(bolt, currentCenter, *target);
    // The shield is judged from where the source stands, not from the previous target that the
    // bolt comes from.
    if (!target->CanTakeDamageWithShield(source->MidPosition())) {
      GiveBack(bolt);
      Debug::Log(fmt::format("{} target is blocked by shield", i));
      co_return false;
    }
    previousTarget = target;
    currentCenter = target->MidPosition();
    Strike(target);
    co_await Delay(kHopTime, token);
    GiveBack(bolt);
    co_return true;
  }

  Ref<Character> NearestUnstruck(float radius) const {
    // A hero brings his own mask of targets; any other source searches the enemy layers.
    const Ref<Hero> hero = source.As<Hero>();
    std::vector<Ref<Character>> found =
        CharactersAround(currentCenter, radius, hero ? hero->TargetLayerMask : Layers::EnemiesMask, kCandidates);
    std::erase_if(found, [&](const Ref<Character>& other) {
      return !CanBeHurt(*other) || std::ranges::count(hitTargets, other) > 0;
    });
    return NearestTo(currentCenter, found);
  }

  void Strike(const Ref<Character>& target) {
    FXWrapper::ShowVFXZapEmitter(target);
    // The source's attack is the base and the current share goes in as the bonus. The attack is
    // read anew for every strike, so a change during the chain counts from the next one.
    Damage hit(source->Attributes()->GetAttack(), DamageType::Lightning, source, target,
               SourceDamageType::StatusEffect);
    hit.BonusDamage = currentDamage;
    priviousOrientation = target->vitals->TakeDamage(hit).orientation;
    ChainLightningApplier::FireLightningDuo62(source, target);
    ChainLightningApplier::PoisonLightningDuo65(source, target);
    // Not awaited, so the pause before a second thunderbolt does not hold up the next hop.
    ChainLightningApplier::ThunderStrike57(source, target).Forget();
    // With a bonus of 50 percent and a decrease of 20, the strikes go out with 0.5, 0.4 and 0.32.
    currentDamage *= 1 - config.damageDecreasePercent / 100;
  }

  static void Aim(const Rental& bolt, Vec3 start, const Character& target) {
    bolt->GetComponent<LightningBolt>()->SetEnds(start, target.MidPosition());
  }

  void GiveBack(const Rental& bolt) const {
    // The callback holds its own copy of the rental, because the caller's ends with the hop.
    if (bolt) CallAfter(kBoltLinger, token, [bolt] { PoolManager::Despawn(bolt); });
  }

  Ref<IAgent> source;
  ChainLightningConfig config;
  CancelToken token;
  std::vector<Ref<Character>> hitTargets;
  // Computed from the member above, so it must stay declared after config: members are initialised
  // in the order of their declaration.
  float currentDamage = config.bonusDamage / 100;
  Vec3 currentCenter{0};
  Ref<Character> previousTarget;
  AttackOrientation priviousOrientation = AttackOrientation::Front;
  int startIndex = 0;
};

void Thunder(const Ref<IAgent>& source, const Ref<IAgent>& target, float percent) {
  target->Vitals()->TakeDamage(BoonHit(source, target, DamageType::Lightning, percent, BoonIds::_57ThunderStrike));
}

}  // namespace

Task<> ChainLightningApplier::ApplyChainLightningStatusEffect(Ref<IAgent> agent, Ref<IAgent> firstTarget,
                                                              bool showZapOnSource, bool lightningFromSource,
                                                              CancelToken cancellationToken) {
  // The agent must be alive at the call, as its destroy token is taken before the first wait.
  const CancelToken token = cancellationToken | agent.GetObject()->DestroyToken();
  const auto config = co_await Assets::LoadAsync<ChainLightningConfig>(ChainLightningConfig::kKey);
  if (!agent) co_return;
  if (showZapOnSource && agent.Is<Character>()) FXWrapper::ShowVFXZapEmitter(agent, token);
  // The temporary pointer lives until the awaited run has ended, and so keeps the chain alive
  // across its waits.
  co_await std::make_shared<Chain>(agent, *config, token)->Run(firstTarget.As<Character>(), lightningFromSource);
}

Task<> ChainLightningApplier::ThunderStrike57(Ref<IAgent> source, Ref<IAgent> target) {
  const auto strike = FindAbility<ThunderStrike57Ability>(source);
  if (!strike || !Roll(strike->ThunderstruckChance)) co_return;
  FXWrapper::ShowFXThunderStrike57(target);
  Thunder(source, target, strike->ThunderstruckDamage);
  // These are rolled here again, so one strike of a chain can roll each duo twice: once for itself
  // and once for the thunder. The second thunderbolt rolls neither.
  FireLightningDuo62(source, target);
  PoisonLightningDuo65(source, target);

  const auto second = FindAbility<DoubleThunder58Ability>(source);
  // The second roll comes only after the first has succeeded: chances of 50 and 40 percent make
  // two bolts in 20 percent of the calls.
  if (!second || !Roll(second->DoubleThunderChance)) co_return;
  co_await Delay(kDoubleThunderDelay);
  if (!source || !target) co_return;
  FXWrapper::ShowFXThunderStrike58(target);
  Thunder(source, target, second->ThunderstruckDamage);
}

void ChainLightningApplier::FireLightningDuo62(const Ref<IAgent>& source, const Ref<IAgent>& target) {
  const auto duo = FindAbility<FireLightningDuo62Ability>(source);
  if (duo && Roll(duo->BurnChance)) Afflict(source, target, DamageType::Fire);
}

void ChainLightningApplier::PoisonLightningDuo65(const Ref<IAgent>& source, const Ref<IAgent>& target) {
  const auto duo = FindAbility<PoisonLightningDuo65Ability>(source);
  if (duo && Roll(duo->PoisonChance)) Afflict(source, target, DamageType::Poison);
}
