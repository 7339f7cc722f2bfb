/*
 * Plays the hero by choosing, on each call, which controls to hold down. Decide refreshes the
 * position and foothold, then either fights and dodges or explores, and BreakDeadlock may overrule
 * the result. The steps share `heading`, `keys` and `jumpStart`: they set a direction or ask for a
 * jump, and Decide turns both into keys at the end. Their order matters, because Dodge removes the
 * attack key that Fight pressed and BreakDeadlock looks for that key.
 */
#include "tools/autoplay/hero_pilot.h"

#include <algorithm>

#include "combat/actors/base_enemy.h"
#include "combat/actors/hero.h"
#include "combat/units/unit_manager.h"
#include "combat/vitals/agent_vitals.h"
#include "foundation/layers.h"
#include "map/events/event_stage.h"
#include "map/objects/boon_npcs.h"
#include "map/objects/gate.h"
#include "map/rooms/base_map_configuration.h"
#include "map/rooms/map_manager.h"
#include "movement/body/character_actor.h"
#include "platform/core/clock.h"
#include "platform/draw/effect.h"
#include "platform/physics/physics_2d.h"
#include "platform/scene/scenes.h"
#include "platform/scene/transform.h"

namespace {

constexpr Control kAttack = Control::J, kDash = Control::K, kSkill = Control::L, kJump = Control::Space;

constexpr float kReach = 3.5f;         // of a swing, beyond the enemy's body
constexpr float kSwingHeight = 3.5f;   // above this an enemy takes a jump to hit
constexpr float kJumpHeight = 9;       // and above this, a ledge
constexpr float kTakeOffDistance = 6;  // from the ledge that a jump is to land on
constexpr float kJumpHold = 0.34f;
constexpr float kReactionTime = 0.3f;
constexpr float kPatience = 6;  // seconds in one spot before it tries something else

Vec2 PlaceOf(const Component& component) { return ToVec2(component.GetTransform().Position()); }

// Treats the warning as a capsule: `along` is a unit vector, so the clamped dot product gives the
// closest point on its centre line. With the margin of 2, a warning of size 4 reaches 4 units from
// that line.
bool Threatens(const Effect& warning, Vec2 point) {
  const Vec2 local = ToVec2(warning.GetTransform().InverseTransformPoint(ToVec3(point)));
  const Vec2 along(std::cos(glm::radians(warning.rotation)), std::sin(glm::radians(warning.rotation)));
  const Vec2 nearest = along * Math::Clamp(glm::dot(local, along), 0, warning.length);
  return glm::distance(local, nearest) < warning.size / 2 + 2;
}

}  // namespace

std::vector<Control> HeroPilot::Decide() {
  keys.clear();
  heading = 0;
  const auto units = Scenes::FindComponent<UnitManager>();
  const auto maps = Scenes::FindComponent<MapManager>();
  if (!units || !units->hero || !maps || !maps->CurrentMap || Clock::TimeScale() == 0) return {};
  if (room != &maps->CurrentMap->Owner()) EnterRoom(maps->CurrentMap->Owner());
  body = units->hero->characterActor;
  here = ToVec2(body->Position());
  // In the air the take-off foothold is kept, so a jump does not change the route. Only a fall of
  // more than 1 below it picks another: from a foothold at height 5, that is under 4.
  if (body->IsGrounded() || !standingOn || here.y < standingOn->y - 1) standingOn = footholds.Below(here);
  if (!standingOn) return {};

  if (const auto enemy = ChooseEnemy(units->enemiesLife)) {
    Fight(*enemy);
    Dodge();
  } else {
    Explore();
  }
  BreakDeadlock();

  if (Clock::Time() < jumpStart + kJumpHold) keys.push_back(kJump);
  if (heading != 0) keys.push_back(heading > 0 ? Control::D : Control::A);
  return keys;
}

void HeroPilot::EnterRoom(SceneObject& newRoom) {
  room = newRoom;
  footholds = Footholds(newRoom);
  // Belongs to the old room's footholds, so it must go with them. Decide looks it up again when it
  // is null.
  standingOn = nullptr;
  visited.clear();
  patrolDirection = 1;
}

Ref<BaseEnemy> HeroPilot::ChooseEnemy(const std::vector<Ref<BaseEnemy>>& enemies) const {
  Ref<BaseEnemy> nearest;
  float leastCost = Math::kInfinity;
  for (const auto& enemy : enemies) {
    if (!enemy || !enemy->IsActiveAndEnabled() || enemy->vitals->IsDead) continue;
    // Height is taken from the foothold, so the hero's own jumps do not sway the choice. It counts
    // threefold: an enemy 10 away on the level costs 10 and beats one 2 across and 4 up, which
    // costs 14.
    const Vec2 offset = glm::abs(PlaceOf(*enemy) - Vec2(here.x, standingOn->y));
    if (const float cost = offset.x + 3 * offset.y; cost < leastCost) {
      nearest = enemy;
      leastCost = cost;
    }
  }
  return nearest;
}

void HeroPilot::Fight(const BaseEnemy& enemy) {
  const Vec2 feet = PlaceOf(enemy);
  const Vec2 size = enemy.characterActor ? enemy.characterActor->BodySize : Vec2(2);
  const float across = feet.x - here.x;
  const float reach = kReach + size.x / 2;
  const bool inReach = std::abs(across) < reach;
  const bool level = feet.y < here.y + kSwingHeight && feet.y + size.y > here.y - 1;

  // A shield only guards the front, so it is vaulted.
  if (inReach && std::abs(feet.y - standingOn->y) < 1 && !enemy.CanTakeDamageWithShield(ToVec3(here))) {
    heading = Math::Sign(across);
    return body->IsGrounded() ? Jump() : void();
  }
  if (inReach && level) {
    const bool facing = body->IsFacingRight() == (across > 0) || std::abs(across) < 0.5f;
    facing ? Tap(kAttack, 0.12f) : void(heading = Math::Sign(across));
    if (facing) Tap(kSkill, 0.5f);
    if (footholds.TrapAt(here, 0.5f)) AvoidHazards(feet);
    return;
  }
  // Something in the air is fought from the foothold below it.
  const Foothold& below = *footholds.Below(feet);
  // Tells an enemy in the air from one on a ledge. Standing at 0, with the enemy's feet at 6 and
  // its floor at 4, the pilot stays at 0 if this foothold extends within reach. With that floor at
  // 5.5 it makes for the ledge.
  const bool withinJump = feet.y > standingOn->y + 1 && feet.y < standingOn->y + kJumpHeight && feet.y > below.y + 1;
  const float floorY = withinJump && standingOn->DistanceTo(feet.x) < reach ? standingOn->y : below.y;
  GoTo({feet.x, floorY}, reach - 1);
  if (inReach && feet.y > here.y && standingOn->y == floorY) Jump();
}

void HeroPilot::Dodge() {
  const auto effects = Scenes::FindComponents<Effect>();
  const auto threat = std::ranges::find_if(effects, [&](const Ref<Effect>& effect) {
    return effect->kind == EffectKind::Warning && effect->IsPlaying() && Threatens(*effect, here + Vec2(0, 1));
  });
  if (threat == effects.end()) return warning.Reset();
  // The time is taken only when a different warning takes over, so the reaction delay runs from
  // the first sight of this one.
  if (std::exchange(warning, *threat) != *threat) warningSeenAt = Clock::Time();
  if (Clock::Time() < warningSeenAt + kReactionTime) return;
  std::erase(keys, kAttack);
  Tap(kDash, 0.2f);
}

void HeroPilot::Explore() {
  // A figure that offers an event holds the room until it is touched.
  if (const auto figure = Scenes::FindComponent<BaseEventStage>()) return GoTo(PlaceOf(*figure), 0.5f);
  for (const auto& npc : room->GetComponentsInChildren<TouchNpc>()) {
    if (glm::distance(PlaceOf(*npc), here) < 1.5f) visited.insert(npc);
    if (!visited.contains(npc)) return GoTo(PlaceOf(*npc), 0.5f);
  }
  if (const auto exit = room->GetComponentInChildren<TeleportNextMap>()) return GoTo(PlaceOf(*exit), 0.5f);

  const Foothold& floor = *footholds.Below({here.x, -Math::kInfinity});
  // Turns 14 short of either end. Heading right on a floor from 0 to 100, `end` is 86 and the turn
  // comes past 84, before GoTo's tolerance of 1 lets the hero stop.
  const float end = (patrolDirection > 0 ? floor.right : floor.left) - patrolDirection * 14;
  if ((here.x - end) * patrolDirection > -2) patrolDirection = -patrolDirection;
  GoTo({end, floor.y}, 1);
}

void HeroPilot::GoTo(Vec2 goal, float closeEnough) {
  const Foothold& last = *footholds.Below(goal);
  const Foothold& next = &last == standingOn ? last : footholds.NextStep(*standingOn, last);
  float x = goal.x;
  if (&next != standingOn) {
    closeEnough = 0.7f;
    // The next foothold lies directly underneath. The aim is then the goal's side of it, which
    // leads over the edge if the hero cannot drop through.
    const bool across = next.y < standingOn->y - 1 && next.DistanceTo(here.x) == 0;
    x = next.Nearest(across ? goal.x : here.x);
    if (across) {
      const bool safe = !footholds.TrapAt({here.x, next.y}, 2);
      if (standingOn->oneWay && safe && body->IsGrounded()) keys.push_back(Control::S);
    } else {
      const bool atEdge = standingOn->DistanceTo(here.x + Math::Sign(x - here.x) * 1.5f) > 0;
      const bool fallingShort = !body->IsGrounded() && here.y < next.y;
      if (atEdge || fallingShort || next.DistanceTo(here.x) < kTakeOffDistance) Jump();
    }
  }
  // A jump keeps its speed until the other way is pressed.
  const float drift = body->IsGrounded() ? 0 : body->Velocity().x * 0.08f;
  // Flying right at 10 gives a drift of 0.8. With the target 0.5 ahead the remainder is -0.3, so
  // left is pressed to brake, although that is within `closeEnough`.
  if (std::abs(x - here.x - drift) > closeEnough || std::abs(drift) > 0.5f) heading = Math::Sign(x - here.x - drift);
  AvoidHazards(goal);
}

void HeroPilot::AvoidHazards(Vec2 goal) {
  const Vec2 ahead(here.x + heading * 2.5f, here.y);
  const bool blocked = heading != 0 && Physics2D::Raycast(here + Vec2(0, 0.6f), {heading, 0}, 3, Layers::WallMask);
  if (blocked && std::abs(goal.x - here.x) > 3) Jump();

  const Rect* trap = footholds.TrapAt(ahead, 0.5f);
  if (!trap && body->IsFalling()) trap = footholds.TrapAt({here.x, here.y - 3}, 1);
  if (!trap) return;
  Jump();
  if (heading == 0) heading = Math::Sign(here.x - trap->Center().x);
}

void HeroPilot::BreakDeadlock() {
  const float now = Clock::Time();
  // Each attack press restarts the wait, so a long fight in one place does not count as being
  // stuck. A clock that went backwards restarts it too.
  if (glm::distance(here, lingeringAt) > 12 || now < lingeringSince || std::ranges::count(keys, kAttack) > 0) {
    lingeringAt = here;
    lingeringSince = now;
  } else if (now > lingeringSince + kPatience) {
    lingeringSince = now;
    wanderUntil = now + whim.Range(0.4f, 1.5f);
    wanderDirection = whim.Chance(0.5f) ? 1 : -1;
  }
  if (now >= wanderUntil) return;
  heading = wanderDirection;
  Jump();
}

void HeroPilot::Jump() {
  // The extra 0.05 seconds leave the key up between two presses, which are thus at least 0.39
  // seconds apart. Further calls in the same frame change nothing.
  const bool released = Clock::Time() > jumpStart + kJumpHold + 0.05f;
  if (released && (body->IsGrounded() || body->IsFalling())) jumpStart = Clock::Time();
}

void HeroPilot::Tap(Control key, float interval) {
  float& last = lastTaps[key];
  if (Clock::Time() < last + interval) return;
  last = Clock::Time();
  keys.push_back(key);
}
