/*
 * Draws the journey pass and the shop for its two premium lanes, both from the group controller
 * that `Track` looks up. The pass screen redraws as a whole through `Refresh`, which also feeds
 * the widget for the reward beyond the last level and gives it a callback into that same
 * `Refresh`. Changes of currency, purchases and claimed extra rewards lead back there too. Where
 * rewards are paid out, the record is changed and saved before the items are added, so the order
 * of those steps matters.
 */
#include <algorithm>

#include "config/core/config_utils.h"
#include "config/core/localize_utils.h"
#include "domain/messages/economy_messages.h"
#include "domain/player/player_data.h"
#include "domain/records/game_pass_record.h"
#include "domain/rewards/reward_lists.h"
#include "domain/rewards/rewards.h"
#include "meta/passes/buy_battle_pass_item.h"
#include "meta/passes/game_pass_views.h"
#include "meta/passes/normal_pass.h"
#include "meta/passes/pass_screen.h"
#include "platform/core/clock.h"
#include "platform/core/wait.h"
#include "platform/text/format.h"
#include "platform/ui/label.h"
#include "platform/ui/progress_bar.h"
#include "services/analytics/analytics_service.h"
#include "services/analytics/analytics_sources.h"
#include "services/analytics/button_click.h"
#include "ui/framework/buttons/base_button.h"
#include "ui/framework/items/item_slot.h"
#include "ui/framework/menu_gallery.h"
#include "ui/framework/navigation/screen_navigator.h"
#include "ui/framework/popup_utility.h"
#include "ui/framework/widgets/show.h"
#include "ui/framework/widgets/time_remain.h"

namespace {

// In seconds. Spaces out the refreshes after currency changes, and also holds back the payout of
// banked rewards once the screen opens.
constexpr float kRefreshInterval = 0.2f;
constexpr float kPurchaseDelay = 0.5f;

RecordSlot<GamePassRoamingData>& Record() { return PlayerData::Manager().GamePassRoamingData; }
const GamePassScriptableObject& Table() { return *ConfigUtils::GetDatabase<GamePassScriptableObject>(); }

// Both screens read group 0 of the category, so they agree on levels, product ids and premium
// flags.
std::shared_ptr<GamePassGroupController> Track(const GameData& game) {
  return game.GamePass->GetGamePassCategoryController(GamePassCategoryType::BattlePassNormal)->GetGroupController(0);
}

}  // namespace

/// The reward that experience beyond the last level earns again and again.
class UIBattlePassExtra : public Component {
 public:
  void OnStart() override { buttonClaimExtra->AddListener(this, &UIBattlePassExtra::OnClickButtonClaimExtra); }

  // Called again on each refresh of the screen. The pass is kept as a plain pointer, so the
  // caller's object must outlive this widget's use of it.
  void SetData(std::shared_ptr<GamePassGroupController> groupController, const BattlePassNormalController& normalPass,
               std::function<void()> onRefresh) {
    group = std::move(groupController);
    pass = &normalPass;
    _onRefresh = std::move(onRefresh);
    Process->SetProgress(pass->ExtraExp(), Table().expRequiredBattlePassNormal);
    uiReward->SetData(Table().rewardLoopBattlePassNormal).Forget();
    ShowPart(buttonClaimExtra, pass->CanClaimExtraReward());
    goNoti->SetActive(pass->CanClaimExtraReward());
  }

  // Asks for the due loops again instead of relying on the button being shown, so a click with
  // nothing due changes nothing. With 3 loops due and a reward of 50, one item of 150 is paid and
  // `LimitLoop` rises by 3.
  void OnClickButtonClaimExtra() {
    const int loops = pass->LoopsDue();
    if (loops <= 0) return;
    // The clone takes the multiplication; the table's own reward has to keep its quantity for the
    // next claim.
    const ItemPtr reward = Table().rewardLoopBattlePassNormal->Clone();
    reward->Quantity *= loops;
    // The paid loops are counted and saved before the reward is added, and the redraw comes last
    // so that it shows the new state.
    group->UserData->LimitLoop += loops;
    Record().Save();
    Utils::AddRewards(reward, ZQAnalyticsServiceSource::battle_pass_reward_loop_extra);
    _onRefresh();
  }

 private:
  Ref<ProgressBar> Process;
  Ref<UIBaseItem> uiReward;
  Ref<BaseButton> buttonClaimExtra;
  Ref<SceneObject> goNoti;
  FIELDS(UIBattlePassExtra, Process, uiReward, buttonClaimExtra, goNoti)

  std::shared_ptr<GamePassGroupController> group;
  // Not owned, and null until `SetData` has run; the click handler uses it without a check.
  const BattlePassNormalController* pass = nullptr;
  std::function<void()> _onRefresh;
};

/// The journey pass: three lanes of rewards along its levels.
class BattlePassNormal : public PassScreen {
 public:
  void OnStart() override {
    PassScreen::OnStart();
    buttonIAP->AddListener(this, &BattlePassNormal::HandleOnClickButtonIAP);
    // Either premium lane can be the one bought, so both product ids count. Purchases of other
    // products are ignored.
    Bus::Subscribe<AfterBuyIAPComplete>(this, [this](const AfterBuyIAPComplete& bought) {
      const auto track = Track(*root);
      if (bought.productId == track->ProductId() || bought.productId == track->ProductId2()) DelayRefresh().Forget();
    });
  }

  void OnEnable() override {
    PassScreen::OnEnable();
    // The subscription ends when the screen is disabled, because enabling it subscribes anew;
    // otherwise they would pile up.
    Bus::Subscribe<ChangeCurrency>(this, &BattlePassNormal::OnChangeCurrency).Until(DisableToken());
  }

  Task<> Initialize(Args args) override {
    // Not awaited, so the screen opens without waiting for the leftover rewards.
    DelayClaim().Forget();
    return PassScreen::Initialize(args);
  }

 private:
  int64_t SecondsLeft() const override { return BattlePassNormalController::GetTimeRemain(); }

  void Refresh() override {
    if (IsOver()) return;
    const auto track = Track(*root);
    GamePassGroup->SetData(track);
    textLevel->SetText(ToText(track->Level() + 1));
    // Levels count from 0 here and from 1 in the label. With 30 levels, `Level()` 29 shows as 30
    // and has no next level to look up, so the bar turns to the extra experience. At `Level()` 4
    // the label says 5 and the bar runs to the `exp` of level 5.
    if (track->Level() + 1 == track->Count()) {
      Process->SetProgress(root->BattlePassNormal->ExtraExp(), Table().expRequiredBattlePassNormal);
    } else {
      Process->SetProgress(track->Exp(), track->GetLevelController(track->Level() + 1)->Config->exp);
    }
    goLockIAP->SetActive(!track->UserData->IsActivePremium);
    goLockIAP2->SetActive(!track->UserData->IsActivePremium2);
    // The button stays until both lanes are bought.
    ShowPart(buttonIAP, !track->UserData->IsActivePremium || !track->UserData->IsActivePremium2);
    battlePassExtra->SetData(track, *root->BattlePassNormal, [this] { Refresh(); });
    timeRemain->SetTimeEndIn(SecondsLeft(), true, UITimeRemain::FormatType::AutoFullLong);
  }

  // The first change redraws at once and opens a window in which further ones are dropped. After a
  // redraw at 10.0 s, a change at 10.1 s does nothing and one at 10.3 s redraws. Unscaled time
  // keeps this independent of the game's time scale.
  void OnChangeCurrency() {
    if (Clock::UnscaledTime() < _timeCanRefresh) return;
    _timeCanRefresh = Clock::UnscaledTime() + kRefreshInterval;
    Refresh();
  }

  Task<> DelayRefresh() {
    // The token ties the wait to the life of the screen, since `Refresh` needs its widgets.
    co_await DelayUnscaled(kPurchaseDelay, DestroyToken());
    Refresh();
  }

  static void HandleOnClickButtonIAP() {
    ScreenNavigator::ContainerManager()->LoadScreenAsync("ScreenBuyBattlePassNormal").Forget();
    ZQAnalyticsService::button_click(ButtonClickCategory::torrent_pass_new, ButtonClick::unlock, 0);
  }

  /// Pays what the last season left unclaimed.
  Task<> DelayClaim() {
    co_await DelayUnscaled(kRefreshInterval, DestroyToken());
    // Taking the list out of the record and emptying it in one step, then saving before the
    // payout, keeps a second opening from paying the same rewards again.
    const ItemList banked = std::exchange(Record()->battlePassRewardsPreSeason, {});
    if (banked.empty()) co_return;
    Record().Save();
    const char* source = ZQAnalyticsServiceSource::battle_pass_reward_pre_season;
    // The usual popup is turned off because the one below shows the same items under its own
    // title.
    ItemList received = Utils::AddRewards(banked, source, {.showPopup = false});
    PopupUtility::ShowPopupReward(std::move(received), {},
                                  LocalizeUtils::GetLocalizeCommon("battle_pass_reward_pre_season"));
  }

  Ref<UIGamePassGroup> GamePassGroup;
  Ref<Label> textLevel;
  Ref<ProgressBar> Process;
  Ref<SceneObject> goLockIAP;
  Ref<SceneObject> goLockIAP2;
  Ref<UIBattlePassExtra> battlePassExtra;
  Ref<UITimeRemain> timeRemain;
  Ref<BaseButton> buttonIAP;
  FIELDS(BattlePassNormal, GamePassGroup, textLevel, Process, goLockIAP, goLockIAP2, battlePassExtra, timeRemain,
         buttonIAP)

  double _timeCanRefresh = 0;
};

/// Sells the two premium lanes of the journey pass.
class ScreenBuyBattlePassNormal : public PassScreen {
 private:
  // The member pointer picks the lane, so one function serves both. Items of all levels are
  // gathered first and then combined.
  static ItemList Summed(const GamePassGroupConfig& track, ItemList GamePassLevelConfig::* lane) {
    ItemList rewards;
    for (const GamePassLevelConfig& level : track.levels)
      rewards.insert(rewards.end(), (level.*lane).begin(), (level.*lane).end());
    return Utils::CombineBaseItem(rewards);
  }

  // Does nothing when either position lies beyond the end, so short lists pass through unchanged.
  static void Exchange(ItemList& rewards, size_t first, size_t second) {
    if (std::max(first, second) < rewards.size()) std::swap(rewards[first], rewards[second]);
  }

  /// Kinds that the order does not name come first.
  static void SortByKind(ItemList& rewards) {
    constexpr ItemType kOrder[] = {ItemType::HeroShard, ItemType::Gem,        ItemType::GachaKey,
                                   ItemType::Coin,      ItemType::Random,     ItemType::HeroElement,
                                   ItemType::HeroMedal, ItemType::DragonScale};
    // The sort key is the place in `kOrder`, or -1 for a kind not listed there. Coin, an unlisted
    // kind and Gem have keys 3, -1 and 1, and come out as unlisted, Gem, Coin. Being stable, the
    // sort keeps items of equal key in their combined order.
    std::ranges::stable_sort(rewards, {}, [&](const ItemPtr& item) {
      const auto place = std::ranges::find(kOrder, item->ItemType);
      return place == std::end(kOrder) ? -1 : place - kOrder;
    });
  }

  int64_t SecondsLeft() const override { return BattlePassNormalController::GetTimeRemain(); }

  void Refresh() override {
    const auto track = Track(*root);
    timeRemain->SetTimeEndIn(SecondsLeft(), true, UITimeRemain::FormatType::AutoFullLong);
    ItemList first = Summed(*track->Config, &GamePassLevelConfig::rewardsPremium);
    Exchange(first, 0, 1);
    normal->SetData(track->ProductId(), first, !track->UserData->IsActivePremium);
    ItemList second = Summed(*track->Config, &GamePassLevelConfig::rewardsPremium2);
    SortByKind(second);
    // Positions 3 and 4 refer to the sorted list, so this has to follow the sort.
    Exchange(second, 3, 4);
    supper->SetData(track->ProductId2(), second, !track->UserData->IsActivePremium2);
  }

  Ref<UITimeRemain> timeRemain;
  Ref<UIBuyBattlePassItem> normal;
  Ref<UIBuyBattlePassItem> supper;
  FIELDS(ScreenBuyBattlePassNormal, timeRemain, normal, supper)
};

REGISTER_COMPONENT(UIBattlePassExtra)
REGISTER_COMPONENT(BattlePassNormal)
REGISTER_COMPONENT(ScreenBuyBattlePassNormal)

GALLERY(JourneyPass) {
  // Puts the shared game data into a half-played state before either screen opens: experience
  // added, the first premium lane active, and the first ten levels claimed in the free and first
  // premium lanes. The flags are set directly, so no rewards are paid.
  const auto midway = [] {
    const auto track = Track(*GameData::Instance());
    track->CategoryController->AddExp(2110);
    track->UserData->IsActivePremium = true;
    for (int level = 0; level < 10; ++level) {
      GamePassLevelUserData& taken = *track->GetLevelController(level)->UserData;
      taken.IsClaimedFree = taken.IsClaimedPremium = true;
    }
    return Args();
  };
  AddOverMenu(gallery, "ScreenBattlePassNormal", "ScreenBattlePassNormal", midway);
  AddOverMenu(gallery, "ScreenBuyBattlePassNormal", "ScreenBuyBattlePassNormal", midway);
}
