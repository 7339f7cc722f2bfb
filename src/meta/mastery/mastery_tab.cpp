/*
 * Sells mastery levels for coins and runs the boost that an ad pays for. `OnUpgrade` checks the
 * limits, lets `GetRandom` pick a record, raises it and opens a popup, whose closing flashes the
 * item. The boost goes from `ShowPopupWatchAds` through the ad to `OnBootsComplete`. `Refresh`
 * redraws the page from the saved record when it opens, when currency changes and after either
 * action. Callbacks that can outlast the page hold a reference and test it first.
 */
#include "meta/mastery/mastery_tab.h"

#include <algorithm>

#include "combat/heroes/mastery_bonus.h"
#include "config/core/config_utils.h"
#include "config/core/localize_utils.h"
#include "config/quests/quest_types.h"
#include "config/setup/game_setup.h"
#include "domain/messages/economy_messages.h"
#include "domain/player/player_data.h"
#include "domain/records/account_record.h"
#include "domain/records/feature_tutorial_record.h"
#include "domain/records/mastery_record.h"
#include "domain/rewards/currency_operations.h"
#include "domain/rewards/rewards.h"
#include "domain/time/time_manager.h"
#include "foundation/math/random_utils.h"
#include "meta/mastery/mastery_item.h"
#include "meta/quests/quest_manager.h"
#include "platform/core/clock.h"
#include "platform/core/scope.h"
#include "platform/ui/label.h"
#include "platform/ui/progress_bar.h"
#include "services/analytics/analytics_names.h"
#include "services/analytics/analytics_service.h"
#include "ui/framework/ads/ads_placement.h"
#include "ui/framework/buttons/base_button.h"
#include "ui/framework/buttons/price.h"
#include "ui/framework/features/feature_checks.h"
#include "ui/framework/navigation/screen_navigator.h"
#include "ui/framework/popup_utility.h"
#include "ui/framework/tutorials/feature_tutorials.h"
#include "ui/framework/tutorials/tutorial_rules.h"
#include "ui/framework/widgets/show.h"
#include "ui/framework/widgets/time_remain.h"
#include "ui/framework/windows/game_data_access.h"

REGISTER_COMPONENT(UIMasteryTabContent)

namespace {

constexpr int kLevelSpread = 3;
constexpr int64_t kBoostSeconds = 3600;
constexpr float kSecondsBetweenPopups = 1;

MasteryRoamingData& Record() { return *PlayerData::Manager().MasteryRoamingData; }
const MasteryScriptableObject& Table() { return *ConfigUtils::GetDatabase<MasteryScriptableObject>(); }
// The most upgrades, over all masteries together, that the account level allows.
int PointCap() { return Table().GetTotalPoint(PlayerData::Manager().AccountRoamingData->Level()); }
// The price follows the total number of upgrades, not the mastery that gets raised, so it is known
// before the draw.
ItemPtr NextPrice() { return MakeItem(ItemType::Coin, Table().GetCost(Record().GetTotalPoint())); }

}  // namespace

void UIMasteryTabContent::Inject(Scope& scope) {
  gameData = scope.Resolve<IGameData>();
  questManager = scope.Resolve<QuestManager>();
  sTut = scope.Resolve<IFeatureTutorialService>();
}

void UIMasteryTabContent::OnCreate() {
  ButtonUpgrade->AddListener(this, [this] { OnUpgrade().Forget(); });
  ButtonBoost->AddListener(this, &UIMasteryTabContent::ShowPopupWatchAds);
  // Subscribed once and not ended on hiding, so a hidden page still hears of each change. It skips
  // the work then, since `SetActive` refreshes it when it is shown again.
  Bus::Subscribe<ChangeCurrency>(this, [this] {
    if (Owner().IsActive()) Refresh().Forget();
  });
}

void UIMasteryTabContent::SetActive(bool active, Args) {
  UIBaseTabContent::SetActive(active);
  // Leaving the page withdraws the tutorial request it may have made.
  if (!active) return sTut->ResetRequest();
  auto& tutorials = PlayerData::Manager().FeatureTutorialRoamingData;
  if (!tutorials->IsFirstTrigger(ETutorialCategory::Mastery)) {
    FeatureTutorialUserData& tutorial = tutorials->Get(ETutorialCategory::Mastery);
    tutorial.isFirstTrigger = true;
    // Step 1 records that the page has been seen, which ends the step 0 case in the tutorial's own
    // rule. A step that is already higher is kept.
    tutorial.step = std::max(tutorial.step, 1);
    tutorials.Save();
  }
  Refresh().Forget();
  RunTutorial();
}

void UIMasteryTabContent::RunTutorial() {
  if (FeatureTutorialExtension::IsDone(ETutorialCategory::Mastery)) return;
  // The step is ticked off even if the page has gone. Only leading the player back needs the page.
  const auto done = [self = Ref(this)](const TutorialRequest& request) {
    Utils::TickDoneTut(request.feature);
    if (self) LeadBack(*self->sTut, request.feature, *self);
  };
  sTut->ResetRequest();
  sTut->RequestTutorial({{.feature = ETutorialCategory::Mastery,
                          .step = 1,
                          .view = GetTransform(),
                          .callback = done,
                          .handSignHorizontal = false}})
      .Forget();
}

Task<> UIMasteryTabContent::Refresh() {
  bootsActive = LocalizeUtils::GetLocalizeMastery("boost_active");
  const int total = Record().GetTotalPoint();
  textCost->SetText(IsMaxAllLevel() ? "0" : PriceText(*NextPrice()));
  textUpgraded->SetText(LocalizeUtils::GetLocalizeMastery("upgraded_format", {total}));
  textCap->SetKey({"mastery_windows", "limit"}, {ToText(PointCap())});
  // The lower bound of 1 avoids a division by zero when the cap is 0. With 12 upgrades of 20 the
  // bar stands at 0.6.
  points->SetValue(static_cast<float>(total) / static_cast<float>(std::max(PointCap(), 1)));
  // The position in `items` is the numeric `MasteryType`, so the list must keep the order of the
  // enum. `HandleOnClosePopupUpgrade` relies on the same order.
  for (int i = 0; i < std::ssize(items); ++i) {
    const auto type = static_cast<MasteryType>(i);
    items[i]->SetData(
        *Table().GetMasteryItemData(type), Record().GetMasteryItemUserData(type),
        [this](const MasteryItemData& mastery) { HandleOnClick(mastery); }, false);
  }
  RefreshCostButton();
  return {};
}

void UIMasteryTabContent::RefreshCostButton() {
  const bool canPay = PlayerDataCurrencyExtension::CanSpentCurrency(*NextPrice());
  const bool isBelowCap = Record().GetTotalPoint() < PointCap();
  // The last argument is false only when coins alone are missing. At the cap it is true whatever
  // the player owns.
  ButtonUpgrade->SetActiveButton(canPay && isBelowCap, true, canPay || !isBelowCap);
  ButtonBoost->SetActiveButton(gameData->GetAdsRuntime(AdsType::MasteryBoot)->CanShowAds(), true);

  const bool isBoosted = MasteryBonus::IsBoostRunning();
  const int64_t left = Record().timeBoots - TimeManager::Instance().NowInSeconds();
  boostTime->SetActive(!isBoosted);
  timeRemainBoots->Owner().SetActive(isBoosted);
  // Hands this page to the timer as the thing to refresh when the countdown ends, so that the view
  // without a boost comes back.
  if (isBoosted) timeRemainBoots->SetEndTimeCallback(Ref<IRefresh>(this));
  // Without a boost `left` may be negative, so zero is passed instead.
  timeRemainBoots->SetTimeRemain(isBoosted ? left : 0, bootsActive, UITimeRemain::FormatType::AutoFull);
}

bool UIMasteryTabContent::IsMaxAllLevel() {
  return std::ranges::all_of(Table().datas, [](const MasteryItemData& mastery) {
    return Record().GetMasteryItemUserData(mastery.masteryType).Level >= mastery.levelMax;
  });
}

MasteryItemUserData* UIMasteryTabContent::GetRandom() {
  const int total = Record().GetTotalPoint();
  // When the total equals a mastery's `levelFirstUnlock`, that mastery is taken without a draw. So
  // one with the value 4 is given by the purchase made at a total of 4, which is what the
  // padlock's hint promises.
  const auto scripted = std::ranges::find(Table().datas, total, &MasteryItemData::levelFirstUnlock);
  if (scripted != Table().datas.end()) return &Record().GetMasteryItemUserData(scripted->masteryType);

  std::vector<const MasteryItemData*> candidates;
  const auto levelOf = [](const MasteryItemData* mastery) {
    return Record().GetMasteryItemUserData(mastery->masteryType).Level;
  };
  // Counts through the types by number, so the table needs an entry for each value from 0 up to
  // its size.
  for (int type = 0; type < std::ssize(Table().datas); ++type) {
    const MasteryItemData* mastery = Table().GetMasteryItemData(static_cast<MasteryType>(type));
    // Leaves out masteries that are full and those whose opening total has not been passed.
    if (levelOf(mastery) < mastery->levelMax && mastery->levelFirstUnlock < total) candidates.push_back(mastery);
  }
  if (candidates.empty()) return nullptr;

  // The lowest level is taken among the candidates only, so a full mastery does not count. With
  // levels 2, 4 and 5 the limit is 5, and the one at 5 sits out. The lowest itself always stays,
  // so there is something left to draw from.
  const int lowest = std::ranges::min(candidates | std::views::transform(levelOf));
  std::erase_if(candidates, [&](const MasteryItemData* mastery) { return levelOf(mastery) >= lowest + kLevelSpread; });
  if (GameSetup::Instance()->IsTest) {
    std::string chances;
    for (const MasteryItemData* mastery : candidates) {
      chances += Format("{0}: {1}, ", EnumName(mastery->masteryType), mastery->rateRandom);
    }
    Log::Info("{}", chances);
  }
  // A draw weighted by `rateRandom`. It gives a pointer into `candidates`, hence the second
  // dereference below.
  const auto* drawn =
      MathUtils::RandomRate(candidates, [](const MasteryItemData* mastery) { return mastery->rateRandom; });
  return &Record().GetMasteryItemUserData((*drawn)->masteryType);
}

Task<> UIMasteryTabContent::OnUpgrade() {
  const auto toast = [](const char* key) { PopupUtility::ShowToast({"mastery", key}); };
  // The order decides which reason the player reads: everything full comes before the cap of the
  // account level, and the price is looked at last.
  if (IsMaxAllLevel()) co_return toast("max_masteries");
  if (Record().GetTotalPoint() >= PointCap()) co_return toast("leveup_level_account");
  // Fixed before the level goes up, because `NextPrice` reads the total that the raise changes.
  const ItemPtr price = NextPrice();
  if (!PopupUtility::CanSpentCurrency(price, true)) co_return;
  MasteryItemUserData* raised = GetRandom();
  if (!raised) co_return;  // What is open is full, and the rest has yet to open.

  const MasteryType type = raised->masteryType;
  // `raised` points into the player's record, so this changes the saved data itself. It comes
  // before the payment, so a refresh set off by the currency change already draws the new level.
  ++raised->Level;
  questManager->Trigger(QuestType::UpgradeMastery, 1);
  PlayerData::Manager().MasteryRoamingData.Save();
  Utils::SettlePrice({price}, ZQAnalyticsService::MasteryUpgrade);
  ZQAnalyticsService::mastery_upgrade(EnumName(type), raised->Level);
  // The type is spelled out because the popup asks for its argument as exactly this
  // `std::function`; a bare lambda would be another type.
  const std::function<void(MasteryType)> onClose = [self = Ref(this)](MasteryType closed) {
    if (self) self->HandleOnClosePopupUpgrade(closed);
  };
  co_await ScreenNavigator::ContainerManager()->LoadModalAsync("PopupMasteryUpgraded", {type, onClose});
  co_await Refresh();
}

void UIMasteryTabContent::ShowPopupWatchAds() {
  // The first boost is confirmed in a popup. While one is running, a tap goes straight to the ad,
  // and the short delay below guards against repeated taps.
  if (!MasteryBonus::IsBoostRunning()) {
    const std::function<void()> onConfirm = [self = Ref(this)] {
      if (self) self->HandleOnComfirmShowAds();
    };
    return ScreenNavigator::ContainerManager()->LoadModalAsync("PopupConfirmWatchAds", {onConfirm}).Forget();
  }
  if (!gameData->GetAdsRuntime(AdsType::MasteryBoot)->CanShowAds()) return;
  // `timeLastBoost` starts at -1, so even a tap at time 0 passes: the difference is 1, above 0.5.
  if (Clock::UnscaledTime() - timeLastBoost <= timeDelayBtwBoost)
    return PopupUtility::ShowToast(pleaseWaitAMomentLocalize);
  timeLastBoost = Clock::UnscaledTime();
  HandleOnComfirmShowAds();
}

void UIMasteryTabContent::HandleOnComfirmShowAds() {
  // The boost is paid for, so it holds even if this page has gone meanwhile.
  gameData->ShowAds(AdsType::MasteryBoot, [self = Ref(this)] {
    MasteryBonus::Boost(kBoostSeconds);
    if (self) self->OnBootsComplete();
  });
}

void UIMasteryTabContent::OnBootsComplete() {
  // Refreshed first, so that the items already show their boosted levels when the flash starts.
  Refresh().Forget();
  for (const Ref<UIMasteryItem>& item : items) item->ShowFxBoot().Forget();
}

void UIMasteryTabContent::HandleOnClick(const MasteryItemData& mastery) {
  // One gate for all items, so quick taps do not stack popups. After a tap at 10.0 seconds, one at
  // 10.4 is ignored and one at 11.0 opens again.
  if (Clock::UnscaledTime() < timeCanOpenPopup) return;
  timeCanOpenPopup = Clock::UnscaledTime() + kSecondsBetweenPopups;
  ScreenNavigator::ContainerManager()->LoadModalAsync("PopupMasteryInfo", {mastery.masteryType}).Forget();
}

void UIMasteryTabContent::HandleOnClosePopupUpgrade(MasteryType type) {
  // `at` throws on a type without an item instead of reading past the list.
  items.at(static_cast<size_t>(type))->ShowFxUnlockUpgrade().Forget();
}
