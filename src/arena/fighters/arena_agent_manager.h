#pragma once

#include <memory>
#include <vector>

#include "config/enums/equipment_types.h"
#include "platform/core/scope.h"
#include "platform/core/task.h"
#include "platform/data/fields.h"
#include "platform/scene/component.h"

class AgentBehavior;
class Hero;
class HeroBattleData;
class IAgentAttributes;
class ItemState;
class UnitManager;
struct Damage;

/// How a hero with that weapon fights by himself.
struct BehaviorComponent {
  ::WeaponType WeaponType = ::WeaponType::Sword;
  std::shared_ptr<AgentBehavior> Behavior;
  FIELDS(BehaviorComponent, WeaponType, Behavior)
};

/// The two heroes of an arena battle: brings them in, prepares them, and sets them back on their marks between rounds.
/// The template of this name has the behaviours.
class ArenaAgentManager : public Component {
 public:
  /// For each side the weapon's hero, whom the AI plays. `Initialize` must follow in the same frame.
  Task<Ref<Hero>> SpawnPlayer(WeaponType weaponType, Vec3 position);
  Task<Ref<Hero>> SpawnOpponent(WeaponType weaponType, Vec3 position);
  /// Null for a weapon without one.
  std::shared_ptr<AgentBehavior> GetWeaponBehavior(WeaponType weaponType) const;

  /// Makes him the hero of that record, with these stats, at full health.
  Task<> Initialize(Ref<Hero> hero, std::shared_ptr<const HeroBattleData> build,
                    std::shared_ptr<IAgentAttributes> attributes, std::vector<std::shared_ptr<ItemState>> equippedItem);

  /// Back to where they came in.
  void ResetPosition();
  /// Alive and fresh for the next round. With `reset` his passives start again too. Without the hero nothing happens.
  void ResetPlayer(bool reset) { ResetAll(Player, reset); }
  void ResetOpponent(bool reset) { ResetAll(Opponent, reset); }
  void ResetAll(Ref<Hero> hero, bool reset);
  /// In the next frame, turns him towards the middle between the two.
  Task<> ResetRotation(Ref<Hero> hero);

  void Inject(Scope& scope) override;
  void OnStart() override;
  /// Sums up what each of the two deals.
  void OnDamage(const Damage& damage);

  Ref<Hero> Player;
  Ref<Hero> Opponent;
  Vec3 playerSpawnPoint{0};
  Vec3 opponentSpawnPoint{0};

 private:
  struct Side;
  Task<Ref<Hero>> Spawn(WeaponType weaponType, Vec3 position, Side side);

  std::vector<BehaviorComponent> behaviorAvailable;
  FIELDS(ArenaAgentManager, behaviorAvailable)

  Ref<Scope> Resolver;
  Ref<::UnitManager> UnitManager;
};
