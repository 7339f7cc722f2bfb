#pragma once

#include <memory>
#include <string>

#include "config/equipment/perk.h"

// Each perk is a definition, which everyone shares, and a record of its values that one weapon keeps and may change.

/// The hero starts each battle with this boon.
class PerkBoon : public Perk {
 public:
  std::shared_ptr<IPerkRuntime> CreatePerkRuntime() const override;

  int boonId = 0;
  FIELDS(PerkBoon, boonId)
};

struct PerkBoonRuntime : IPerkRuntime {
  explicit PerkBoonRuntime(int boonId = 0) : boonId(boonId) {}

  int boonId;
};

/// The cannon's charge, in seconds: it shows from A, is perfect from B to C and ends at D.
class PerkCannon : public Perk {
 public:
  std::shared_ptr<IPerkRuntime> CreatePerkRuntime() const override;

  float attackFrameA = 0;
  float attackFrameB = 0;
  float attackFrameC = 0;
  float attackFrameD = 0;
  FIELDS(PerkCannon, attackFrameA, attackFrameB, attackFrameC, attackFrameD)
};

struct PerkCannonRuntime : IPerkRuntime {
  explicit PerkCannonRuntime(float attackFrameA = 0, float attackFrameB = 0, float attackFrameC = 0,
                             float attackFrameD = 0)
      : attackFrameA(attackFrameA),
        attackFrameB(attackFrameB),
        attackFrameC(attackFrameC),
        attackFrameD(attackFrameD) {}
  bool IsPerfectShot(float frame) const { return attackFrameB <= frame && frame <= attackFrameC; }

  float attackFrameA;
  float attackFrameB;
  float attackFrameC;
  float attackFrameD;
};

/// The daggers' stacking bonuses.
class PerkDualDagger : public Perk {
 public:
  std::string GetLocalize() const override;
  std::shared_ptr<IPerkRuntime> CreatePerkRuntime() const override;

  float bonusAttack = 0;
  float bonusMoveSpeed = 0;
  float duration = 0;
  int maxStack = 0;
  FIELDS(PerkDualDagger, bonusAttack, bonusMoveSpeed, duration, maxStack)
};

struct PerkDualDaggerRuntime : IPerkRuntime {
  explicit PerkDualDaggerRuntime(float bonusAttack = 0, float bonusMoveSpeed = 0, float duration = 0, int maxStack = 0)
      : bonusAttack(bonusAttack), bonusMoveSpeed(bonusMoveSpeed), duration(duration), maxStack(maxStack) {}

  float bonusAttack;
  float bonusMoveSpeed;
  float duration;
  int maxStack;
};

/// The heavy weapon's attack bonus.
class PerkHeavy : public Perk {
 public:
  std::string GetLocalize() const override;
  std::shared_ptr<IPerkRuntime> CreatePerkRuntime() const override;

  float bonusAttack = 0;
  FIELDS(PerkHeavy, bonusAttack)
};

struct PerkHeavyRuntime : IPerkRuntime {
  explicit PerkHeavyRuntime(float bonusAttack = 0) : bonusAttack(bonusAttack) {}

  float bonusAttack;
};

/// The critical chance that the katana's third attack gains.
class PerkKatana : public Perk {
 public:
  std::string GetLocalize() const override;
  std::shared_ptr<IPerkRuntime> CreatePerkRuntime() const override;

  float cirtChanceBonus = 0;
  FIELDS(PerkKatana, cirtChanceBonus)
};

struct PerkKatanaRuntime : IPerkRuntime {
  explicit PerkKatanaRuntime(float critChanceBonus = 0) : critChanceBonus(critChanceBonus) {}

  float critChanceBonus;
};

/// The size of the knuckles' hit area.
class PerkKnuckle : public Perk {
 public:
  std::shared_ptr<IPerkRuntime> CreatePerkRuntime() const override;

  float xBox = 0;
  float yBox = 0;
  FIELDS(PerkKnuckle, xBox, yBox)
};

struct PerkKnuckleRuntime : IPerkRuntime {
  explicit PerkKnuckleRuntime(float xBox = 0, float yBox = 0) : xBox(xBox), yBox(yBox) {}

  float xBox;
  float yBox;
};

/// An enemy bleeds once recalled shurikens have hit it often enough.
class PerkShuriken : public Perk {
 public:
  std::shared_ptr<IPerkRuntime> CreatePerkRuntime() const override;

  float bleedPercentage = 0;
  float timeBleedPerSecond = 0;
  float bleedDuration = 0;
  int totalShurikenHit = 0;
  FIELDS(PerkShuriken, bleedPercentage, timeBleedPerSecond, bleedDuration, totalShurikenHit)
};

struct PerkThrowingRuntime : IPerkRuntime {
  explicit PerkThrowingRuntime(float bleedPercentage = 0, float bleedIntervalTime = 0, float bleedDuration = 0,
                               int totalShurikenHit = 0)
      : bleedPercentage(bleedPercentage),
        bleedIntervalTime(bleedIntervalTime),
        bleedDuration(bleedDuration),
        totalShurikenHit(totalShurikenHit) {}

  float bleedPercentage;
  float bleedIntervalTime;
  float bleedDuration;
  int totalShurikenHit;
};

/// The extra damage of the spear's tip.
class PerkSpear : public Perk {
 public:
  std::shared_ptr<IPerkRuntime> CreatePerkRuntime() const override;

  float spearTipBonusDamage = 0;
  FIELDS(PerkSpear, spearTipBonusDamage)
};

struct PerkSpearRuntime : IPerkRuntime {
  explicit PerkSpearRuntime(float spearTipBonusDamage = 0) : spearTipBonusDamage(spearTipBonusDamage) {}

  float spearTipBonusDamage;
};

/// The sword's stacking bonuses.
class PerkSword : public Perk {
 public:
  std::shared_ptr<IPerkRuntime> CreatePerkRuntime() const override;

  float damage = 0;
  float moveSpeed = 0;
  float maxStack = 0;
  FIELDS(PerkSword, damage, moveSpeed, maxStack)
};

struct PerkSwordRuntime : IPerkRuntime {
  explicit PerkSwordRuntime(float damage = 0, float moveSpeed = 0, float maxStack = 0)
      : damage(damage), moveSpeed(moveSpeed), maxStack(maxStack) {}

  float damage;
  float moveSpeed;
  float maxStack;
};
