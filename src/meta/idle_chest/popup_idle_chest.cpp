/*
 * Shows the loot of the running hunt, generates what has become due, and hands it out on a claim.
 * Refresh is the centre: it repaints everything, generates the due intervals and starts the
 * ticker, whose Tick updates the clocks and calls Refresh again whenever another interval is full.
 * The record holds the hunt's start, the last generation and the last claim; the popup itself
 * keeps only shownIntervals and isCoolingDown. Opening, regaining focus and claiming all go
 * through Refresh, so time spent away is paid by the same path.
 */
#include "meta/idle_chest/popup_idle_chest.h"

#include <algorithm>
#include <cmath>

#include "config/core/config_utils.h"
#include "config/core/localize_utils.h"
#include "config/quests/quest_types.h"
#include "config/rewards/idle_chest_table.h"
#include "domain/messages/economy_messages.h"
#include "domain/player/player_data.h"
#include "domain/records/campaign_record.h"
#include "domain/records/feature_unlock_record.h"
#include "domain/records/idle_chest_record.h"
#include "domain/rewards/rewards.h"
#include "domain/time/time_manager.h"
#include "meta/idle_chest/idle_chest.h"
#include "meta/quests/quest_manager.h"
#include "platform/core/bus.h"
#include "platform/core/scope.h"
#include "platform/ui/label.h"
#include "services/analytics/analytics_service.h"
#include "services/analytics/analytics_sources.h"
#include "services/analytics/button_click.h"
#include "ui/framework/buttons/base_button.h"
#include "ui/framework/features/feature_checks.h"
#include "ui/framework/items/item_slot.h"
#include "ui/framework/menu_gallery.h"
#include "ui/framework/navigation/screen_navigator.h"
#include "ui/framework/popup_utility.h"
#include "ui/framework/widgets/page_list.h"

REGISTER_COMPONENT(PopupIdleChest)

using namespace IdleChestExtensions;

namespace {

RecordSlot<IdleChestRoamingData>& Chest() { return PlayerData::Manager().IdleChestRoamingData; }
DateTime Now() { return TimeManager::Instance().Now(); }
int64_t SecondsSince(DateTime time) { return (Now() - time).WholeSeconds(); }

float BonusShare() { return IsQuickHuntCardActive() ? IdleChestConfig::QUICK_HUNT_CARD_BONUS : 0; }
const IdleChestConfig& Table() { return *ConfigUtils::GetDatabase<IdleChestConfig>(); }
std::string MinutesAndSeconds(int64_t seconds) { return fmt::format("{:02}:{:02}", seconds / 60, seconds % 60); }
int World() { return PlayerData::Manager().CampaignRoammingData->WorldUnlock; }

// The bonus is rounded down here and up for experience. With 25 per interval and a bonus of 0.3,
// for example, 7.5 becomes 7 coins, so an hour shows 3 * 32 = 96; the same numbers give 3 * 33 =
// 99 experience.
int CalculateCoinsPerHour() {
  const int gold = static_cast<int>(Table().GetDropGold(World()));
  return COUNT_PER_HOUR * (gold + static_cast<int>(static_cast<float>(gold) * BonusShare()));
}

int CalculateExpsPerHour() {
  const int exp = static_cast<int>(Table().GetDropAccountExp(World()));
  return COUNT_PER_HOUR * (exp + static_cast<int>(std::ceil(static_cast<float>(exp) * BonusShare())));
}

}  // namespace

void PopupIdleChest::Inject(Scope& scope) {
  BasePopup::Inject(scope);
  questManager = scope.Resolve<QuestManager>();
}

void PopupIdleChest::OnCreate() {
  BasePopup::OnCreate();
  claimButton->AddListener(this, &PopupIdleChest::OnClaim);
  quickHuntButton->AddListener(this, &PopupIdleChest::OnQuickHunt);
  Bus::Subscribe<IdleChestChangeMessage>(this, &PopupIdleChest::RefreshBadge);
  Bus::Subscribe<ChangeStamina>(this, [this](const ChangeStamina& change) {
    if (ConcernsQuickHunts(change) && Owner().IsActive()) RefreshBadge();
  });
}

Task<> PopupIdleChest::Initialize(Args args) {
  Refresh();
  return BasePopup::Initialize(args);
}

void PopupIdleChest::DidPopExit(Args args) {
  BasePopup::DidPopExit(args);
  ticker.Stop();
}

// Stopping comes first in both cases; with the focus back, Refresh pays for the time away and
// starts the ticker again.
void PopupIdleChest::OnAppFocus(bool focused) {
  if (!IsActiveAndEnabled()) return;
  ticker.Stop();
  if (focused) Refresh();
}

void PopupIdleChest::Refresh() {
  coinsPerHour->SetKey(unitPerHour, {ToText(CalculateCoinsPerHour())});
  expsPerHour->SetKey(unitPerHour, {ToText(CalculateExpsPerHour())});
  quickHuntButton->SetActiveButton(Utils::IsUnlockFeature(EFeature::QuickHuntButton, false), true);
  // This has to come before the intervals are counted, or the hunt would seem to have lasted since
  // the minimum date. The new start gives exactly one full interval.
  if (Chest()->lastTimeHunted == DateTime::MinValue()) {
    Chest().Update([](IdleChestRoamingData& chest) -> void {
      chest.lastTimeHunted = Now().AddMinutes(-HUNT_TIME_INTERVAL_IN_MINUTES);
    });
  }
  shownIntervals = HuntSeconds() / HUNT_TIME_INTERVAL_IN_SECONDS;
  RefreshBadge();
  RefreshMaxTimeBadge();
  WarmUpHunt();
  // A claim keeps the begun part of an interval, so the next one can be full less than 20 minutes
  // after it. CooldownNextClaim goes by the hunt instead and makes the button ready in that case.
  ShowClaimable(SecondsSince(Chest()->lastTimeClaimed) >= HUNT_TIME_INTERVAL_IN_SECONDS);
  if (isCoolingDown) CooldownNextClaim();
  RepaintRewards(GenerateDueRewards());
  ticker.Start(*this, [this] { Tick(); });
}

void PopupIdleChest::Tick() {
  WarmUpHunt();
  if (isCoolingDown) CooldownNextClaim();
  const int64_t intervals = HuntSeconds() / HUNT_TIME_INTERVAL_IN_SECONDS;
  // Refreshes once for each interval that fills, the last time at 72. After that the chest is
  // full, and only the clock texts are still written.
  if (intervals != shownIntervals && intervals <= MAX_GENERATE_PER_DAY) Refresh();
}

void PopupIdleChest::WarmUpHunt() {
  // A start in the future shows as 00:00:00 rather than as a negative time. For example, 12300
  // seconds give 03:25:00.
  const int64_t seconds = std::max<int64_t>(HuntSeconds(), 0);
  if (seconds >= MAX_HUNT_TIME) {
    huntWarmUpTime->SetText(MAX_HUNT_TIME_FORMAT);
    return huntWarmUpTime->SetTextColor(maxTimeColor);
  }
  const std::string time = fmt::format("{:02}:{:02}:{:02}", seconds / 3600, seconds / 60 % 60, seconds % 60);
  huntWarmUpTime->SetKey(huntedTimeKey, {time});
  huntWarmUpTime->SetTextColor(seconds < HUNT_TIME_INTERVAL_IN_SECONDS ? smallTimeColor : claimableTimeColor);
}

void PopupIdleChest::CooldownNextClaim() {
  const int64_t left = HUNT_TIME_INTERVAL_IN_SECONDS - HuntSeconds();
  if (left <= 0) return RefreshClaimable();
  claimableCooldownTime->SetText(MinutesAndSeconds(left));
}

void PopupIdleChest::RefreshClaimable() {
  ShowClaimable(true);
  // Loot that is already waiting includes this interval, so one is generated only for an empty
  // chest. Store then sets lastTimeGenerated to now, which keeps GenerateDueRewards from paying it
  // twice.
  if (Chest()->unclaimedRewards.empty()) RepaintRewards(GenerateRewards(1));
}

void PopupIdleChest::ShowClaimable(bool isReady) {
  isCoolingDown = !isReady;
  claimButton->SetActiveButton(isReady, true);
  readyToClaimGo->SetActive(isReady);
  cooldownGo->SetActive(!isReady);
}

void PopupIdleChest::RefreshBadge() {
  const bool isOpen = Utils::IsUnlockFeature(EFeature::QuickHuntButton, false);
  quickHuntNotice->SetActive(isOpen && CanHuntQuickly());
  // While the feature is locked this leaves the full notice alone; Refresh updates it in either
  // case.
  if (isOpen) RefreshMaxTimeBadge();
}

void PopupIdleChest::RefreshMaxTimeBadge() { maxTimeNotice->SetActive(HuntSeconds() >= MAX_HUNT_TIME); }

// Despite being const it changes the record whenever something is due. Otherwise it returns the
// stored list, so opening the popup repeatedly adds nothing.
const ItemList& PopupIdleChest::GenerateDueRewards() const {
  const IdleChestRoamingData& chest = *Chest();
  const int64_t hunted = HuntSeconds();
  if (chest.lastTimeGenerated == DateTime::MinValue()) {
    return GenerateRewards(static_cast<int>(std::min<int64_t>(hunted, MAX_HUNT_TIME) / HUNT_TIME_INTERVAL_IN_SECONDS));
  }
  // A full hunt is topped up to 72 intervals: with 30 generated so far, 42 are added. From then on
  // the stored loot stays as it is.
  if (hunted >= MAX_HUNT_TIME) {
    if (chest.lastGeneratedCount < MAX_GENERATE_PER_DAY) {
      return GenerateRewards(MAX_GENERATE_PER_DAY - chest.lastGeneratedCount);
    }
    return chest.unclaimedRewards.empty() ? GenerateRewards(MAX_GENERATE_PER_DAY) : chest.unclaimedRewards;
  }
  // The part of an interval that was already running at the last generation counts too. Hunt begun
  // at 10:00, generated at 10:50, now 11:05: 600 seconds carried and 900 since make 1500, so 1
  // interval is due, although only 15 minutes have passed.
  const int64_t carried =
      (chest.lastTimeGenerated - chest.lastTimeHunted).WholeSeconds() % HUNT_TIME_INTERVAL_IN_SECONDS;
  const int64_t due = (SecondsSince(chest.lastTimeGenerated) + carried) / HUNT_TIME_INTERVAL_IN_SECONDS;
  if (due < 1) return chest.unclaimedRewards;
  return GenerateRewards(static_cast<int>(std::min<int64_t>(due, MAX_GENERATE_PER_DAY)));
}

void PopupIdleChest::RepaintRewards(const ItemList& rewards) {
  ShowRows<UIBaseItem>(rewardContainer, itemTemplate, rewards,
                       [](UIBaseItem& slot, const ItemPtr& item) { slot.SetData(item).Forget(); });
  ShowPart(empty, rewards.empty());
  // The count belongs to the unclaimed loot, so it starts from zero along with an empty list.
  if (rewards.empty()) {
    Chest().Update([](IdleChestRoamingData& chest) -> void { chest.lastGeneratedCount = 0; });
  }
}

void PopupIdleChest::OnClaim() {
  if (Chest()->unclaimedRewards.empty()) {
    const std::string left = MinutesAndSeconds(HUNT_TIME_INTERVAL_IN_SECONDS - HuntSeconds());
    const std::string text = LocalizeUtils::GetLocalize(avaiableIn.table, avaiableIn.key, {left});
    return PopupUtility::ShowToastMessage(text).Forget();
  }
  // The rewards are granted from the record's own list, so this must come before the list is
  // cleared.
  Utils::AddRewards(Chest()->unclaimedRewards, ZQAnalyticsServiceSource::idle_chest);
  Chest().Update([](IdleChestRoamingData& chest) -> void {
    const auto begunAgo = [](int64_t seconds) {
      return Now().AddSeconds(-static_cast<double>(seconds % HUNT_TIME_INTERVAL_IN_SECONDS));
    };
    const int64_t hunted = HuntSeconds();
    chest.unclaimedRewards.clear();
    chest.lastTimeClaimed = Now();
    chest.lastGeneratedCount = 0;
    chest.lastTimeGenerated = begunAgo(SecondsSince(chest.lastTimeGenerated));
    // The remainder stays with the player: after 50 minutes the new hunt counts as begun 10
    // minutes ago. A full hunt starts from zero, since time beyond the limit earns nothing.
    chest.lastTimeHunted = hunted >= MAX_HUNT_TIME ? Now() : begunAgo(hunted);
  });
  Refresh();
  Bus::Publish(IdleChestChangeMessage{});
  questManager->Trigger(QuestType::RewardedAFK, 1);
}

void PopupIdleChest::OnQuickHunt() {
  if (!Utils::IsUnlockFeature(EFeature::QuickHuntButton, true)) return;
  ScreenNavigator::ContainerManager()->LoadModalAsync("PopupQuickHunt").Forget();
  ZQAnalyticsService::button_click(ButtonClickCategory::idle_chest, ButtonClick::quick_hunt, 0);
}

GALLERY(IdleChest) {
  const auto away = [](double hours) {
    return [hours] {
      PlayerData::Manager().FeatureUnlockRoamingData->UnlockFeature(EFeature::QuickHuntButton);
      Chest()->lastTimeHunted = Now().AddHours(-hours);
      RefreshQuickHunt();
      return Args();
    };
  };
  AddOverMenu(gallery, "PopupIdleChest", "PopupIdleChest", away(5.7));
  AddOverMenu(gallery, "PopupIdleChest_full", "PopupIdleChest", away(30));
  // 0.84 hours are 3024 seconds, so 2 intervals are full and 624 seconds remain, which leaves the
  // cooldown near 09:36 after the claim.
  AddOverMenu(gallery, "PopupIdleChest_claimed", "PopupIdleChest", away(0.84),
              "tap PopupIdleChest/Claim \n wait-for PopupRewardItem \n back \n wait-gone PopupRewardItem");
  AddOverMenu(gallery, "PopupQuickHunt", "PopupQuickHunt", away(1));
}
