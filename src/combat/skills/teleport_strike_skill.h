#pragma once

#include <array>
#include <vector>

#include "combat/skills/active_skill.h"

class Character;
class Hero;
class Hero8ActiveSkill;

/// Takes the hero behind the weakest character nearby, where his skill hit box strikes. It goes by the list that
/// `GetEnemyInRanged` made as the cast was requested.
class Hero8Skill : public ActiveSkill {
 public:
  using Characters = std::vector<Ref<Character>>;

  Task<> Initialized(Ref<IAgent> originator, CancelToken cancellation) override;
  Task<> Activate(Ref<IAgent> originator, Ref<IAgent> recipient, CancelToken cancellation) override;
  Task<> Deactivate(Ref<IAgent> originator, CancelToken cancellation) override;
  AbilityEnum GetAbilityEnum() const override { return AbilityEnum::Hero8ActiveSkill; }

  /// Searches afresh for the living, of any team.
  const Characters& GetEnemyInRanged(const Hero& hero);
  bool HasEnemyInRanged() const { return !_lstEnemy.empty(); }
  static void ShowOutRangedFx(const Hero& hero, CancelToken cancellation = {});

  /// The nearest of the weakest that has a place to land beside it.
  Ref<Character> ChooseEnemy(const Hero& hero, Characters list) const;
  bool InvalidEnemy(const Ref<Character>& enemy) const;
  static Ref<Character> ClosestDistance(const Hero& hero, const Characters& list);
  Vec3 CalculateEndPoint(const Hero& hero, const Ref<Character>& enemy) const;
  /// Whether the hero's body fits there.
  static bool AvailablePosition(const Hero& hero, Vec2 point);
  static bool GroundPositionCheck(Vec3 point, float rayLength);
  static bool IsEnemyFlyType(const Ref<Character>& target);

  float detectRange = 0;  // the side of a square round the hero
  float distanceToTarget = 0;
  float delayAfterTp = 0.15f;
  FIELDS(Hero8Skill, detectRange, distanceToTarget, delayAfterTp)

 private:
  /// Behind it, then in front.
  std::array<Vec3, 2> LandingSpots(const Character& enemy) const;
  void HandleGetHurt(const Damage& damage);

  float _lowestHp = 0;
  Characters _lstEnemy;
  std::shared_ptr<Hero8ActiveSkill> _heroActiveSkill;
  Ref<Hero> _hero;
};
