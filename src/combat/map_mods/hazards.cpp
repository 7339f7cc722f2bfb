/*
 * Drops bombs and lightning on marked places of the current room, over and over. Each modifier
 * starts an endless loop from `OnApplyPassive`, bound to its `DisableToken()`, that waits out a
 * cooldown and then asks the map for places. The bomb loop lets its bombs go and carries on, while
 * the thunder loop waits for a whole wave to end because the waves share their indicators.
 */
#include "combat/actors/lifetime_actor.h"
#include "combat/attributes/agent_attributes.h"
#include "combat/boons/boon_hits.h"
#include "combat/damage/damagable_object.h"
#include "combat/effects/fx_wrapper.h"
#include "combat/map_mods/base_map_mod.h"
#include "combat/units/unit_manager.h"
#include "combat/vitals/agent_vitals.h"
#include "foundation/layers.h"
#include "foundation/math/random_utils.h"
#include "gameplay/battle/battle_manager.h"
#include "map/objects/map_object.h"
#include "map/rooms/base_map_configuration.h"
#include "map/rooms/map_manager.h"
#include "platform/animation/figure_renderer.h"
#include "platform/core/scope.h"
#include "platform/core/wait.h"
#include "platform/draw/effect.h"

namespace {

constexpr char kFuseClip[] = "attack_0";

/// None between two rooms.
std::vector<Ref<MapObjectBase>> PlacesOf(const Ref<MapManager>& maps, MapObjectType type) {
  if (!maps || !maps->CurrentMap) return {};
  return maps->CurrentMap->GetMapObjects(type);
}

Task<> BurnFuse(Ref<LifetimeActor> bomb) {
  Figure& figure = bomb->skeletonAnimation->figure;
  bomb->IgnoreGetHurtCancelSkill = true;
  figure.SetAnimation(0, kFuseClip, false);
  // A clip that is cut short never completes, and the bomb must go off all the same.
  co_await WaitUntil([&] { return figure.AnimationName() != kFuseClip || figure.GetCurrent(0)->IsComplete(); },
                     bomb->DisableToken());
}

// Takes plain values instead of the bomb, which is already dead and may be back in its pool before
// this ends. The search follows the awaited effect, so it hits those who are in reach by then.
Task<> Explode(Vec3 at, float radius, float damage) {
  co_await FXWrapper::ShowFX("VFX_bomb_explosion", at);
  for (const Ref<Character>& caught : CharactersAround(at, radius, Layers::PlayerMask, 1)) {
    caught->vitals->TakeDamage(Damage(damage, DamageType::Kinetic, nullptr, caught, SourceDamageType::Trap));
  }
}

/// The bomb needs nothing more of the modifier, and may outlast it.
Task<> SpawnBomb(Ref<UnitManager> units, Vec3 position, float lifetime, float radius) {
  const Ref<LifetimeActor> bomb = (co_await units->SpawnEnemy("Bomb", position)).As<LifetimeActor>();
  if (!bomb) co_return;
  // `BurnFuse` sets this flag, and a rented bomb may still have it from an earlier use.
  bomb->IgnoreGetHurtCancelSkill = false;
  bomb->SetCallbackBeforeEnd([bomb] { return BurnFuse(bomb); }).SetLifetime(lifetime);
  if (const Ref<Transform> warning = bomb->GetTransform().Find("Warning")) {
    // The size is a diameter: a radius of 3 gives 6.
    warning->GetComponent<Effect>()->size = 2 * radius;
  }
  // Attack is read once, at spawning, and copied into the handler with the radius, as the handler
  // outlives this coroutine.
  const auto goOff = [bomb, radius, damage = bomb->attributes->GetAttack()](const Damage& killing) {
    // A kill that names a source means that somebody broke the bomb, and it does not explode.
    if (!killing.Source) Explode(bomb->MidPosition(), radius, damage).Forget();
  };
  // Without this limit a bomb used again would keep its old handler and explode once for each use.
  bomb->vitals->OnKilled.Subscribe(goOff).Until(bomb->RentalToken());
}

}  // namespace

/// Bombs appear about the room, and go off unless they are broken in time.
class ClockBombDebuff : public BaseMapModBuffPassive {
 public:
  void Inject(Scope& scope) override {
    _mapManager = scope.TryResolve<MapManager>();
    _unitManager = scope.TryResolve<UnitManager>();
  }

 private:
  Task<> OnApplyPassive() override {
    // Not awaited: `Attach` waits for this method before it lists the passive, and the loop does
    // not end by itself.
    Run(DisableToken()).Forget();
    return {};
  }

  Task<> Run(CancelToken token) {
    for (;;) {
      co_await Delay(GetValue("cooldown"), token);
      // Asked anew each round, since the room may have changed during the wait.
      const auto places = PlacesOf(_mapManager, MapObjectType::Bomb);
      if (const auto* place = MathUtils::Random(places)) {
        // Bombs can overlap. With a cooldown of 5 and a lifetime of 12, the third appears before
        // the first has run out.
        SpawnBomb(_unitManager, (*place)->GetTransform().Position(), GetValue("lifetime"), GetValue("radius")).Forget();
      }
    }
  }

  Ref<MapManager> _mapManager;
  Ref<UnitManager> _unitManager;
};
REGISTER_COMPONENT(ClockBombDebuff)

/// Waves of lightning fall on marked places of the room, and grow as the survival event's enemies do.
class ThunderDebuff : public BaseMapModBuffPassive {
 public:
  void Inject(Scope& scope) override {
    _mapManager = scope.TryResolve<MapManager>();
    _battleManager = scope.TryResolve<BattleManager>();
  }

 private:
  void OnLoadSuccess() override {
    // A strike that is cancelled during its warning leaves its indicator on, so a pooled object
    // hides them all before its next use.
    for (const Ref<Effect>& indicator : _indicator) indicator->Owner().SetActive(false);
  }

  Task<> OnApplyPassive() override {
    // `Attach` has hung this object under the holder; taken out, it no longer moves with the
    // actor.
    GetTransform().SetParent(nullptr);
    const Ref<SceneObject> controller = _battleManager ? _battleManager->InstanceGameController : nullptr;
    growth = controller ? controller->GetComponent<IEnemyDamageGrowth>() : nullptr;
    if (growth) Run(DisableToken()).Forget();
    return {};
  }

  Task<> Run(CancelToken token) {
    const int count = static_cast<int>(GetValue("count"));
    for (;;) {
      co_await Delay(GetValue("cooldown"), token);
      auto places = PlacesOf(_mapManager, MapObjectType::Lightning);
      // Strike i uses place i and indicator i, so both lists need `count` entries. With a count of
      // 3 and only 2 places, the whole wave is skipped until the next cooldown.
      if (std::ssize(places) < count || std::ssize(_indicator) < count) continue;
      // Taking the first `count` of a shuffled list gives random places without repeating one.
      MathUtils::Shuffle(places);
      std::vector<Task<>> strikes;
      for (int i = 0; i < count; ++i) {
        strikes.push_back(Strike(Vec2(places[i]->GetTransform().Position()), _indicator[i], token));
      }
      // The next wave uses the same indicators. With a cooldown of 5 and a warning of 1, waves are
      // therefore at least 6 seconds apart.
      co_await WhenAll(strikes);
    }
  }

  Task<> Strike(Vec2 at, Ref<Effect> indicator, CancelToken token) {
    const float indicatorTime = GetValue("indicator");
    indicator->GetTransform().SetPosition(Vec3(at, 0));
    indicator->duration = indicatorTime;
    indicator->Owner().SetActive(true);
    co_await Delay(indicatorTime, token);
    indicator->Owner().SetActive(false);

    const Ref<SceneObject> thunder =
        co_await PoolManager::Spawn(_thunderReference, {.position = Vec3(at, 0), .extraCapacity = 2, .token = token});
    if (const Ref<DamagableObject> bolt = thunder->GetComponent<DamagableObject>()) {
      // The damage is worked out as the bolt lands, so it includes growth that came during the
      // warning.
      bolt->SetDamage(StrikeDamage()).SetMaxTarget(1).SetLayerTarget(_targetLayer).SetPosition(at).DealDamage();
    }
  }

  float StrikeDamage() const {
    // Without a modifier the configured damage stands as it is.
    const ModifierPtr modifier = growth ? growth->DmgEnemyModifierMap() : nullptr;
    return modifier ? AttributeRuntime::GetTotalValue(GetValue("damage"), {modifier}) : GetValue("damage");
  }

  LayerMask _targetLayer;
  AssetRef _thunderReference;
  std::vector<Ref<Effect>> _indicator;
  FIELDS(ThunderDebuff, Named("targetLayer", _targetLayer), Named("thunder", _thunderReference),
         Named("indicators", _indicator))

  Ref<MapManager> _mapManager;
  Ref<BattleManager> _battleManager;
  Ref<IEnemyDamageGrowth> growth;
};
REGISTER_COMPONENT(ThunderDebuff)
