/*
 * Draws the premium cards and works out whether a card is active, how long it still runs and what
 * gems it can pay. PremiumCardBaseItem does what they have in common, and a subclass supplies
 * ProductId and IsActive; those that run out or pay gems also override Refresh, the gems or the
 * claim. An overriding Refresh runs the base one first and then adds the time left. Purchases,
 * claims and the end of a month raise RewardRefreshAction, through which the owner of the cards
 * learns that it must redraw them.
 */
#include "meta/cards/premium_card_items.h"

#include "config/core/localize_utils.h"
#include "config/rewards/idle_chest_table.h"
#include "config/shop/iap_product_ids.h"
#include "domain/messages/economy_messages.h"
#include "domain/player/player_data.h"
#include "domain/records/account_record.h"
#include "domain/records/event_record.h"
#include "domain/records/idle_chest_record.h"
#include "domain/records/periods_record.h"
#include "domain/records/premium_cards_record.h"
#include "domain/rewards/rewards.h"
#include "domain/time/time_manager.h"
#include "domain/time/until_date.h"
#include "foundation/helpers/number_extensions.h"
#include "meta/idle_chest/idle_chest.h"
#include "meta/shop/iap_controller.h"
#include "meta/shop/subscription_bundle_runtime.h"
#include "platform/core/bus.h"
#include "platform/core/scope.h"
#include "platform/services/store_client.h"
#include "platform/ui/label.h"
#include "services/analytics/analytics_sources.h"
#include "ui/framework/buttons/base_button.h"
#include "ui/framework/features/feature_checks.h"
#include "ui/framework/popup_utility.h"
#include "ui/framework/utils/service_utils.h"
#include "ui/framework/widgets/show.h"
#include "ui/framework/widgets/time_remain.h"
#include "ui/framework/windows/game_data_access.h"

namespace {

constexpr int kMonthSeconds = DungeonSweepCard::kDuration;

const TimeManager& Time() { return TimeManager::Instance(); }
const EventRoammingData& Cards() { return *PlayerData::Manager().EventRoammingData; }
auto& IdleChest() { return PlayerData::Manager().IdleChestRoamingData; }

// Adds up the gem items and skips the rest: 100 gems, 500 gold and 20 gems give 120. An empty list
// gives 0.
int64_t GemsIn(const ItemList& items) {
  int64_t gems = 0;
  for (const ItemPtr& item : items) {
    if (item->ItemType == ItemType::Gem) gems += item->Quantity;
  }
  return gems;
}

}  // namespace

void PremiumCardBaseItem::Inject(Scope& scope) {
  offers = scope.Resolve<IAPController>();
  gameData = scope.Resolve<IGameData>();
}

void PremiumCardBaseItem::OnStart() {
  // A card's own button shows the reward popup. Whoever claims several cards at once passes false
  // and shows one popup for them together.
  claimButton->AddListener(this, [this] { OnClaim(true); });
  buyButton->AddListener(this, [this] { OnBuy(); });
  Bus::Subscribe<AfterBuyIAPComplete>(this, [this](const AfterBuyIAPComplete& purchase) {
    // The message tells of any purchase, so a card reacts to its own product alone, and not while
    // its object is inactive.
    if (purchase.productId != ProductId() || !Owner().IsActive()) return;
    RewardRefreshAction();
    Bus::Publish(PremiumCardRefreshData{});
  });
}

void PremiumCardBaseItem::Refresh() {
  const bool isActive = IsActive();
  activatedGo->SetActive(isActive);
  notActivatedGo->SetActive(!isActive);
  ShowPart(buyButton, !isActive);
  if (!isActive) buyButton->SetText(StoreClient().PriceText(ProductId()));
  // An active card with daily gems keeps the button even after the claim, when it is merely
  // disabled. A card without daily gems has none.
  ShowPart(claimButton, isActive && DailyGems() > 0);
  claimButton->SetActiveButton(CanClaimReward());
  badge->SetActive(CanClaimReward());
  instantGemCountText->SetText(NumberExtensions::FormatNumber(InstantGems()));
  dailyGemCountText->SetText(NumberExtensions::FormatNumber(DailyGems()));
}

void PremiumCardBaseItem::OnBuy() { Utils::PurchaseWithId(ProductId()); }

bool PremiumCardBaseItem::IsHidden() const { return IsBelowLevel() || !Utils::IsOpen(mode); }

bool PremiumCardBaseItem::IsBelowLevel() const {
  // The stored level counts from 0. With accountLevelToUnlock at 19 the card opens at the stored
  // level 19, which the player sees as 20.
  return PlayerData::Manager().AccountRoamingData->level < accountLevelToUnlock;
}

int64_t PremiumCardBaseItem::InstantGems() const { return GemsIn(offers->GetBundleRuntime(ProductId())->Rewards()); }

void PremiumCardBaseItem::ShowCountdown(int64_t secondsLeft) {
  ShowPart(timeRemain, true);
  if (!IsActive()) {
    // A countdown started by an earlier Refresh would write over the text, so it is stopped first.
    timeRemain->StopUpdateTimeRemain();
    return timeRemain->SetText(availableIn30DaysLocalize.Text());
  }
  timeRemain->SetTimeEndIn(secondsLeft, true, TimeRemainFormatType::Auto);
  // When the time is up the card asks IsActive again and can go back to its price.
  timeRemain->SetEndTimeCallback([this] { Refresh(); });
}

// For cards that run a month from the time they were enabled. `timeRemain` carries the offer while
// the card is not active, and once it is, `cooldownText` counts the days instead of describing the
// product.
void PremiumCardBaseItem::ShowDaysLeft(DateTime enabled) {
  ShowPart(timeRemain, !IsActive());
  if (!IsActive()) {
    timeRemain->SetText(availableIn30DaysLocalize.Text());
    return cooldownText->SetText(LocalizeUtils::GetProductDescription(ProductId()));
  }
  // The time used up is measured on the clock that Periods gives for this product, the same one
  // that PC_DungeonItem::IsActive goes by.
  const int64_t left = kMonthSeconds - (Periods::TimeOf(ProductId(), enabled) - enabled).WholeSeconds();
  constexpr int64_t kDay = TimeManager::TIME_SECONDS_OF_DAY;
  // Rounds up, so a day that has begun counts in full. With days of 86400 seconds, 86401 seconds
  // left show 2, 86400 show 1, and so does a single second.
  cooldownText->SetKey(cooldownTextKey, {ToText((left + kDay - 1) / kDay)});
  // One second more, so that the refresh falls after the end of the month and not on it.
  RefreshAt(Time().NowInSeconds() + left + 1).Forget();
}

Task<> PremiumCardBaseItem::RefreshAt(int64_t seconds) {
  // Refresh starts a wait whenever the card is active, so the source is renewed to leave just the
  // latest one running. Disabling the card ends it too.
  co_await UntilDate(seconds, end.Renew() | DisableToken());
  // Raises the action instead of calling Refresh, because the owner's total and the visibility of
  // other cards may have changed as well.
  RewardRefreshAction();
}

/// A card that sweeps a mode until a fixed time.
class SweepCardItem : public PremiumCardBaseItem {
 public:
  void Refresh() override {
    PremiumCardBaseItem::Refresh();
    ShowCountdown(SecondsLeft());
  }

 protected:
  virtual const SweepCardUserData& Card() const = 0;
  // The flag may still be set when the time has run out, so both are asked. With an EndTime of
  // 1000 the card is active at 999, with 1 second left, and no longer at 1000.
  bool IsActive() const override { return Card().IsActive && SecondsLeft() > 0; }

 private:
  int64_t SecondsLeft() const { return Card().EndTime - Periods::TimeOf(ProductId(), Card().ActiveTime); }
  FIELDS(SweepCardItem)
};

class PC_BossRaidItem : public SweepCardItem {
 protected:
  std::string ProductId() const override { return IAPProductIds::BossRaidSweepCard; }
  const SweepCardUserData& Card() const override {
    return PlayerData::Manager().PremiumCardsRoamingData->BossRaidPremiumCards;
  }
  FIELDS(PC_BossRaidItem)
};

class PC_GoldMineItem : public SweepCardItem {
 protected:
  std::string ProductId() const override { return IAPProductIds::GoldMineSweepCard; }
  const SweepCardUserData& Card() const override {
    return PlayerData::Manager().PremiumCardsRoamingData->GoldMinePremiumCards;
  }
  FIELDS(PC_GoldMineItem)
};

/// Sweeps the dungeons for a month. It goes once the player has the card that does so for good.
class PC_DungeonItem : public PremiumCardBaseItem {
 public:
  void Refresh() override {
    PremiumCardBaseItem::Refresh();
    ShowDaysLeft(Cards().dungeonSweepCard.lastTimeEnabled);
  }
  bool IsHidden() const override {
    // The same test as PC_DungeonItemForever::IsActive, so this card goes exactly when that one
    // becomes active.
    return PremiumCardBaseItem::IsHidden() || Cards().dungeonForeverSweepCard.IsAvailable(kMonthSeconds, Time().Now());
  }

 protected:
  std::string ProductId() const override { return IAPProductIds::DungeonCard; }
  bool IsActive() const override {
    const DungeonSweepCard& card = Cards().dungeonSweepCard;
    return card.IsAvailable(kMonthSeconds, Periods::TimeOf(ProductId(), card.lastTimeEnabled));
  }
  FIELDS(PC_DungeonItem)
};

class PC_DungeonItemForever : public PremiumCardBaseItem {
 protected:
  std::string ProductId() const override { return IAPProductIds::DungeonForeverCard; }
  bool IsActive() const override { return Cards().dungeonForeverSweepCard.IsAvailable(kMonthSeconds, Time().Now()); }
  FIELDS(PC_DungeonItemForever)
};

/// Everybody sees it, but it is sold from `accountLevelToUnlock` on.
class PC_QuickHuntItem : public PremiumCardBaseItem {
 public:
  int64_t GetClaimableGem() const override {
    // A card that is not active offers nothing, even if the day's gems were not taken.
    return IsActive() && !IdleChestExtensions::IsDailyRewardTaken() ? DailyGems() : 0;
  }
  void Refresh() override {
    PremiumCardBaseItem::Refresh();
    ShowDaysLeft(IdleChest()->lastTimeQuickHuntCardEnabled);
  }
  void OnClaim(bool showPopup) override {
    // One that has just run out pays nothing, and leaves the day to the next.
    if (const int64_t gems = GetClaimableGem(); gems > 0) {
      Utils::AddRewards(MakeItem(ItemType::Gem, gems), ZQAnalyticsServiceSource::premium_card,
                        {.showPopup = showPopup});
      // Written inside the condition, so a press that pays nothing does not use up the day.
      IdleChest().Update([](IdleChestRoamingData& chest) -> void { chest.lastTimeClaimedDailyReward = Time().Now(); });
    }
    // Raised even if nothing was paid, so that a card which ran out while on screen is redrawn
    // without its claim button.
    RewardRefreshAction();
    Bus::Publish(PremiumCardRefreshData{});
  }
  void OnBuy() override {
    // Because IsHidden is always false here, the buy button can be pressed below the level, and it
    // then gives a hint instead of a purchase. With accountLevelToUnlock at 9 the hint names level
    // 10.
    if (!IsBelowLevel()) return PremiumCardBaseItem::OnBuy();
    // Players count their levels from 1.
    const std::string hint = LocalizeUtils::GetLocalizeCommon("need_level_to_unlock", {accountLevelToUnlock + 1});
    PopupUtility::ShowToastMessage(hint).Forget();
  }
  bool IsHidden() const override { return false; }

 protected:
  std::string ProductId() const override { return IAPProductIds::QuickHuntCard; }
  bool IsActive() const override { return IdleChestExtensions::IsQuickHuntCardActive(); }
  int64_t DailyGems() const override { return IdleChestConfig::QUICK_HUNT_CARD_DAILY_REWARD; }
  FIELDS(PC_QuickHuntItem)
};

/// A gem card, which `PRODUCT_ID` names.
class PC_NewMonthlyCardItem : public PremiumCardBaseItem {
 public:
  int64_t GetClaimableGem() const override {
    return Runtime()->IsActive() && !Runtime()->IsClaimedDaily() ? DailyGems() : 0;
  }
  void Refresh() override {
    PremiumCardBaseItem::Refresh();
    // Hidden first, since a permanent card has no end to show. For the others ShowCountdown brings
    // it back.
    ShowPart(timeRemain, false);
    if (Runtime()->Duration != NewMonthlyPackBundleRuntime::kPermanent) ShowCountdown(Runtime()->RemainTime());
  }
  void OnClaim(bool showPopup) override {
    // Keeps a second press, or a claim of all cards after a single one, from paying again.
    if (!CanClaimReward()) return;
    Runtime()->ClaimDailyReward(showPopup);
    RewardRefreshAction();
  }

 protected:
  std::string ProductId() const override { return PRODUCT_ID; }
  bool IsActive() const override { return Runtime()->IsActive(); }
  // The base class reads the bundle's Rewards, but here the gems paid at once and those paid daily
  // are separate lists.
  int64_t InstantGems() const override { return GemsIn(Runtime()->GetInstantReward()); }
  int64_t DailyGems() const override { return GemsIn(Runtime()->GetDailyReward()); }

 private:
  std::shared_ptr<NewMonthlyPackBundleRuntime> Runtime() const {
    // Looked up anew on each call and used without a test for null, so PRODUCT_ID has to name a
    // bundle of this type.
    return offers->GetBundleRuntime<NewMonthlyPackBundleRuntime>(PRODUCT_ID);
  }

  // A field and not a constant, so that one class serves several gem cards.
  std::string PRODUCT_ID;
  FIELDS(PC_NewMonthlyCardItem, PRODUCT_ID)
};

class PC_SkipAdsItem : public PremiumCardBaseItem {
 protected:
  std::string ProductId() const override { return IAPProductIds::RemoveAds; }
  // Rests on the game data and has no end, so the base Refresh is enough.
  bool IsActive() const override { return gameData->HasSkipedAds(); }
  FIELDS(PC_SkipAdsItem)
};

// SweepCardItem is not registered: it leaves Card and ProductId open and serves as a base alone.
REGISTER_COMPONENT(PC_BossRaidItem)
REGISTER_COMPONENT(PC_GoldMineItem)
REGISTER_COMPONENT(PC_DungeonItem)
REGISTER_COMPONENT(PC_DungeonItemForever)
REGISTER_COMPONENT(PC_QuickHuntItem)
REGISTER_COMPONENT(PC_NewMonthlyCardItem)
REGISTER_COMPONENT(PC_SkipAdsItem)
