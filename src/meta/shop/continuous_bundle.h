#pragma once

#include <map>
#include <memory>
#include <vector>

#include "meta/shop/i_bundle_runtime.h"
#include "meta/shop/season_window.h"
#include "platform/core/event.h"
#include "platform/core/scope.h"

class ContinuousBundleController;
class IValidate;
struct ContinuousBundleConfig;
struct ContinuousBundleLevelConfig;
struct ContinuousBundleTriggerConfig;
struct ContinuousBundleUserData;

/// One step of a trail of rewards.
class ContinuousBundleLevelController : public Object {
 public:
  void SetData(ContinuousBundleController& controller, int id, int level);

  const ContinuousBundleLevelConfig& Config() const { return *config; }
  ContinuousBundleUserData& UserData() const;
  ItemList Rewards() const;
  const std::string& RewardSource() const { return source; }
  /// When the trail hides, in server seconds.
  int64_t SeasonEnd() const;

  /// Whether it is the next one to take. A step that lies further on says so in a toast.
  bool CanClaim() const;
  /// Counts the step. Whoever calls this grants its rewards.
  void Claim();
  // Each does nothing out of turn.
  void ClaimFree();
  void ClaimAds();
  void ClaimIAP();

  int Id = 0;
  int Level = 0;

 private:
  Ref<ContinuousBundleController> bundle;
  const ContinuousBundleLevelConfig* config = nullptr;
  std::string source;
};

/// A trail of rewards that are taken in order: for nothing, for an ad or for money. Once triggered it comes back with
/// each season, from its first step.
class ContinuousBundleController : public Object {
 public:
  void Inject(Scope& scope) override { resolver = scope; }
  void SetData(int id);

  const ContinuousBundleConfig& Config() const { return *config; }
  const ContinuousBundleTriggerConfig& ConfigTrigger() const { return *configTrigger; }
  ContinuousBundleUserData& UserData() const;

  /// Whether it triggers now. This does not save.
  void CheckCondition();
  int GetCurrentSeason() const { return Window().Season(); }
  bool CanShowBundle() const;
  /// In seconds, until the trail hides.
  int64_t GetTimeRemain() const { return Window().TimeRemain(); }
  /// Opens the steps again in a new season. Does not save.
  void CheckAndResetReward();
  std::shared_ptr<ContinuousBundleLevelController> GetLevelController(int level);
  /// Whether the next step costs no money.
  bool CanShowNoti();

  int Id = 0;
  Event<> OnRefresh;  // after every claim

 private:
  SeasonWindow Window() const;

  const ContinuousBundleConfig* config = nullptr;
  const ContinuousBundleTriggerConfig* configTrigger = nullptr;
  std::map<int, std::shared_ptr<ContinuousBundleLevelController>> levels;
  std::vector<std::shared_ptr<IValidate>> conditions;
  Ref<Scope> resolver;
};

/// A step that is bought.
class ContinuousBundleRuntime : public IBundleRuntime {
 public:
  explicit ContinuousBundleRuntime(std::shared_ptr<ContinuousBundleLevelController> level);

  std::string ProductId() const override { return productId; }
  ItemList Rewards() const override { return level->Rewards(); }
  std::string RewardSource() const override { return level->RewardSource(); }
  bool CanBuy() const override { return IsNext(); }
  int64_t PeriodEnd() const override { return level->SeasonEnd(); }
  /// A purchase that completes late or a second time pays, but does not skip the steps that have come since.
  void BuyBundle() override;

 private:
  bool IsNext() const;

  std::shared_ptr<ContinuousBundleLevelController> level;
  std::string productId;
};
