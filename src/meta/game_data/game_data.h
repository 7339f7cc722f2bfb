#pragma once

#include <map>
#include <memory>
#include <string>
#include <vector>

#include "config/core/base_item.h"
#include "foundation/helpers/singleton.h"
#include "server/sync/user_models_services.h"
#include "ui/framework/windows/game_data_access.h"

class AgentAttributes;
class ArenaModeController;
class BasePassController;
class BattleData;
class BattlePassController;
class BattlePassNormalController;
class BossRaidModeController;
class EquipmentBannerController;
class EventGoldMineX2Controller;
class EventStarControllerCollection;
class GachaHandlerFactory;
class GamePassController;
class GoldMineController;
class HeroBannerController;
class HeroController;
class IAdsRuntime;
class IRemoteConfigService;
class ItemState;
class MainMenuPopupContainerService;
class MenuFeature;
class QuestManager;
class SevenDayController;
class SurvivalModeController;
class TowerModeController;
class UnlockFunctionService;
enum class AdsType;
enum class BasePassType;
enum class EquipmentType;
enum class QuestType;
struct DailyLoginRuntime;
struct DailyLoginUserData;
struct OnAccountChangeLevel;

using MenuFeatures = std::vector<std::shared_ptr<MenuFeature>>;

/// The root of everything outside a battle. It owns the features' controllers, sets them up at boot and again whenever
/// the player's records are replaced, and turns the day. Most features include this header, so it names their types
/// only; the files beside it know them. See docs/boot.md.
class GameData : public Singleton<GameData>, public IGameData, public IUserModelsOwner {
 public:
  GameData();
  ~GameData() override;

  /// The two most recent of the game's main scenes.
  static const std::string& LastScene();
  static const std::string& CurrentScene();

  void Initialize(bool force) override;
  /// The daily services and the modes. They run again with each new day.
  void InitServices();
  Task<> InitUserModels();
  /// Brings outdated equipment up to date, and keeps what the player got for it in `ConvertItem`.
  void ConvertEquipment();

  bool HasSkipedAds() override;
  std::shared_ptr<IAdsRuntime> GetAdsRuntime(AdsType adsType) const override;
  std::optional<int> RunningStarEventId() override;
  void LogRemoveAdsLeftTime() const;
  Ref<AgentAttributes> GetHeroAttributes() const;
  HeroPower GetHeroPower() override;
  UserPowerModels GetProfilePower() override;
  ActionPermission GetUserPermission() const override { return UserPermission; }
  const BaseEventSeasonConfigServer* BossRaidSeasons() const override;
  const BaseEventSeasonConfigServer* ArenaSeasons() const override;
  /// All that the player owns of one type, in the order in which lists show it.
  std::vector<std::shared_ptr<ItemState>> GetEquipment(EquipmentType equipmentType);
  /// Brings the record's items into that order.
  void CheckAndSortEquipment();
  BasePassController GetBasePassController(BasePassType type) const;

  // The daily services, in daily_services.cpp. Most wait for a clock that is synced with the back end.
  void InitDailyLogin();
  void InitDailyLoginWeekly();
  void InitDailyLoginMonthhly();
  /// Counts today as a day on which the player came, once.
  void RefreshDailyLogin();
  void CheckAndRefreshDailyLogin(DailyLoginUserData& userData);
  bool CanShowButtonDailyLogin() const;
  bool CanClaimDailyLoginWeekly() const;
  void InitDailyQuest();
  void InitWeeklyQuest();
  void CheckAndInitSevenDay();
  void CheckAndRefreshPremiumCardsGemFree();
  /// Estimates the days of a save that never counted them.
  void FixDataLogin();

  void Inject(Scope& scope) override;
  void OnStart() override;
  void OnFrame() override;
  void OnDestroy() override;

  Ref<HeroController> heroController;
  FIELDS(GameData, heroController)

  ActionPermission UserPermission = ActionPermission::NormalPlayer;
  int HeroSelect = 0;
  std::vector<DailyLoginRuntime> WeeklyDatas;
  std::vector<DailyLoginRuntime> MonthlyDatas;
  ItemList ConvertItem;
  std::map<AdsType, std::shared_ptr<IAdsRuntime>> AdsRuntimes;
  std::shared_ptr<EquipmentBannerController> EquipmentBanner;
  std::shared_ptr<HeroBannerController> HeroBanner;
  std::shared_ptr<GachaHandlerFactory> gachaFactory;
  Ref<QuestManager> questManager;
  Ref<EventStarControllerCollection> EventStar;
  std::shared_ptr<GamePassController> GamePass;
  std::shared_ptr<BattlePassController> BattlePass;
  std::shared_ptr<BattlePassNormalController> BattlePassNormal;
  std::shared_ptr<SevenDayController> SevenDay;
  MenuFeatures Features;
  Ref<UserModelsServices> Users;  // none while the user server is off
  std::shared_ptr<BossRaidModeController> BossRaidMode;
  std::shared_ptr<ArenaModeController> ArenaMode;
  std::shared_ptr<TowerModeController> TowerMode;
  std::shared_ptr<SurvivalModeController> SurvivalMode;
  std::shared_ptr<GoldMineController> GoldMine;
  std::shared_ptr<EventGoldMineX2Controller> EventGoldMineX2;

 private:
  /// Another server knows nothing of the profile that was cached from the last one.
  static void CheckAndResetURL();
  void InitAds();
  /// Lets the layers below reach the quests and the ad placements.
  void BindServices();
  /// Only the latest wait counts.
  Task<> DelayNewDay();
  void NewDay();
  void TriggerQuest(QuestType type, int64_t count) const;

  void HandleNextTime();
  void HandleOnAccountChangeLevel(const OnAccountChangeLevel& message);
  void HandleReloadData();

  Ref<BattleData> battleData;
  Ref<MainMenuPopupContainerService> menuPopup;
  Ref<UnlockFunctionService> unlockFunction;
  Ref<IRemoteConfigService> _remoteConfig;
  Ref<Scope> resolver;
  bool isInitAds = false;  // `Initialize` has begun
  CancelSource _cancellationNewDay;
};
