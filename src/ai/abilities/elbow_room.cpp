/*
 * Corrects a grounded, living enemy's velocity or position in the physics step, so that it ends up
 * beside the hero and its fellows. The enabled rooms share one Crowd; the first to step sorts it
 * from left to right and hands out the places, which the others reuse. KeepOffFellows then walks
 * outwards from its own place, and KeepOff deals with the hero. Both act through Halt, which cuts
 * speed, and StepAside, which moves the body directly.
 */
#include "ai/abilities/elbow_room.h"

#include "ai/engine/black_board.h"
#include "combat/actors/character.h"
#include "foundation/datalab/preset_ids.h"
#include "foundation/layers.h"
#include "movement/body/character_actor.h"
#include "platform/core/clock.h"
#include "platform/core/global.h"
#include "platform/physics/collider_2d.h"
#include "platform/physics/physics_2d.h"

REGISTER_COMPONENT(ElbowRoom)

namespace {

constexpr float kStanding = 0.5f;   // a slower one is not on its way anywhere
constexpr float kCharging = 1.5f;   // times its walking speed
constexpr float kLevel = 2;         // a greater difference in height is another floor
constexpr float kTolerance = 0.1f;  // so that two who stand shoulder to shoulder stand still

/// Everyone who has a body just now, from left to right.
struct Crowd {
  struct Member {
    Ref<ElbowRoom> room;
    Vec2 at{0};
  };
  std::vector<Member> members;
  double sortedAt = -1;
};

}  // namespace

void ElbowRoom::OnBind() {
  character = GetComponentInParent<Character>(Inactive::Include);
  body = character->characterActor;
  solid = GetComponent<BoxCollider2D>();
  blackBoard = character->GetComponent<BlackBoard>();
}

void ElbowRoom::OnCreate() {
  const Vec2 size = body->DefaultBodySize();
  width = std::max(size.x, smallestWidth);
  solid->size = {width, size.y};
  solid->offset = {0, size.y / 2};
  character->vitals->OnKilled.Subscribe(this, [this] { solid->SetEnabled(false); });
}

void ElbowRoom::OnEnable() {
  solid->SetEnabled(true);
  Global<Crowd>().members.push_back({this});
}

void ElbowRoom::OnDisable() {
  std::erase_if(Global<Crowd>().members, [this](const Crowd::Member& member) { return member.room == this; });
}

void ElbowRoom::OnPhysicsStep() {
  if (!yields || character->vitals->IsDead || !body->IsGrounded()) return;
  Arrange();
  const Ref<SceneObject> target = blackBoard ? blackBoard->GetGameObject(GameWorldIds::Player) : nullptr;
  const Ref<CharacterActor> hero = target ? target->GetComponent<CharacterActor>() : nullptr;
  const bool heroIsNear = hero && std::abs(hero->Position().y - body->Position().y) < kLevel;
  const bool isCharging = std::abs(body->Velocity().x) > kCharging * character->attributes->GetMoveSpeed();
  // A hero on another floor is passed as 0, which turns off the queueing but not the stepping
  // apart.
  if (!isCharging) KeepOffFellows(heroIsNear ? hero->Position().x - body->Position().x : 0);
  if (heroIsNear && hero->IsGrounded() && !(isCharging && chargesThrough)) KeepOff(*hero);
}

void ElbowRoom::Arrange() {
  Crowd& crowd = Global<Crowd>();
  // The first caller in a step finds an older time here and goes on; later callers find the
  // current one and leave.
  if (std::exchange(crowd.sortedAt, Clock::Time()) == Clock::Time()) return;
  std::vector<Crowd::Member>& members = crowd.members;
  for (Crowd::Member& member : members) member.at = Vec2(member.room->body->Position());
  // They hardly change places from one step to the next, so this is a single pass.
  for (size_t i = 0; i < members.size(); ++i) {
    // The strict comparison keeps two at the same x in their order, so one steps left and the
    // other right.
    for (size_t j = i; j > 0 && members[j].at.x < members[j - 1].at.x; --j) std::swap(members[j], members[j - 1]);
  }
  for (size_t i = 0; i < members.size(); ++i) members[i].room->place = i;
}

// With a width of 2.2 and a hero 1 wide, the gap is 1.6. An enemy 2 units to his right may still
// come 0.4 nearer in this step; at 1 unit it loses its speed towards him and slides right.
void ElbowRoom::KeepOff(const CharacterActor& hero) {
  const float away = body->Position().x - hero.Position().x;
  const float gap = (width + hero.BodySize.x) / 2;
  float side = away < 0 || (away == 0 && body->IsFacingRight()) ? -1 : 1;
  if (std::abs(away) > gap) return Halt(-side, std::abs(away) - gap);

  // The ray covers the whole width that the enemy needs beside the hero. If a wall cuts it, the
  // flipped side makes away * side zero or negative, so the enemy slides across him.
  if (Physics2D::Raycast(Vec2(hero.Center()), {side, 0}, gap + width / 2, Layers::WallMask)) side = -side;
  Halt(-side, 0);
  if (away * side < gap - kTolerance) StepAside(side);
}

void ElbowRoom::KeepOffFellows(float towardsHero) {
  const std::vector<Crowd::Member>& members = Global<Crowd>().members;
  const Vec2 own = members[place].at;
  // Tells whether to look further along the list. Since that is sorted by x, the first fellow out
  // of range ends the walk, while one on another floor is merely passed over.
  const auto meet = [&](size_t other, float side) {
    const Vec2 offset = members[other].at - own;
    const float distance = std::abs(offset.x);
    if (distance >= betweenFellows) return false;
    if (std::abs(offset.y) >= kLevel) return true;
    if (towardsHero * side > 0 && std::abs(towardsHero) < queueLength) Halt(side, 0);
    const bool isStanding = std::abs(body->Velocity().x) < kStanding;
    if (isStanding && distance < betweenFellows - kTolerance) StepAside(-side);
    return true;
  };
  for (size_t i = place; i > 0 && meet(i - 1, -1); --i) {
  }
  for (size_t i = place + 1; i < members.size() && meet(i, 1); ++i) {
  }
}

// A room of 0.4 and a step of 0.02 allow a speed of 20. Movement away from the side gives a
// negative product and is left alone.
void ElbowRoom::Halt(float side, float room) const {
  const Vec3 velocity = body->Velocity();
  const float most = room / Clock::PhysicsStep();
  if (velocity.x * side > most) body->SetVelocity({side * most, velocity.y, velocity.z});
}

void ElbowRoom::StepAside(float side) const {
  const Vec3 direction(side, 0, 0);
  const float step = speed * Clock::PhysicsStep();
  if (body->WillFallIfContinueMoving(direction) ||
      Physics2D::Raycast(Vec2(body->Center()), Vec2(direction), body->BodySize.x / 2 + step, Layers::WallMask)) {
    return;
  }
  body->SetPosition(body->Position() + direction * step);
}
