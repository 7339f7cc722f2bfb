#pragma once

#include "ai/engine/brain.h"

class Hero;

/// Plays a hero in the arena. Its actions never move the body: they work the buttons and the stick that a player would.
/// See docs/arena.md.
class HeroBrain : public Brain {
 public:
  void Initialize() override;

  /// Drops what he was doing, and lets go of the buttons. Both need it between two rounds: a manoeuvre of the winner
  /// would go on in the next, and the loser's has ended with his life.
  void Reset();

  void SetTarget(Ref<Hero> target) { Target = std::move(target); }
  /// The hero that it plays.
  Ref<Hero> OwnerHero();

  void SetJump(bool value);
  void SetAttack(bool value);
  void SetDash(bool value);
  void SetMovement(Vec2 value);
  /// Also asks for the skill state. Does nothing while a skill runs, or for a hero who has none.
  void SetActiveSkill(bool value);

  /// Tells each consideration that wants to know the id of the action that it belongs to.
  void AutoSetActionIdForConsiderations();
  /// Logs the first id that two hero actions share.
  bool CheckDuplicateActionId();

  Ref<Hero> Target;
  CancelSource manoeuvre;  // cancelled by `Reset`

 private:
  Ref<Hero> m_Owner;
};
