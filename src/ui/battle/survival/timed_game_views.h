#pragma once

#include "platform/core/event.h"
#include "ui/battle/base_game_view.h"

class BaseEnemy;
class Hero;
class Label;
class UIGameplaySurvivalTreasure;
struct Damage;

/// The damage that the hero has done in this fight, as of his last hit on the boss.
class UIBossRaidGameplayDamageDealView : public Component {
 public:
  void Init(Ref<IGameController> gameController);
  void SetDamageDeal(int64_t damage);

 private:
  void OnDealDamage(const Damage& damageInfo);

  Ref<Label> m_DamageDealTxt;
  FIELDS(UIBossRaidGameplayDamageDealView, m_DamageDealTxt)

  Ref<Hero> hero;
  std::shared_ptr<ISharedEngine> shareValue;
};

/// Lies over the battle screen in a boss raid: the time bar with its treasures, and the damage.
class UIBossRaidGameplayView : public UIBaseGameView {
 public:
  void Init(Ref<IGameController> controller) override;
  void OnExecute() override;

 private:
  Ref<UIGameplaySurvivalTreasure> survivalTreasure;
  Ref<UIBossRaidGameplayDamageDealView> damageDealView;
  Ref<Label> battleTime;  // stays empty: the bar tells the time
  FIELDS(UIBossRaidGameplayView, survivalTreasure, damageDealView, battleTime)
};

/// Marks a clock on the battle screen, for layouts that have one.
class UIGameplayTimeView : public Component {};

/// Lies over the battle screen in the survival event: the clock, the warning of a boss and, unless this is practice,
/// the time bar with its treasures.
class UISurvivalGameplayView : public UIBaseGameView {
 public:
  void Init(Ref<IGameController> controller) override;
  void OnExecute() override;

 private:
  Ref<UIGameplaySurvivalTreasure> survivalTreasure;
  Ref<Label> crewPointText;  // stays hidden
  Ref<Label> battleTime;
  Ref<SceneObject> bannerHolder;
  FIELDS(UISurvivalGameplayView, survivalTreasure, crewPointText, battleTime, bannerHolder)

  Subscription warnings;
};
