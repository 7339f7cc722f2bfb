#pragma once

#include <functional>
#include <vector>

#include "combat/heroes/game_artifact_handler.h"
#include "combat/heroes/game_rune_handler.h"
#include "combat/heroes/hero_build.h"
#include "platform/data/fields.h"
#include "platform/scene/component.h"

class BattleData;
class IAgentAttributes;
class ItemState;
class UIHeroAttributes;
enum class AttributeType;
enum class MasteryType;
struct BattlePassLevelConfig;
struct ChangeHeroStat;

/// What the hero's stats ask of the battle pass, which fills `Global<HeroStatServices>()`.
struct HeroStatServices {
  /// The season's levels; null while the battle pass is locked or not ready.
  std::function<const std::vector<BattlePassLevelConfig>*()> battlePassLevels;
};

/// Sums all the player's progress into the stats of the selected hero, which the menus show and a battle copies. They
/// are kept until something clears them. The template of this name holds it; see docs/weapons.md.
class HeroController : public Component {
 public:
  static constexpr float Percent = 100;

  /// At boot and after each reload of the player's data. The prepared run decides the weekly event's bonus.
  void Initialize(Ref<BattleData> preparedRun);
  void SetData(int heroId);
  /// Clears the stats, so that they are summed again when next asked for.
  void InitHeroAttributes();
  Ref<AgentAttributes> GetHeroAttributes();
  /// Sums them again, and toasts a change of attack or health.
  void HandleChangeItem();

  /// Attack or health as the hero's page shows it: the one is rounded, and the other loses its fraction.
  static float ShownPower(const IAgentAttributes& stats, AttributeType stat);

  /// What a mastery adds to the item's main stat.
  static float GetBonusMastery(ItemState& data);
  /// 0.2 is 20 %.
  static float GetBonusMasteryEquipment(MasteryType masteryType);

  void OnBind() override;
  void OnStart() override;

  int HeroId = 0;
  Ref<UIHeroAttributes> HeroAttributes;
  GameRuneHandler RuneRuntimes;
  GameArtifactHandler ArtifactRuntimes;
  int LevelPassiveSkill = 0;
  int DropEquipment = 0;

 private:
  void Recompute();
  void HandlChangeHeroStat(const ChangeHeroStat& message);

  HeroBuild PlayerBuild() const;
  void CheckAndAddSkillTreeAll();
  void AddWeeklyEvent();
  void AddMonthlyCard();
  void CheckAndAddBattlePass();
  void AnalyticsHeroAttack() const;

  Ref<BattleData> battleData;
  bool _isInit = false;  // the stats hold a sum
};
