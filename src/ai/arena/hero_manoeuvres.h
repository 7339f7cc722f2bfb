#pragma once

// How an arena hero gets about. A pattern of presses plays to its end even if the brain has moved on.

#include <vector>

#include "ai/arena/hero_action_base.h"

/// A manoeuvre that plays one pattern and completes.
class HeroManoeuvre : public HeroActionBase {
 public:
  static constexpr int TIME_BETWEEN_JUMPS = 500;

  void OnStart() override;

 protected:
  struct Beat {
    int wait;  // milliseconds after the previous release
    Button button;
  };

  virtual Task<> DoAction() = 0;
  Task<> Play(std::vector<Beat> beats);
  /// Plays the beats, takes the request to dodge back, and completes.
  Task<> Dodge(std::vector<Beat> beats);
  /// Holds the stick in pulses. Each pulse uses up only one frame of the time, so it lasts some three times as long.
  Task<> PulseStick(Vec2 direction, float time);
  /// The middle of the arena if the opponent is nearer than this and the middle has been measured.
  std::optional<Vec3> Refuge(float minDistance);
  bool IsTargetWithin(float distance);
};

/// A hop. It is no dodge: a request for one stays.
class HeroSingleJump : public HeroManoeuvre {
  Task<> DoAction() override;
};

/// Two jumps on the spot.
class HeroDoubleJump : public HeroManoeuvre {
  Task<> DoAction() override;
};

/// A jump, and a dash from it.
class HeroSingleJumpDash : public HeroManoeuvre {
  static constexpr int TIME_JUMP_TO_DASH = 500;
  Task<> DoAction() override;
};

/// Two jumps, and a dash from the second.
class HeroDoubleJumpDash : public HeroManoeuvre {
  static constexpr int TIME_JUMP_TO_DASH = 400;
  Task<> DoAction() override;
};

/// Dashes at a distant opponent, and from a close one towards the middle.
class HeroDash : public HeroManoeuvre {
 public:
  float minDistance = 2;
  FIELDS(HeroDash, minDistance)

 private:
  Task<> DoAction() override;
};

/// Sets off towards the middle, which it measures itself, and dashes.
class HeroDashToCenter : public HeroDash {
  static constexpr float timeToMove = 0.3f;
  Task<> DoAction() override;
};

/// A held jump at a distant opponent, or from a close one towards the middle.
class HeroMoveJump : public HeroManoeuvre {
 public:
  void CompleteAction() override;

  float timeToMove = 1;
  float minDistance = 2;
  FIELDS(HeroMoveJump, timeToMove, minDistance)

 private:
  Task<> DoAction() override;
  Task<> Move();
};

/// Runs at the opponent and jumps twice on the way. The run completes it.
class HeroMoveDoubleJump : public HeroManoeuvre {
 public:
  float timeToMove = 2;
  FIELDS(HeroMoveDoubleJump, timeToMove)

 private:
  Task<> DoAction() override;
  Task<> Move();
};

/// Hesitates, then walks up to the opponent, now and then with a jump or a dash. It never completes.
class HeroGetCloserTarget : public HeroActionBase {
 public:
  void OnStart() override;
  void OnUpdate() override;

  float xOffset = 4;  // how near is near enough
  float chanceToJumpOrDash = 0.2f;
  Vec2 delayActionRange{0, 1};
  FIELDS(HeroGetCloserTarget, xOffset, chanceToJumpOrDash, delayActionRange)

 private:
  Task<> DoJump();
  Task<> DoDash();

  bool _hasJumpAction = false;
  bool _hasDashAction = false;
  bool _hasDoneAction = false;
  float _delayAction = 0;
};

/// Walks at the opponent however near he is. It never completes.
class HeroMoveTowardTarget : public HeroActionBase {
 public:
  void OnUpdate() override;
};
