/*
 * Puts three pages behind a rail of tabs and picks the first one by what can be claimed.
 * Initialize prepares the calendar and quest data, chooses the tab from it and then lets the base
 * class go on. A new day and the return from a popup both refresh the screen. On leaving, it notes
 * the calendar as seen if that page was opened, and then runs the caller's callback. The gallery
 * entries at the end set up player data for sample views.
 */
#include "domain/messages/app_messages.h"
#include "domain/player/player_data.h"
#include "domain/records/currency_record.h"
#include "domain/records/daily_login_record.h"
#include "domain/records/feature_unlock_record.h"
#include "domain/records/quest_chest_records.h"
#include "domain/time/time_manager.h"
#include "meta/game_data/game_data.h"
#include "meta/quests/quest_manager.h"
#include "platform/core/scope.h"
#include "platform/core/wait.h"
#include "services/analytics/analytics_service.h"
#include "services/analytics/button_click.h"
#include "ui/framework/features/feature_checks.h"
#include "ui/framework/menu_gallery.h"
#include "ui/framework/windows/rail_menu.h"

namespace {

constexpr float kNewDayDelay = 1;

// The position in kTabs is the tab's index. FindTabAvailable and kCalendar use the same numbers,
// so a change of order must be made there too.
struct DailyTab {
  const char* page;
  const char* name;
  EFeature feature;
};
constexpr DailyTab kTabs[] = {{"UIDailyLogin.prefab", ButtonClick::daily_login, EFeature::None},
                              {"UIDailyQuest.prefab", ButtonClick::daily_quest, EFeature::DailyQuest},
                              {"UIWeeklyQuest.prefab", ButtonClick::weekly_quest, EFeature::WeeklyQuest}};
constexpr int kCalendar = 0;

}  // namespace

/// The login calendar and the daily and weekly quests. It opens on what there is to claim. Argument: what to do when it
/// has closed.
class ScreenDailyLogin : public RailMenu {
 public:
  void Inject(Scope& scope) override {
    RailMenu::Inject(scope);
    root = scope.Resolve<GameData>();
  }

  void OnStart() override {
    RailMenu::OnStart();
    Bus::Subscribe<NewDay>(this, [this] {
      if (IsActiveAndEnabled()) RefreshSoon().Forget();
    });
  }

  Task<> Initialize(Args args) override {
    // These three come before FindTabAvailable, which reads the calendar and the quests they
    // prepare.
    root->InitDailyLogin();
    root->InitDailyQuest();
    root->InitWeeklyQuest();
    // Without an argument it stays empty, and DidPopExit then calls nothing.
    onClose = args.GetOr<std::function<void()>>(0, {});
    FindTabAvailable();
    Refresh().Forget();
    return RailMenu::Initialize(args);
  }

  void EnterByPopupAction() override {
    RailMenu::EnterByPopupAction();
    Refresh().Forget();  // What was done in the popup may have finished a quest.
  }

  void DidPopExit(Args args) override {
    RailMenu::DidPopExit(args);
    // Not as it opens: whoever closes the game with it has not taken the day's gift, nor has
    // whoever has only seen the quests.
    if (_tabsCache.contains(kCalendar)) {
      // Notes the end of the current day, not the moment of closing, so closing again on the same
      // day gives the same value.
      PlayerData::Manager().DailyLoginRoammingData.Update([](DailyLoginRoammingData& logins) -> void {
        logins.timeShowPopupInMainMenu = TimeManager::Instance().EndTimeOfDaySeconds();
      });
    }
    // Emptied before the call, so it runs only once even if the callback leads back here.
    if (const auto callback = std::exchange(onClose, {})) callback();
  }

  std::string GetKey(int index) override {
    // With three tabs, index 3 or -1 gives an empty key instead of reading past the table.
    return index >= 0 && index < std::ssize(kTabs) ? kTabs[index].page : std::string();
  }

 private:
  void FindTabAvailable() {
    // The calendar comes before the quests, and the daily quests before the weekly. If the
    // calendar has a claim but its week is not active, the quests are not looked at and TabSelect
    // keeps its value.
    if (root->CanClaimDailyLoginWeekly()) {
      if (PlayerData::Manager().DailyLoginRoammingData->IsActiveWeekly()) TabSelect = 0;
      return;
    }
    const auto canClaim = [this](int tab, QuestCategoryType category) {
      // The lock is tested with `tellsWhy` off, so choosing a tab does not tell the player about a
      // locked one.
      return root->questManager->GetCategoryQuestRuntime(category)->CanClaim() && CanOpenTab(tab, false);
    };
    if (canClaim(1, QuestCategoryType::DailyQuest)) {
      TabSelect = 1;
    } else if (canClaim(2, QuestCategoryType::WeeklyQuest)) {
      TabSelect = 2;
    }
  }

  Task<> RefreshSoon() {
    // Tied to the disable token, so a screen hidden during the delay is not refreshed.
    co_await Delay(kNewDayDelay, DisableToken());
    co_await Refresh();
  }

  // The index is not checked here, so it must be one of kTabs.
  bool CanOpenTab(int index, bool tellsWhy) override { return Utils::IsOpen(kTabs[index].feature, tellsWhy); }
  void OnTabChosen(int index) override {
    ZQAnalyticsService::button_click(ButtonClickCategory::daily_login, kTabs[index].name, 0);
  }

  FIELDS(ScreenDailyLogin)
  Ref<GameData> root;
  // Called once after closing, then empty.
  std::function<void()> onClose;
};

REGISTER_COMPONENT(ScreenDailyLogin)

GALLERY(DailyLogin) {
  const auto thirdDay = [] {
    PlayerData& player = PlayerData::Manager();
    for (const EFeature feature :
         {EFeature::Gift, EFeature::Daily_Login, EFeature::DailyQuest, EFeature::WeeklyQuest}) {
      player.FeatureUnlockRoamingData->UnlockFeature(feature);
    }
    DailyLoginUserData& week = player.DailyLoginRoammingData->weekly;
    // The week began two days before today's start and days 0 and 1 are claimed below, so row 2,
    // shown as day 3, is the one that is due.
    week.timeStart = TimeManager::Instance().StartTimeOfDaySeconds() - 2 * TimeManager::TIME_SECONDS_OF_DAY;
    week.GetWeeklyDay(0).value = week.GetWeeklyDay(1).value = 1;
    // Runs after the records above are changed and before the quest manager is fetched, so the
    // quests are triggered on the manager it leaves.
    GameData::Instance()->Initialize(true);
    QuestManager& quests = *GameData::Instance()->questManager;
    for (const QuestType type : {QuestType::PlayCampaign, QuestType::KillAnyEnemy, QuestType::UseEnergy}) {
      quests.Trigger(type, type == QuestType::KillAnyEnemy ? 68 : 20);
    }
    player.CurrencyRoammingData->SetCurrency(ItemType::DailyQuestPoint, 65);
    player.DailyQuestRoammingData->GetChestClaimed(0).value = 1;
    return Args();
  };
  AddOverMenu(gallery, "ScreenDailyLogin", "ScreenDailyLogin", thirdDay);
  // Builds on the third day but marks today's free claim as used. The taps below then open the two
  // quest pages.
  const auto claimed = [=] {
    thirdDay();
    PlayerData::Manager().DailyLoginRoammingData->weekly.claimedToDay = true;
    return Args();
  };
  AddOverMenu(gallery, "ScreenDailyLogin_quests", "ScreenDailyLogin", claimed, "tap Rail/Daily");
  AddOverMenu(gallery, "ScreenDailyLogin_weekly", "ScreenDailyLogin", claimed, "tap Rail/Weekly");
}
