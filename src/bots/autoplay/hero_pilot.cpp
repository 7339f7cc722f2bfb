#include "bots/autoplay/hero_pilot.h"

#include <algorithm>

#include "combat/actors/base_enemy.h"
#include "combat/actors/hero.h"
#include "combat/units/unit_manager.h"
#include "combat/vitals/agent_vitals.h"
#include "combat/weapons/shuriken.h"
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
constexpr float kDashLength = 12;
constexpr float kHeadroom = 4.5f;  // under a ledge, to pass below whoever stands on it
constexpr float kShieldHeight = 3.5f;
constexpr float kVaultLength = 2.5f;  // from right above a shield to where he can land behind it
constexpr float kTrapMargin = 2;
constexpr float kForesight = 0.15f;  // seconds
constexpr float kJumpHold = 0.34f;
constexpr float kGlanceInterval = 0.1f;
constexpr float kReactionTime = 0.25f;  // from the glance that shows a warning
constexpr float kLongestWay = 60;       // seconds to an open exit
constexpr float kPatience = 6;          // seconds in one spot, hurting nobody, before it tries something else
constexpr float kLongestChase = 20;     // seconds in which it hurts nobody, wherever it runs

Vec2 PlaceOf(const Component& component) { return ToVec2(component.GetTransform().Position()); }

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
  if (!units) units = Scenes::FindComponent<UnitManager>();
  if (!maps) maps = Scenes::FindComponent<MapManager>();
  if (!units || !units->hero || !maps || !maps->CurrentMap || Clock::TimeScale() == 0) return {};
  if (room != &maps->CurrentMap->Owner()) EnterRoom(maps->CurrentMap->Owner());
  body = units->hero->characterActor;
  here = ToVec2(body->Position());
  if (body->IsGrounded() || !standingOn || here.y < standingOn->y - 1) standingOn = footholds.Below(here);
  if (!standingOn) return {};

  Ref<BaseEnemy> enemy = ChooseEnemy(units->enemiesLife);
  // A boss who has left the field may have sent some that no register lists.
  if (!enemy && !units->enemiesLife.empty()) enemy = ChooseEnemy(Scenes::FindComponents<BaseEnemy>());
  if (enemy) {
    Fight(*enemy);
    Dodge();
  } else {
    Explore();
  }
  BreakDeadlock();
  LeaveTraps();

  if (Clock::Time() < jumpStart + kJumpHold) keys.push_back(kJump);
  if (heading != 0) keys.push_back(heading > 0 ? Control::D : Control::A);
  return keys;
}

void HeroPilot::EnterRoom(SceneObject& newRoom) {
  room = newRoom;
  footholds = Footholds(newRoom);
  standingOn = nullptr;
  visited.clear();
  patrolDirection = 1;
  exitSeenAt = -1;
  isHeedless = false;
}

Ref<BaseEnemy> HeroPilot::ChooseEnemy(const std::vector<Ref<BaseEnemy>>& enemies) const {
  Ref<BaseEnemy> nearest;
  float leastCost = Math::kInfinity;
  for (const auto& enemy : enemies) {
    if (!enemy || !enemy->IsActiveAndEnabled() || enemy->vitals->IsDead || enemy->IsOffField()) continue;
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
  // A swing also reaches below his feet, but a star flies level from his hand.
  const float lowest = units->hero->GetComponentInChildren<HeroShurikenWeapon>() ? 1.5f : -1;
  const bool level = feet.y < here.y + kSwingHeight && feet.y + size.y > here.y + lowest;

  if (enemy.HasShieldBlock() && PassShield(enemy, reach)) return;
  if (inReach && level) {
    const bool facing = body->IsFacingRight() == (across > 0) || std::abs(across) < 0.5f;
    facing ? Tap(kAttack, 0.12f) : void(heading = Math::Sign(across));
    if (facing) Tap(kSkill, 0.5f);
    return;
  }
  // Something in the air is fought from the foothold below it, or lured down from one beside it.
  const Foothold& below = *footholds.Below(feet);
  const Foothold* beside = feet.y > below.y + kJumpHeight ? footholds.Near(feet, kJumpHeight) : nullptr;
  if (beside) return GoTo({beside->Nearest(feet.x), beside->y}, 1);
  const bool withinJump = feet.y > standingOn->y + 1 && feet.y < standingOn->y + kJumpHeight && feet.y > below.y + 1;
  const float floorY = withinJump && standingOn->DistanceTo(feet.x) < reach ? standingOn->y : below.y;
  GoTo({feet.x, floorY}, reach - 1);
  if (inReach && feet.y > here.y && standingOn->y == floorY) Jump();
}

bool HeroPilot::PassShield(const BaseEnemy& bearer, float reach) {
  const Vec2 feet = PlaceOf(bearer);
  const float distance = std::abs(feet.x - here.x);
  const bool isAbove = here.y > feet.y + kShieldHeight;
  if (isAbove && !body->IsGrounded() && distance < kVaultLength && std::abs(body->Velocity().x) > 1) {
    heading = Math::Sign(body->Velocity().x);
    return true;
  }
  if (bearer.CanTakeDamageWithShield(ToVec3(here))) return false;

  const float side = Math::Sign(feet.x - here.x);
  const float rise = feet.y - standingOn->y;
  if (rise > kHeadroom) {
    const Vec2 behind(feet.x + side * reach, standingOn->y);
    if (rise > kJumpHeight || standingOn->DistanceTo(behind.x) > 0) return false;
    GoTo(behind, 1);
    return true;
  }
  // The higher he stands, the longer the run-up.
  if (rise < -1 || distance > reach + kVaultLength + 0.7f * std::max(rise, 0.f)) return false;
  heading = side;
  if (!isAbove) Jump();
  return true;
}

void HeroPilot::Dodge() {
  const auto isThreat = [&](const Ref<Effect>& effect) {
    return effect && effect->kind == EffectKind::Warning && effect->IsActiveAndEnabled() && effect->IsPlaying() &&
           Threatens(*effect, here + Vec2(0, 1));
  };
  if (!isThreat(warning)) {
    warning.Reset();
    if (Clock::Time() < lookedAroundAt + kGlanceInterval) return;
    lookedAroundAt = Clock::Time();
    const auto effects = Scenes::FindComponents<Effect>();
    const auto threat = std::ranges::find_if(effects, isThreat);
    if (threat == effects.end()) return;
    warning = *threat;
  }
  if (Clock::Time() < lookedAroundAt + kReactionTime) return;
  std::erase(keys, kAttack);
  if (!Dash()) Jump();
}

void HeroPilot::Explore() {
  // A figure that offers an event holds the room until it is touched.
  if (const auto figure = Scenes::FindComponent<BaseEventStage>()) return GoTo(PlaceOf(*figure), 0.5f);
  for (const auto& npc : room->GetComponentsInChildren<TouchNpc>()) {
    // The gold mine's wheel takes a moment to answer, and keeps the exit shut until then.
    if (npc.Is<GoldMineLuckyTrigger>() && !room->GetComponentInChildren<TeleportNextMap>()) {
      return GoTo(PlaceOf(*npc), 0.5f);
    }
    if (glm::distance(PlaceOf(*npc), here) < 1.5f) visited.insert(npc);
    if (!visited.contains(npc)) return GoTo(PlaceOf(*npc), 0.5f);
  }
  if (const auto exit = room->GetComponentInChildren<TeleportNextMap>()) return Leave(PlaceOf(*exit));

  const Foothold& floor = footholds.Floor();
  const float end = (patrolDirection > 0 ? floor.right : floor.left) - patrolDirection * 14;
  if ((here.x - end) * patrolDirection > -2) patrolDirection = -patrolDirection;
  GoTo({end, floor.y}, 1);
}

void HeroPilot::Leave(Vec2 exit) {
  const double now = Clock::Time();
  if (exitSeenAt < 0) exitSeenAt = now;
  // Steps that lead round in circles give way, by turns, to the straight line.
  isHeedless = now > exitSeenAt + kLongestWay && std::fmod(now - exitSeenAt, 20) < 10;
  if (!isHeedless) return GoTo(exit, 0.5f);
  heading = Math::Sign(exit.x - here.x);
  ClearObstacles(exit.x);
}

void HeroPilot::GoTo(Vec2 goal, float closeEnough) {
  const Foothold& last = *footholds.Below(goal);
  const Foothold& next = &last == standingOn ? last : footholds.NextStep(*standingOn, last);
  float x = footholds.OffTraps({goal.x, last.y}, here.x, kTrapMargin);
  if (&next != standingOn) {
    closeEnough = 0.7f;
    const bool across = next.y < standingOn->y - 1 && next.DistanceTo(here.x) == 0;
    x = footholds.OffTraps({next.Nearest(across ? goal.x : here.x), next.y}, goal.x, kTrapMargin + 1.5f);
    if (across && standingOn->DistanceTo(here.x) > 0) {
      // Past its edge there is nothing to drop through, though it still carries him.
      const float inside = standingOn->Nearest(here.x);
      const bool canDrop = standingOn->oneWay && !footholds.TrapAt({inside, next.y}, kTrapMargin);
      x = canDrop ? inside : here.x + 3 * Math::Sign(here.x - inside);
    } else if (across) {
      const bool safe = !footholds.TrapAt({here.x, next.y}, kTrapMargin);
      // Down drops him only while it is pressed alone.
      if (standingOn->oneWay && safe && body->IsGrounded()) return keys.push_back(Control::S);
    } else {
      const bool atEdge = standingOn->DistanceTo(here.x + Math::Sign(x - here.x) * 1.5f) > 0;
      const bool fallingShort = !body->IsGrounded() && here.y < next.y;
      if (atEdge || fallingShort || next.DistanceTo(here.x) < kTakeOffDistance) Jump();
    }
  }
  // A jump keeps its speed until the other way is pressed. Pressed too early, it lets a fast hero hover beside it.
  const float drift = body->IsGrounded() ? 0 : Math::Clamp(body->Velocity().x * 0.08f, -1, 1);
  if (std::abs(x - here.x - drift) > closeEnough || std::abs(drift) > 0.5f) heading = Math::Sign(x - here.x - drift);
  ClearObstacles(x);
}

void HeroPilot::ClearObstacles(float goalX) {
  if (heading == 0 || std::abs(goalX - here.x) < 3) return;
  const bool blocked = static_cast<bool>(Physics2D::Raycast(here + Vec2(0, 0.6f), {heading, 0}, 3, Layers::WallMask));
  if (blocked || footholds.TrapAt({here.x + heading * 2.5f, here.y}, 0.5f)) Jump();
}

void HeroPilot::LeaveTraps() {
  if (isHeedless) return;
  const float soon = here.x + (body->IsGrounded() ? 0 : body->Velocity().x * kForesight);
  const Vec2 landing(soon, footholds.Below({soon, here.y})->y);
  const Rect* trap = footholds.TrapAt(landing, 1.2f);
  if (!trap) return;
  // A swing would root him in it, or drop him into it.
  std::erase(keys, kAttack);
  std::erase(keys, kSkill);
  const bool isLeaping = !body->IsGrounded() && !body->IsFalling() && heading != 0;
  if (isLeaping) return;
  if (heading == 0 || body->IsGrounded()) heading = here.x > trap->Center().x ? 1 : -1;
  if (!body->IsGrounded() && here.y < landing.y + 6) Jump();
}

void HeroPilot::BreakDeadlock() {
  const double now = Clock::Time();
  float health = 0;
  for (const auto& enemy : units->enemiesLife) health += enemy ? enemy->vitals->Health : 0;
  // Whoever heals as fast as he is hurt holds the hero up too.
  const bool isFighting = health < enemiesHealth || units->enemies.size() != enemiesSeen;
  if (isFighting) enemiesHealth = health;
  if (isFighting || health == 0) hurtAt = now;
  enemiesSeen = units->enemies.size();
  const Vec2 spot(here.x, standingOn->y);  // which jumping in place does not leave
  const bool isOnItsWay = glm::distance(spot, lingeringAt) > 12 && now < hurtAt + kLongestChase;
  if (isFighting || isOnItsWay || now < lingeringSince) {
    lingeringAt = spot;
    lingeringSince = now;
  } else if (now > lingeringSince + kPatience) {
    lingeringSince = now;
    wanderUntil = now + whim.Range(0.4f, 1.5f);
    wanderDirection = whim.Chance(0.5f) ? 1 : -1;
  }
  if (now >= wanderUntil) return;
  keys.clear();
  heading = wanderDirection;
  Jump();
}

bool HeroPilot::Dash() {
  const float forward = heading != 0 ? heading : body->IsFacingRight() ? 1 : -1;
  const Vec2 end(here.x + forward * kDashLength, here.y);
  if (footholds.TrapAt({end.x, footholds.Below(end)->y}, kTrapMargin)) return false;
  Tap(kDash, 0.2f);
  return true;
}

void HeroPilot::Jump() {
  const bool released = Clock::Time() > jumpStart + kJumpHold + 0.05f;
  if (released && (body->IsGrounded() || body->IsFalling())) jumpStart = Clock::Time();
}

void HeroPilot::Tap(Control key, float interval) {
  double& last = lastTaps[key];
  if (Clock::Time() < last + interval) return;
  last = Clock::Time();
  keys.push_back(key);
}
