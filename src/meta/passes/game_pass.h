#pragma once

#include <map>
#include <memory>

#include "config/passes/game_pass_table.h"
#include "domain/records/game_pass_record.h"
#include "domain/records/pass_lane.h"
#include "domain/rewards/reward_services.h"
#include "platform/core/event.h"
#include "services/analytics/analytics_parameter.h"

class GamePassCategoryController;
class GamePassGroupController;
struct GamePassCategoryUserData;
struct GamePassGroupUserData;
struct GamePassLevelUserData;
struct GamePassRoamingData;

/// A level of a pass, with what the player took there.
struct GamePassLevelController {
  bool IsPassed() const;
  bool CanClaimFree() const;
  bool CanClaimPremium() const;
  bool CanClaimPremium2() const;
  /// Reached and not taken, whether or not the lane was bought.
  bool CanShowFxCanClaim() const;
  bool CanShowFxCanClaim2() const;
  bool CanClaim() const { return CanClaimFree() || CanClaimPremium() || CanClaimPremium2(); }

  GamePassLevelUserData* UserData = nullptr;
  const GamePassLevelConfig* Config = nullptr;
  GamePassGroupController* GroupController = nullptr;
};

/// A stretch of levels, whose two premium lanes are bought together.
class GamePassGroupController : public Object {
 public:
  void Init(GamePassGroupUserData& userData, const GamePassGroupConfig& config, GamePassCategoryController& category);

  GamePassLevelController* GetLevelController(int level);
  GamePassLevelController& GetLevelIndexController(int index) { return levels.at(index); }
  int Count() const { return static_cast<int>(levels.size()); }
  /// Marks everything that can be claimed as claimed, and gives it. `lastIndex` is the last level that paid, or -1.
  ItemList GetRewardOnClaim(int& lastIndex);
  /// Pays all that has been reached on the open lanes.
  virtual void OnClaim();
  bool CanShowNoti() const;
  float GetFillAmount(int configLevel) const;
  /// The first level with something to claim, or else the last one reached.
  int GetJumpToDataIndex() const;

  int Exp() const;
  int Level() const;
  std::string ProductId() const { return Config->productId; }
  std::string ProductId2() const { return Config->productId2; }
  /// Opens what the product pays for.
  void Buy(const std::string& product);
  /// See `PassLane`.
  void Open(const std::string& product);
  void PutOnLanes();
  void LeaveLanes();
  const GamePassLevelConfig& LastLevelConfig() const { return *levels.back().Config; }

  const GamePassGroupConfig* Config = nullptr;
  GamePassGroupUserData* UserData = nullptr;
  GamePassCategoryController* CategoryController = nullptr;
  Event<> OnRefresh;  // after a claim

 protected:
  void Pay(ItemList rewards, const AnalyticsParameters& details = {});

 private:
  PassLane Lane() const;
  PassLane Lane2() const;
  void ShareClaims();

  std::vector<GamePassLevelController> levels;
  std::vector<int> Exps;
};

/// The journey pass reports its season with each claim.
class BattlePassNormalGroupController : public GamePassGroupController {
 public:
  void OnClaim() override;
};

/// One pass: its experience, and the groups that it climbs through.
class GamePassCategoryController : public IRewardPass, public Object {
 public:
  void Init(GamePassCategoryUserData& userData, std::shared_ptr<GamePassCategoryConfig> config);
  std::shared_ptr<GamePassGroupController> GetGroupController(int groupId) const;
  /// Does not save.
  void AddExp(int exp) override;
  /// For whoever has written the experience directly.
  void OnChangeExp();
  const GamePassLevelConfig& GetCurrentLevelConfig() const;
  const GamePassLevelConfig& GetLevelConfigByExp(int exp) const;
  const GamePassLevelConfig* GetLevelConfigByLevel(int level) const;
  bool CanShowNoti() const;
  ItemList GetRewardOnClaim();
  /// Which one runs.
  void SetSeason(int64_t season, int64_t timeEnd);
  /// Season `next` takes the place of `season`, which is 0 before the first. What was reached and not taken is paid
  /// once the menu is free, if the player could see it.
  void EndSeason(int64_t season, int64_t next, bool wasOpen);
  /// Like `EndSeason`, without the payment.
  void TurnSeason(int64_t season, int64_t next);
  void PutOnLanes();
  /// Whether the player has been in that season.
  bool Knows(int64_t season) const;
  /// What a product's lanes bring of the levels reached in a season that has ended while it was being paid for.
  ItemList TakeLate(const std::string& product, int64_t seasonEnd);
  int Exp() const;

  GamePassCategoryUserData* UserData = nullptr;
  std::shared_ptr<GamePassCategoryConfig> Config;
  int Level = 0;
  std::map<int, std::shared_ptr<GamePassGroupController>> Groups;

 private:
  /// A season that began before the levels' prices changed keeps its place on the track.
  void KeepPlace();
};

/// The passes that are climbed with experience: the lottery's, the gold rush's and the journey pass.
class GamePassController {
 public:
  void Init();
  std::shared_ptr<GamePassCategoryController> GetGamePassCategoryController(GamePassCategoryType type) const;

 private:
  std::map<GamePassCategoryType, std::shared_ptr<GamePassCategoryController>> categories;
};
