#pragma once

#include "combat/map_mods/base_map_mod.h"
#include "gameplay/modes/timed_game_controller.h"

class SurvivalModeController;
class SurvivalScriptableObject;
enum class ElementalTag;
struct ValueTimeConfig;

/// The survival event: one room without an end, under the day's modifiers. Its enemies grow by the clock, in proportion
/// to the hero. The time survived is the score. Practice is the same, but leaves no trace.
class SurvivalGameController : public TimedGameController, public IEnemyDamageGrowth {
 public:
  static constexpr int HeroMaxLevel = 20;

  int GameTimeDuration() const override;
  ModifierPtr DmgEnemyModifierMap() const override { return _dmgEnemyModifierMap; }

  Task<> Initialize() override;
  Task<> NextLevel() override { return PrepareLevel(); }
  Task<> OnBeforeEnd(BattleResultType battleResult) override;

  void Inject(Scope& scope) override;

 private:
  const RoomLayoutTable& Table() const override;
  Task<> LoadMap() override;
  void OnExecute() override;
  void SetupBoon() override;
  Task<> SetupTeamForRoom(int roomIndex) override;
  void OnEnemyKilled(const BaseEnemy& enemy) override;
  Task<> DropFXReward(Vec3, ItemPtr) override { return {}; }
  std::string PopupDefeat() const override { return PopupVictory(); }
  RoomReport Report() const override;

  /// The elements whose boons are on offer: three, with those of the day's buffs among them.
  std::vector<ElementalTag> SetupBoonRoller(std::vector<ElementalTag>& left) const;
  Task<> BuffPlayer();
  void FollowSchedules();

  Ref<SurvivalModeController> _survivalMode;
  Ref<BaseMapConfiguration> _currentMap;
  ModifierPtr _dmgEnemyModifierMap;
  ModifierPtr _hpEnemyModifierMap;
  float BalanceEnemyDamageConst = 1;
  float BalanceEnemyHpConst = 1;
  float originPlayerDamage = 0;
  float originPlayerHp = 0;
  // The next row of each schedule. The first is never applied.
  int _cacheDmgTargetTimeIndex = 1;
  int _cacheHpTargetTimeIndex = 1;
  int _cacheExpTargetTimeIndex = 1;
};
