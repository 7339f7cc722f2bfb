/*
 * Shows the newcomers' event in two popups, the event itself and an announcement that leads to it.
 * The event's popup remembers the chosen day and redraws its page through Refresh, which runs
 * after a tab press, a currency change, a turn of the day and a claim. Quests are claimed through
 * SevenDayController, whereas chests are claimed here against the points and the claim marks in
 * the player's record. Inject has to run before OnStart and Initialize, since both use the game
 * data it resolves.
 */
#include <algorithm>

#include "config/core/config_constants.h"
#include "config/core/config_utils.h"
#include "config/core/localize_utils.h"
#include "config/quests/quest_table.h"
#include "config/rewards/item_select_table.h"
#include "domain/messages/app_messages.h"
#include "domain/messages/economy_messages.h"
#include "domain/messages/menu_messages.h"
#include "domain/player/player_data.h"
#include "domain/records/currency_record.h"
#include "domain/records/feature_unlock_record.h"
#include "domain/records/quest_chest_records.h"
#include "domain/records/tower_record.h"
#include "domain/rewards/reward_lists.h"
#include "domain/rewards/rewards.h"
#include "domain/time/time_manager.h"
#include "meta/game_data/game_data.h"
#include "meta/quests/quest_manager.h"
#include "meta/quests/quest_views.h"
#include "meta/seven_days/seven_day_controller.h"
#include "platform/core/clock.h"
#include "platform/core/scope.h"
#include "platform/core/wait.h"
#include "platform/ui/canvas_group.h"
#include "platform/ui/label.h"
#include "platform/ui/progress_bar.h"
#include "platform/ui/toggle.h"
#include "services/analytics/analytics_service.h"
#include "services/analytics/analytics_sources.h"
#include "services/analytics/button_click.h"
#include "ui/framework/badges/ui_noti.h"
#include "ui/framework/buttons/base_button.h"
#include "ui/framework/features/go_to.h"
#include "ui/framework/items/item_lists.h"
#include "ui/framework/items/item_slot.h"
#include "ui/framework/menu_gallery.h"
#include "ui/framework/popup_utility.h"
#include "ui/framework/utils/item_rules.h"
#include "ui/framework/utils/layout_utils.h"
#include "ui/framework/widgets/time_remain.h"
#include "ui/framework/windows/seasonal_window.h"

namespace {

constexpr const char* kSource = ZQAnalyticsServiceSource::seven_day;
constexpr float kFadeSeconds = 0.1f;

SevenDayRoammingData& Record() { return *PlayerData::Manager().SevenDayRoammingData; }

/// A window of the newcomers' event. A clock that is not synced cannot end that.
class SevenDayWindow : public SeasonalPopup {
  int64_t SecondsLeft() const override {
    // GetTimeRemain returns 0 while the clock is not synced, which would look like an event that
    // has run out, so the full length is used instead.
    return TimeManager::Instance().IsSyncedTimeWithServer ? SevenDayController::GetTimeRemain()
                                                          : SevenDayController::kSeconds;
  }
};

}  // namespace

/// The newcomers' event: a page of quests for each day, and the chests that their points open. The last chest's prize
/// is the player's choice.
class PopupSevenDay : public SevenDayWindow {
 public:
  void Inject(Scope& scope) override {
    SevenDayWindow::Inject(scope);
    root = scope.Resolve<GameData>();
  }

  void OnStart() override {
    days->onPressed.Subscribe(this, &PopupSevenDay::ShowDay);
    buttonClaimAll->AddListener(this, &PopupSevenDay::OnClickButtonClaimAll);
    Bus::Subscribe<ChangeCurrency>(this, [this] {
      // Currency can also change while the popup is not showing, and then there is nothing to
      // redraw.
      if (IsActiveAndEnabled()) Refresh();
    });
    root->SevenDay->onRefresh.Subscribe(this, &PopupSevenDay::Refresh);
  }

  Task<> Initialize(Args args) override {
    // Reports the tower world the player is in now, before the base class carries on with opening,
    // so quests of this type start from the present state.
    root->questManager->Trigger(QuestType::CleanFloorTower,
                                PlayerData::Manager().TowerRoammingData->TowerData.GetCurrentWorld().WorldId);
    LoopChangeItemEffect(RentalToken()).Forget();
    return SevenDayWindow::Initialize(args);
  }

 private:
  void ShowDay(int day) {
    if (!root->SevenDay->IsUnlockDay(day)) {
      PopupUtility::ShowToastMessage(LocalizeUtils::GetLocalizeEvent("unlock_in_next_day")).Forget();
      // Puts the tabs back on the day whose page is still shown, as _day has not changed.
      return days->Select(_day);
    }
    _day = day;
    Refresh();
  }

  void Refresh() override {
    SevenDayController& event = *root->SevenDay;
    // When the day has turned, this raises onRefresh, which calls this same method again. The
    // nested call ends there, because the controller stores the new day before it raises the event
    // and so finds no change the second time.
    event.Refresh();
    // Comes before the badges are set, so the day being shown no longer counts as new when they
    // look.
    event.OpenDay(_day);
    TimeRemain->SetTimeRemain(event.GetTimeRemain(), UITimeRemain::FormatType::AutoFullLong);
    // The number of badges sets the limit, so dayNames and dayLocks need at least as many entries.
    // Days count from 0 in the code and from 1 in the text.
    for (int day = 0; day < std::ssize(uiNoties); ++day) {
      uiNoties[day]->SetData(day);
      dayNames[day]->SetText(LocalizeUtils::GetLocalizeCommon("day_format", {day + 1}));
      dayLocks[day]->SetActive(!event.IsUnlockDay(day));
    }
    ShowChests();
    DayQuestRuntime& page = event.GetDay(_day);
    // Fills a page that has no quests yet, as can happen when the clock was not synced at setup. A
    // page with quests is left as it is.
    page.InitQuest(*root->questManager);
    quests->Show<UIBaseQuestItem>(Utils::SortQuest(page.quests),
                                  [](UIBaseQuestItem& row, const QuestPtr& quest) { row.SetData(quest, {}, kSource); });
    // Covers every day that has come and not just the page shown, since the button claims across
    // all of them.
    buttonClaimAll->SetActiveButton(event.CanShowNotiQuest());
  }

  // Points are held as a currency, but ClaimChest only compares them and takes none, so one total
  // opens each chest whose milestone it reaches.
  static int Points() {
    return static_cast<int>(PlayerData::Manager().CurrencyRoammingData->GetQuantityCurrency(ItemType::SevenDayPoint));
  }

  void ShowChests() {
    const int points = Points();
    std::vector<int> milestones;
    for (int i = 0; i < std::ssize(Chests); ++i) {
      const ChestMilestoneConfig& chest = SevenDayController::GetSevenDayConfig(i);
      const bool isClaimed = Record().GetChestClaimed(chest.chestId).value != 0;
      milestones.push_back(chest.point);
      Chests[i]->SetData(
          chest, points >= chest.point, isClaimed,
          [this](const ChestMilestoneConfig& clicked) { HandleOnClickChest(clicked); }, kSource);
      // Only the last chest offers a choice. Its claim goes to LastConfig, so the number of chest
      // widgets has to match the number of configured chests.
      if (i + 1 == std::ssize(Chests)) {
        // The callbacks hold a Ref and test it before use, which covers an answer that arrives
        // after this popup is gone.
        Chests[i]->LetChoose({.onItemSelect =
                                  [self = Ref(this)](ItemPtr) {
                                    if (self) self->HandleOnSelectItem();
                                  },
                              .onClaim =
                                  [self = Ref(this)](ItemPtr pick) {
                                    if (self) self->HandleOnClaimLastChest(pick);
                                  },
                              .CanClaim = !isClaimed && points >= chest.point});
      }
    }
    // The clamp keeps the bar between empty and full even when the points pass the last milestone.
    progression->SetValue(std::clamp(Utils::GetAmountFull(static_cast<float>(points), milestones), 0.0f, 1.0f));
    // The last milestone serves as the total: 120 points with a last milestone of 700 read
    // 120/700. At least one chest is needed for back() to be valid.
    textPoint->SetText(Format("{0}/{1}", points, milestones.back()));
  }

  void OnClickButtonClaimAll() {
    // The quests are already claimed when this returns, so the items in the list have to be paid
    // out here or the player loses them.
    const ItemList items = root->SevenDay->GetClaimAll();
    if (items.empty()) return;
    Utils::AddRewards(Utils::CombineBaseItem(items), kSource);
    Refresh();
  }

  void HandleOnClickChest(const ChestMilestoneConfig& chest) {
    // Compares addresses, so it relies on a reference into the config's own list, as
    // GetSevenDayConfig returns; a copy of the last chest would pass for an ordinary one. The last
    // chest is claimed through its choice instead.
    if (&chest != &SevenDayController::LastConfig()) ClaimChest(chest, chest.reward.GetBaseItem());
  }
  void HandleOnClaimLastChest(const ItemPtr& pick) { ClaimChest(SevenDayController::LastConfig(), pick); }
  void HandleOnSelectItem() {
    Refresh();
    SetDataSpecialItemNew();
  }

  void ClaimChest(const ChestMilestoneConfig& chest, const ItemPtr& reward) {
    ValueUserData& claims = Record().GetChestClaimed(chest.chestId);
    if (IsOver() || claims.value > 0 || Points() < chest.point) return;  // The choice was still open.
    // The claim is marked and saved before the reward is given, so a redraw set off by the reward
    // already sees the chest as claimed, and a second call stops at the check above.
    ++claims.value;
    PlayerData::Manager().SevenDayRoammingData.Save();
    Utils::AddRewards(reward, kSource);
    Refresh();
    // Whether the menu offers the event depends on the claimed chests, so the menu is told to look
    // again.
    Bus::Publish(OnRefreshMainMenu{});
  }

  void SetDataSpecialItemNew() {
    // The last chest's reward is a key into the selection table, which holds the items the player
    // can choose from.
    const auto& choices = ConfigUtils::GetDatabase<ItemSelectScriptableObject>()
                              ->GetItemSelectData(SevenDayController::LastConfig().reward.GetBaseItem()->DbKey)
                              .selectItem;
    itemSpecial->SetData(choices.at(lastItemShowed).GetBaseItem()).Forget();
  }

  Task<> LoopChangeItemEffect(CancelToken token) {
    SetDataSpecialItemNew();
    // The loop has no exit of its own and ends when the token cancels one of its waits.
    for (;;) {
      co_await Delay(static_cast<float>(ConfigConstants::TimeSwapItem_Top_SevenDayLogin()), token);
      co_await Fade(1, 0, token);
      // Turns 0 into 1 and 1 into 0, so the first two choices take turns and the table must hold
      // at least two. The item is swapped at zero alpha, where the change cannot be seen.
      lastItemShowed = 1 - lastItemShowed;
      SetDataSpecialItemNew();
      co_await Fade(0, 1, token);
    }
  }

  Task<> Fade(float from, float to, CancelToken token) {
    for (float time = 0; time < kFadeSeconds; time += Clock::DeltaTime()) {
      specialFade->alpha = std::lerp(from, to, time / kFadeSeconds);
      co_await NextFrame(token);
    }
    // The loop seldom lands on the end value. With frames of 0.04 seconds it sets 0, 0.4 and 0.8
    // of the way and leaves at 0.12, so the last step is made here.
    specialFade->alpha = to;
  }

  Ref<Tabs> days;
  std::vector<Ref<UINoti>> uiNoties;
  std::vector<Ref<Label>> dayNames;
  std::vector<Ref<SceneObject>> dayLocks;
  std::vector<Ref<UIBaseChestMilestoneItem>> Chests;
  Ref<ProgressBar> progression;
  Ref<PageList> quests;
  Ref<BaseButton> buttonClaimAll;
  Ref<UIBaseItem> itemSpecial;
  Ref<CanvasGroup> specialFade;
  Ref<Label> textPoint;
  Ref<UITimeRemain> TimeRemain;
  FIELDS(PopupSevenDay, days, uiNoties, dayNames, dayLocks, Chests, progression, quests, buttonClaimAll, itemSpecial,
         specialFade, textPoint, TimeRemain)

  Ref<GameData> root;
  int _day = 0;
  int lastItemShowed = 0;
};

/// Announces the event, and leads there.
class PopupOpenSevenDay : public SevenDayWindow {
 public:
  void OnStart() override {
    _goNowBtn->AddListener(this, [this] {
      // The jump is handed to Close and not made directly, and it captures nothing, so it does not
      // need this popup to exist when it runs.
      Close([] {
        ZQAnalyticsService::button_click(ButtonClickCategory::main_menu, ButtonClick::new_comer_event, 0);
        PopupUtility::GoTo(GotoType::SevenDay).Forget();
      });
    });
  }

  Task<> Initialize(Args args) override {
    constexpr size_t kShown = 4;
    TimeRemain->SetTimeEndIn(SevenDayController::GetTimeRemain(), true, UITimeRemain::FormatType::AutoFullLong);
    ItemList rewards;
    for (const ChestMilestoneConfig& chest : ConfigUtils::GetDatabase<SevenDayScriptableObject>()->chest) {
      // Clones keep the combining below from touching the items of the shared config.
      rewards.push_back(chest.reward.GetBaseItem()->Clone());
    }
    rewards = Utils::CombineBaseItem(rewards);  // The last chest's comes first.
    // Can only shorten the list: 8 rewards become 4, and 3 stay 3.
    rewards.resize(std::min(rewards.size(), kShown));
    prizes->SetData(rewards);
    return SevenDayWindow::Initialize(args);
  }

 private:
  Ref<UITimeRemain> TimeRemain;
  Ref<UIListBaseItem> prizes;
  Ref<BaseButton> _goNowBtn;
  FIELDS(PopupOpenSevenDay, TimeRemain, prizes, _goNowBtn)
};

REGISTER_COMPONENT(PopupSevenDay)
REGISTER_COMPONENT(PopupOpenSevenDay)

GALLERY(SevenDay) {
  const auto thirdDay = [] {
    PlayerData& player = PlayerData::Manager();
    player.FeatureUnlockRoamingData->UnlockFeature(EFeature::Gift);
    player.FeatureUnlockRoamingData->UnlockFeature(EFeature::Seven_Day);
    // Two whole days before the start of today, so the login day comes out as 2, which is the
    // third day counted from 0.
    Record().timeStart = TimeManager::Instance().StartTimeOfDaySeconds() - 2 * TimeManager::TIME_SECONDS_OF_DAY;
    Record().GetChestClaimed(0).value = 1;
    player.CurrencyRoammingData->SetCurrency(ItemType::SevenDayPoint, 120);
    // Runs after the record is prepared, so the event is set up from it, and before the trigger,
    // which needs the quest manager.
    GameData::Instance()->Initialize(true);
    GameData::Instance()->questManager->Trigger(QuestType::KillAnyEnemy, 70);
    return Args();
  };
  AddOverMenu(gallery, "PopupSevenDay", "PopupSevenDay", thirdDay);
  AddOverMenu(gallery, "PopupOpenSevenDay", "PopupOpenSevenDay", thirdDay);
}
