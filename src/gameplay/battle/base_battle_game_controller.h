#pragma once

#include <string>

#include "config/campaign/room_records.h"
#include "gameplay/battle/battle_earnings.h"
#include "gameplay/battle/boon_choices.h"
#include "gameplay/battle/box_drops.h"
#include "gameplay/battle/game_controller.h"
#include "gameplay/battle/room_report.h"
#include "platform/core/event.h"
#include "platform/math/vector.h"

class BaseEnemy;
class BaseMapConfiguration;
class BattleData;
class BattleManager;
class BoonManager;
class BoonRoll;
class CameraController;
class HeroController;
class IBattleHud;
class MapManager;
class ObjectOrb;
class TeamManager;
class UnitManager;
enum class MasteryType;
struct Damage;
struct GachaWorldConfig;
struct NextMap;
struct SpawnRewardInGame;

/// A run through rooms, from its start to its rewards, which every mode builds on. Its steps are spread by topic over
/// the battle_*.cpp files beside this one. See docs/battle-flow.md.
class BaseBattleGameController : public BaseGameController {
 public:
  GameMode Mode() const override;
  Ref<BoonManager> GetBoonManager() const;
  Ref<BaseMapConfiguration> CurrentMap() const;
  Ref<BoonRoll> BoonRollHandler() const;
  /// The key of the room's map.
  virtual std::string WorldName() const { return {}; }

  void Inject(Scope& scope) override;

  // The start.
  Task<> Initialize() override;
  Task<> Preload() override;
  Task<> PrepareHero() override;
  Task<> OnStartGame() override;
  /// A fraction for a mastery that is in percent.
  static float GetBonusMastery(MasteryType masteryType);

  // Rooms.
  virtual void SetCampaignData(std::shared_ptr<const CampaignData> data) { _campaignData = std::move(data); }
  Task<> PrepareLevel() override;
  void SetPositonHero(Vec3 position);

  // Experience and boons.
  virtual void LearnExp(int exp);
  /// What cleared rooms still owe the hero, who gets it a moment later.
  int RoomExpDue() const { return roomExpDue; }
  int PopupBoonCount() const override { return boonChoices.owed; }
  void SetPopupBoonCount(int count) override { boonChoices.owed = count; }
  void CheckAndShowPopupBoon() { boonChoices.CheckAndShowPopupBoon(); }

  // Earnings. The orbs only show them.
  void AddReward(const ItemPtr& item) override { earnings.Add(item); }
  void AddGem(int amount);
  /// The orbs fly to the hero, and the room's drops join the run's.
  void CollectFxReward();
  /// With the hero's bonuses.
  ItemList GetTotalRewards() override;
  /// Without the hero's bonuses.
  virtual ItemList GetTotalItemRewardSave() const { return earnings.ForSave(); }

  // The end.
  virtual bool AllowRevive() const { return allowRevive; }
  virtual void SetAllowRevive(bool allow) { allowRevive = allow; }
  Task<> OnBeforeEnd(BattleResultType battleResult) override;
  Task<> OnVictory() override;
  /// Offers the revive if there is one left, and otherwise ends the run.
  Task<> OnDefeat() override;
  Task<> OnRevive() override;
  /// The fight goes on behind the loading screen, but decides nothing any more.
  Task<> OnQuit() override;
  void CheatVictoryCampagin() { OnVictory().Forget(); }
  /// The run that follows the tutorial starts with its revive and its reroll used.
  void TutorialToWorld1();

  Ref<BattleData> battleData;
  Ref<UnitManager> unitManager;
  Ref<MapManager> mapManager;
  Ref<IBattleHud> UiBattle;  // a battle also runs without one
  std::shared_ptr<TeamManager> teamManager;

  /// Every hit of the battle, on either side.
  Event<const Damage&> OnDealDamage;
  /// What the end of the run really granted.
  ItemList rewardsConverted;
  int ReviveCount = 0;
  bool IsActiveEventX2 = false;  // doubles each room's coins
  int _enemyDropItem = 0;        // the room's box drops when this many have died before
  bool forceDropItem = false;    // the next kill drops a box
  FIELDS(BaseBattleGameController, IsActiveEventX2)

 protected:
  // The start.
  virtual Task<> SetupTeam();
  virtual void SetupBoon();
  virtual Task<> AddExperienceStartGame();

  // Rooms.
  virtual Task<> SetupTeamForRoom(int roomId);
  /// Sets the room's tuning, and calls `LoadRoom`.
  virtual Task<> LoadMap() = 0;
  struct RoomToLoad {
    std::string mapName;
    const RoomDefinitionConfig* config = nullptr;
    const RoomDefinitionConfig* next = nullptr;  // decides the exit's look
    bool withoutEnemy = false;
    bool isLast = false;  // its exit stays hidden
  };
  Task<Ref<BaseMapConfiguration>> LoadRoom(RoomToLoad room);
  /// The map is there, and its enemies are about to be chosen.
  virtual void OnMapLoaded(BaseMapConfiguration& map) {}
  bool IsLastRoom() const;
  virtual void OnEnemyKilled(const BaseEnemy& enemy);
  virtual void DamageReceiveHandler(const Damage& damage);
  virtual void OnKillAllEnemy();
  /// The toast, and then the room's experience. It goes on when this controller is replaced.
  virtual Task<> ClearedRoom();
  virtual void HandleNextMap(const NextMap& message);
  void OnComplete(BattleResultType result);

  /// The campaign's numbering, with the damage and the real time spent in this room.
  RoomReport ReportOf(std::string roomName) const;
  void ReportRoomStart(const RoomReport& room) const { room.Start(*battleData); }
  void ReportRoomEnd(const RoomReport& room, int result) const { room.End(*battleData, hero, result); }

  // Experience and boons.
  virtual void OnModifierExpBeforeLearn(int& exp);

  // Earnings.
  /// Null where no boxes drop.
  virtual const GachaWorldConfig* GetGachaWorldConfig(GameMode mode, int worldId,
                                                      WorldDifficultyType difficulty) const = 0;
  virtual std::unique_ptr<BoxDrops> MakeBoxDrops() const { return std::make_unique<BoxDrops>(); }
  /// What each enemy leaves behind for show.
  virtual ItemList KillOrbs() const { return {MakeItem(ItemType::Coin, kCoinOrbs), MakeItem(ItemType::ExpAccount, 1)}; }
  /// One orb for each unit of the item, or a heap for many.
  virtual Task<> DropFXReward(Vec3 position, ItemPtr item);
  virtual ItemList GetTotalRewardsEndGame(BattleResultType battleResult) { return GetTotalRewards(); }

  // The end.
  virtual std::string PopupVictory() const { return "PopupVictory"; }
  virtual std::string PopupDefeat() const { return "PopupDefeat"; }
  virtual Task<> OnShowVictoryPopup();
  virtual Task<> OnShowDefeatPopup();

  Ref<Scope> Resolver;
  Ref<BattleManager> battleManager;
  Ref<CameraController> cameraController;

  std::shared_ptr<const CampaignData> _campaignData;  // the room's tuning
  PlayedRooms mapLoadeds;
  double timeStartLevel = 0;  // in real time
  BattleEarnings earnings;
  BoonChoices boonChoices;
  static constexpr int kCoinOrbs = 3;

 private:
  Task<> LoadCharacter();
  Task<> LoadEquipmentPassives();
  Task<> LoadRunePassive();
  void HandleRefreshUIBattle();

  /// The room has opened.
  void StartFight();
  void RollRoomRewards();
  void OnChangeEnemiesLife(const Ref<BaseEnemy>& enemy, bool isSpawn, int quantity);
  void HandleOnKillAllEnemy();

  Task<> OnChangeLevel();

  void InitDropItem();
  void DropReward(Vec3 position);
  void GachaDropItem(Vec2 position);
  void SpawnRewardInGame(const ::SpawnRewardInGame& message);

  /// By a revive that was paid for before the run was interrupted.
  Task<> RiseAgain();
  void EndOnDisk();
  Task<> ImmortalAfterRevive();

  Ref<HeroController> heroController;
  bool allowRevive = true;
  /// A room pays once. Until the first has loaded there is nothing to pay.
  enum class RoomPay {
    Fight,  // still to be earned
    Due,    // cleared over the hero's body, and paid when he is revived
    Done,
  } roomPay = RoomPay::Done;
  int roomExpDue = 0;

  std::unique_ptr<BoxDrops> boxes;  // none where no boxes drop
  std::vector<Ref<ObjectOrb>> vfxReward;
  int _roomCollected = 0;
};
