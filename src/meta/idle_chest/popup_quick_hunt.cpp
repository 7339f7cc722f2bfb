/*
 * Offers a quick hunt, which grants a fixed number of intervals of the newest world's loot at
 * once, for energy or for an ad. Both buttons first ask HasHunt, which renews the day's counts and
 * then checks the one concerned, and both end in Hunt, which grants, counts down and publishes the
 * change. The popup repaints its counts from that message rather than from the button handlers, so
 * hunts finished by an ad callback show up in the same way. The list on display is a preview; Hunt
 * generates the actual loot separately.
 */
#include <cmath>

#include "config/core/config_utils.h"
#include "config/core/localize_utils.h"
#include "config/quests/quest_types.h"
#include "config/rewards/idle_chest_table.h"
#include "domain/messages/economy_messages.h"
#include "domain/player/player_data.h"
#include "domain/records/campaign_record.h"
#include "domain/records/currency_record.h"
#include "domain/records/idle_chest_record.h"
#include "domain/rewards/rewards.h"
#include "domain/time/period_begun.h"
#include "meta/idle_chest/idle_chest.h"
#include "meta/quests/quest_manager.h"
#include "platform/assets/string_tables.h"
#include "platform/core/bus.h"
#include "platform/core/scope.h"
#include "platform/data/asset_ref.h"
#include "platform/text/format.h"
#include "platform/ui/label.h"
#include "services/analytics/analytics_sources.h"
#include "ui/framework/buttons/base_button.h"
#include "ui/framework/buttons/price.h"
#include "ui/framework/items/item_slot.h"
#include "ui/framework/popup_utility.h"
#include "ui/framework/widgets/page_list.h"
#include "ui/framework/windows/base_popup.h"
#include "ui/framework/windows/game_data_access.h"

using namespace IdleChestExtensions;

namespace {

using HuntCount = int IdleChestRoamingData::*;

RecordSlot<IdleChestRoamingData>& Chest() { return PlayerData::Manager().IdleChestRoamingData; }
const IdleChestConfig& Table() { return *ConfigUtils::GetDatabase<IdleChestConfig>(); }
int World() { return PlayerData::Manager().CampaignRoammingData->WorldUnlock; }

/// What a quick hunt brings of something that each interval brings so much of.
ItemPtr HuntedAmount(ItemType type, float perInterval) {
  constexpr float kIntervals = IdleChestConfig::QUICK_HUNT_MULTIPLIER;
  constexpr float kBonus = 1 + IdleChestConfig::QUICK_HUNT_CARD_BONUS;
  // With the card the total is rounded up once, without it each interval is. Given 2.5 per
  // interval, 18 intervals and a bonus of 0.3, for example, that is 58.5 rounded up to 59 with the
  // card, and 3 * 18 = 54 without.
  const float amount =
      IsQuickHuntCardActive() ? std::ceil(perInterval * kBonus * kIntervals) : std::ceil(perInterval) * kIntervals;
  return MakeItem(type, static_cast<int64_t>(amount));
}

/// How much there will be of a random item is not known.
void ShowLoot(UIBaseItem& slot, const ItemPtr& item) {
  // The quantity is switched after SetData has been called, whose task is not awaited.
  slot.SetData(item).Forget();
  slot.SetActiveQuantity(item->ItemType != ItemType::Random);
}

/// Toasts when none is left today.
bool HasHunt(HuntCount count, const LocalizedString& noQuickHunt) {
  // Renewing comes first, or yesterday's used-up count would turn the player away on a new day.
  RefreshQuickHunt();
  if (*Chest().*count > 0) return true;
  PopupUtility::ShowToast(noQuickHunt);
  return false;
}

/// Grants the loot and takes one from the count, if there is one.
void Hunt(HuntCount count, QuestManager& quests) {
  Utils::AddRewards(
      Table().GenerateIdleChestRewards(World(), IdleChestConfig::QUICK_HUNT_MULTIPLIER, IsQuickHuntCardActive()),
      ZQAnalyticsServiceSource::idle_chest);
  // A null count takes nothing, but the time is still recorded; RefreshQuickHunt uses it to tell
  // whether a new day has begun.
  Chest().Update([count](IdleChestRoamingData& chest) -> void {
    if (count) --(chest.*count);
    chest.lastTimeQuickHunted = TimeManager::Instance().Now();
  });
  Bus::Publish(IdleChestChangeMessage{});
  quests.Trigger(QuestType::AFK, 1);
}

/// The popup may have closed meanwhile.
void OnQuickHuntAd(QuestManager& quests, const LocalizedString& noQuickHunt, const PeriodBegun& day) {
  RefreshQuickHunt();  // A hunt makes the day look begun, so its counts come first.
  // An ad begun before the day changed still earns its hunt, and takes none from the new day's
  // ads. Within the same day the count is checked again, because it may have been used up while
  // the ad ran.
  if (day.IsOver()) return Hunt(nullptr, quests);
  if (HasHunt(&IdleChestRoamingData::adWatchCount, noQuickHunt)) Hunt(&IdleChestRoamingData::adWatchCount, quests);
}

}  // namespace

/// Six hours of the idle chest's loot at once, for energy or an ad, so many times a day.
class PopupQuickHunt : public BasePopup {
 public:
  void Inject(Scope& scope) override {
    BasePopup::Inject(scope);
    questManager = scope.Resolve<QuestManager>();
  }

  void OnCreate() override {
    BasePopup::OnCreate();
    watchAdButton->AddListener(this, &PopupQuickHunt::OnWatchAd);
    quickHuntButton->AddListener(this, &PopupQuickHunt::OnQuickHunt);
    Bus::Subscribe<ChangeStamina>(this, &PopupQuickHunt::OnChangeStamina);
    // Energy is not repainted here, as it has its own message in ChangeStamina.
    Bus::Subscribe<IdleChestChangeMessage>(this, [this] {
      ShowCounts();
      RefreshQuickHuntBadge();
    });
  }

  Task<> Initialize(Args args) override {
    Refresh();
    RefreshQuickHuntBadge();
    return BasePopup::Initialize(args);
  }

 private:
  void Refresh() {
    // The counts have to be renewed before ShowCounts reads them.
    RefreshQuickHunt();
    // Whole hours: 18 intervals at 3 an hour would give 6.
    constexpr int kHours = IdleChestConfig::QUICK_HUNT_MULTIPLIER / COUNT_PER_HOUR;
    description->SetText(LocalizeUtils::GetLocalizeEvent("quick_hunt_description", {kHours}));
    ShowCounts();
    ShowEnergy();
    ItemList loot = Table().GetRandomItems(World());
    loot.push_back(HuntedAmount(ItemType::Coin, Table().GetDropGold(World())));
    loot.push_back(HuntedAmount(ItemType::ExpAccount, Table().GetDropAccountExp(World())));
    ShowRows<UIBaseItem>(itemParent, itemTemplate, loot, ShowLoot);
  }

  void ShowCounts() {
    adAvailableCount->SetKey(availableNumber, {ToText(Chest()->adWatchCount)});
    // The stored number means little with the card, since RefreshQuickHunt fills it up on each
    // call.
    if (IsQuickHuntCardActive()) return quickHuntCount->SetKey(unlimitedQuickHunt);
    quickHuntCount->SetKey(availableNumber, {ToText(Chest()->quickHuntCount)});
  }

  void ShowEnergy() {
    energyCount->SetText(fmt::format("{}/{}", PlayerData::Manager().CurrencyRoammingData->Energy(),
                                     PriceText(*Table().GetCostEnergy())));
  }

  // Each button has its own badge, so the two conditions that CanHuntQuickly joins are tested
  // apart here.
  void RefreshQuickHuntBadge() {
    watchAdButtonBadge->SetActive(Chest()->adWatchCount > 0);
    quickHuntButtonBadge->SetActive(Chest()->quickHuntCount > 0 &&
                                    PopupUtility::CanSpentCurrency(Table().GetCostEnergy(), false));
  }

  void OnChangeStamina(const ChangeStamina& change) {
    // The number follows every change, while the badges wait for one that can matter to a quick
    // hunt.
    ShowEnergy();
    if (ConcernsQuickHunts(change) && Owner().IsActive()) RefreshQuickHuntBadge();
  }

  void OnQuickHunt() {
    if (!HasHunt(&IdleChestRoamingData::quickHuntCount, noQuickHunt)) return;
    const ItemPtr cost = Table().GetCostEnergy();
    // Payment comes after the check for a hunt and before the grant: nobody pays without a hunt
    // left, and a failed payment leaves loot and count untouched.
    if (!PopupUtility::Pay(cost, ZQAnalyticsServiceSource::idle_chest)) return;
    // The card lifts the daily limit but not the price, which has been paid by now.
    Hunt(IsQuickHuntCardActive() ? nullptr : &IdleChestRoamingData::quickHuntCount, *questManager);
  }

  void OnWatchAd() {
    if (!HasHunt(&IdleChestRoamingData::adWatchCount, noQuickHunt)) return;
    // Captures copies instead of the popup, which may be gone when the ad ends. The day is noted
    // now, before the ad, so that the callback can tell whether it has passed.
    gameData->ShowAds(AdsType::IdleChest, [quests = questManager, noQuickHunt = noQuickHunt, day = PeriodBegun()] {
      OnQuickHuntAd(*quests, noQuickHunt, day);
    });
  }

  Ref<Label> description;
  Ref<BaseButton> watchAdButton;
  Ref<BaseButton> quickHuntButton;
  Ref<Label> adAvailableCount;
  Ref<Label> quickHuntCount;
  Ref<Label> energyCount;
  AssetRef itemTemplate;
  Ref<Transform> itemParent;
  Ref<SceneObject> watchAdButtonBadge;
  Ref<SceneObject> quickHuntButtonBadge;
  LocalizedString availableNumber;
  LocalizedString unlimitedQuickHunt;
  LocalizedString noQuickHunt;
  FIELDS(PopupQuickHunt, description, watchAdButton, quickHuntButton, adAvailableCount, quickHuntCount, energyCount,
         itemTemplate, itemParent, watchAdButtonBadge, quickHuntButtonBadge, availableNumber, unlimitedQuickHunt,
         noQuickHunt)

  Ref<QuestManager> questManager;
};

REGISTER_COMPONENT(PopupQuickHunt)
