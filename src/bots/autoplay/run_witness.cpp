/*
 * Logs a bot's run and turns a misplaced fighter into a failed playtest. Look polls the scene: it
 * finds the managers afresh, logs a change of room, and otherwise checks where the hero and the
 * active enemies stand. Hits come by another path, the bus subscription made in the constructor,
 * and need no Look. The remembered room links the rest: CheckPlace measures against it, Situation
 * names it, and the destructor reports an end only if there was one.
 */
#include "bots/autoplay/run_witness.h"

#include "combat/actors/base_enemy.h"
#include "combat/actors/hero.h"
#include "combat/units/unit_manager.h"
#include "combat/vitals/agent_vitals.h"
#include "foundation/layers.h"
#include "map/rooms/base_map_configuration.h"
#include "map/rooms/map_manager.h"
#include "platform/core/bus.h"
#include "platform/core/clock.h"
#include "platform/core/log.h"
#include "platform/physics/physics_2d.h"
#include "platform/playtest/playtest.h"
#include "platform/scene/scenes.h"

RunWitness::RunWitness() {
  // The handler captures this, so the subscription must not outlive the witness; it is kept as a
  // member for that.
  subscriptions += Bus::Subscribe<Damage>([this](const Damage& hit) { LogHit(hit); });
}

RunWitness::~RunWitness() {
  if (room) Log::Info("Autoplay: stops at {:.0f} s", Clock::Time());
}

void RunWitness::Look() {
  const auto units = Scenes::FindComponent<UnitManager>();
  const auto maps = Scenes::FindComponent<MapManager>();
  if (!units || !units->hero || !maps || !maps->CurrentMap) return;
  // The exchange stores the new room while yielding the former one, so an entrance is logged once
  // per change. The first room counts as a change from none.
  if (std::exchange(room, maps->CurrentMap) != room) {
    // The hero may not have been brought to its entrance yet.
    return Log::Info("Autoplay: enters {} at {:.0f} s with {:.0f} health", maps->CurrenMapKey, Clock::Time(),
                     units->hero->vitals->Health);
  }
  CheckPlace(*units->hero);
  for (const auto& enemy : units->enemiesLife) {
    if (enemy && enemy->IsActiveAndEnabled() && !enemy->IsOffField()) CheckPlace(*enemy);
  }
}

std::string RunWitness::Situation() const {
  const auto units = Scenes::FindComponent<UnitManager>();
  if (!room || !units || !units->hero) return "nobody is there";
  std::string who = fmt::format("{}, time at {}", room->Owner().name, Clock::TimeScale());
  const auto add = [&](const Character& fighter) {
    const Vec2 at = ToVec2(fighter.MidPosition());
    who += fmt::format("; {} at {:.1f}, {:.1f} with {:.0f} health", fighter.Owner().name, at.x, at.y,
                       fighter.vitals->Health);
  };
  add(*units->hero);
  for (const auto& enemy : units->enemiesLife) {
    if (enemy) add(*enemy);
  }
  return who;
}

// Healing or fully absorbed hits, with a value of 0 or less, are left out, as are hits on others
// than the hero.
void RunWitness::LogHit(const Damage& hit) const {
  if (!hit.Target.As<Hero>() || hit.Value <= 0) return;
  const Ref<Character> attacker = hit.Source.As<Character>();
  // The name is cut at its first underscore, so "Archer_2" becomes "Archer" and hits by the same
  // kind add up; without an underscore it stays whole. A source that is no Character is logged by
  // its source type.
  Log::Info("Autoplay: loses {:.0f} to {}", hit.Value,
            attacker ? attacker->Owner().name.substr(0, attacker->Owner().name.find('_'))
                     : EnumName(hit.SourceDamage.sourceType));
}

// Needs room to be set, which Look ensures by returning before this while there is none.
void RunWitness::CheckPlace(const Character& fighter) const {
  const Vec2 at = ToVec2(fighter.MidPosition());
  const Vec3 low = room->GetBottomLeftCorner().value(), high = room->GetTopRightCorner().value();
  const bool isInside = at.x > low.x && at.x < high.x && at.y > low.y && at.y < high.y;
  // The bounds are strict, so a fighter exactly on the room's edge counts as outside. The small
  // circle at his middle finds terrain that he is stuck in, not a floor he merely stands on.
  if (isInside && Physics2D::OverlapCircle(at, 0.1f, Layers::WallMask).empty()) return;
  throw PlaytestFailure(
      fmt::format("{} has left {}, and is at {:.1f}, {:.1f}", fighter.Owner().name, room->Owner().name, at.x, at.y));
}
