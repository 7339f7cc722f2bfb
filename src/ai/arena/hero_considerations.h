#pragma once

// What an arena hero asks about himself and the other. They know the sides by the tags "Player" and "Opponent", and
// must not be shared between the two.

#include <vector>

#include "ai/considerations/sight_considerations.h"
#include "ai/considerations/state_considerations.h"

class Hero;

ENUM(DodgeType, Dash, SingleJump)

/// A consideration that is told which action it belongs to.
class IConsiderationHasActionId {
 public:
  virtual ~IConsiderationHasActionId() = default;
  virtual int ActionId() const = 0;
  virtual void SetActionId(int id) = 0;
};

/// A dodge of this kind has been asked for.
class ChooseDodgeType : public ConsiderationBase {
 public:
  float GetValue(const Ref<Component>&) override;

  DodgeType dodgeType = DodgeType::Dash;
  FIELDS(ChooseDodgeType, dodgeType)
};

/// Its own action was the last to start.
class IsEqualActionId : public ConsiderationBase, public IConsiderationHasActionId {
 public:
  float GetValue(const Ref<Component>&) override;
  int ActionId() const override { return actionId; }
  void SetActionId(int id) override { actionId = id; }

  bool invert = false;
  int actionId = 0;
  FIELDS(IsEqualActionId, invert, actionId)
};

/// He stands on the brink of something.
class IsOnEdge : public ConsiderationBase {
 public:
  float GetValue(const Ref<Component>&) override;
};

/// He has run into a wall.
class IsWallCollision : public ConsiderationBase {
 public:
  float GetValue(const Ref<Component>&) override;
};

/// He has the rage for his skill.
class IsRageFull : public ConsiderationBase {
 public:
  void OnInitialized() override;
  float GetValue(const Ref<Component>&) override;

 private:
  Ref<Hero> _hero;
};

/// The share of his health that he has left.
class IsStrongConsideration : public ConsiderationBase {
 public:
  void OnInitialized() override;
  float GetValue(const Ref<Component>&) override;

 private:
  Ref<AgentVitals> _vitals;
};

/// A question about the other hero. Without one it logs an error and gives 0.
class OpponentConsideration : public ConsiderationBase {
 public:
  void OnInitialized() override;
  float GetValue(const Ref<Component>&) override;

 protected:
  virtual bool Holds(Hero& other) = 0;

 private:
  Ref<Hero> opponent;
};

/// He notices, with this chance at each decision, that the other is attacking.
class IsOpponentAttacking : public OpponentConsideration {
 public:
  float probability = 0.5f;
  FIELDS(IsOpponentAttacking, probability)

 private:
  bool Holds(Hero& other) override;
};

/// Whether the other is on the ground, which he judges rightly with this chance.
class IsOpponentGrounded : public OpponentConsideration {
 public:
  float probability = 0.7f;
  FIELDS(IsOpponentGrounded, probability)

 private:
  bool Holds(Hero& other) override;
};

/// The other has no health left.
class IsOpponentDead : public OpponentConsideration {
 public:
  bool inverse = false;
  FIELDS(IsOpponentDead, inverse)

 private:
  bool Holds(Hero& other) override;
};

/// He stands on the other's head.
class IsStackOnOpponent : public OpponentConsideration {
 public:
  bool inverse = false;
  FIELDS(IsStackOnOpponent, inverse)

 private:
  bool Holds(Hero& other) override;
};

/// The range test, on the other side's layer.
class PvPInRangeConsideration : public AIInRangeConsideration {
 public:
  void OnInitialized() override;
};

/// The range test for a weapon's reach, on the other side's layer.
class PvP_Attack_InRange_Consideration : public PvPInRangeConsideration {};

struct HeroSkillRangeConfig {
  int heroId = 0;
  float maxDetectionRange = 0;
  float minDetectionRange = 0;
  FIELDS(HeroSkillRangeConfig, heroId, maxDetectionRange, minDetectionRange)
};

/// The range test for the reach of this hero's skill, on the other side's layer. One who is not listed keeps the
/// authored distances.
class PvP_Skill_InRange_Consideration : public PvPInRangeConsideration {
 public:
  void OnInitialized() override;

  std::vector<HeroSkillRangeConfig> skillRangeConfigs;
  FIELDS(PvP_Skill_InRange_Consideration, skillRangeConfigs)
};
