#pragma once

#include "config/enums/feature.h"
#include "platform/assets/string_tables.h"
#include "platform/core/event.h"
#include "platform/core/task.h"
#include "platform/data/fields.h"
#include "platform/scene/component.h"
#include "platform/time/date_time.h"

class BaseButton;
class IAPController;
class IGameData;
class Label;
class UITimeRemain;

/// Gems of the premium cards were taken, or a card was bought.
struct PremiumCardRefreshData {};

/// One of the premium cards: whether it is active and until when, its price and its daily gems.
class PremiumCardBaseItem : public Component {
 public:
  virtual int64_t GetClaimableGem() const { return 0; }
  virtual bool CanClaimReward() const { return GetClaimableGem() > 0; }
  virtual void Refresh();
  virtual void OnClaim(bool showPopup) {}
  virtual void OnBuy();
  /// While the account's level is too low, or the mode locked that the card is for.
  virtual bool IsHidden() const;
  bool IsFor(EFeature feature) const { return mode == feature; }

  void Inject(Scope& scope) override;
  void OnStart() override;

  /// It has changed something that the popup shows.
  Event<> RewardRefreshAction;

 protected:
  virtual std::string ProductId() const = 0;
  virtual bool IsActive() const = 0;
  /// What a purchase pays at once.
  virtual int64_t InstantGems() const;
  virtual int64_t DailyGems() const { return 0; }
  bool IsBelowLevel() const;
  /// Counts down while the card is active, and else tells how long it would last.
  void ShowCountdown(int64_t secondsLeft);
  /// Tells the whole days that are left, and else what the card is good for.
  void ShowDaysLeft(DateTime enabled);
  /// The window follows the card's end.
  Task<> RefreshAt(int64_t seconds);

  Ref<BaseButton> claimButton;
  Ref<BaseButton> buyButton;
  Ref<SceneObject> activatedGo;
  Ref<SceneObject> notActivatedGo;
  Ref<Label> instantGemCountText;
  Ref<Label> dailyGemCountText;
  Ref<Label> cooldownText;
  Ref<UITimeRemain> timeRemain;
  Ref<SceneObject> badge;
  int accountLevelToUnlock = 0;
  EFeature mode = EFeature::None;
  LocalizedString cooldownTextKey{"event_game", "card_cooldown_day"};
  LocalizedString availableIn30DaysLocalize{"event_game", "time_limit_30_days"};
  FIELDS(PremiumCardBaseItem, claimButton, buyButton, activatedGo, notActivatedGo, instantGemCountText,
         dailyGemCountText, cooldownText, timeRemain, badge, accountLevelToUnlock, mode, cooldownTextKey,
         availableIn30DaysLocalize)

  Ref<IAPController> offers;
  Ref<IGameData> gameData;
  CancelSource end;
};
