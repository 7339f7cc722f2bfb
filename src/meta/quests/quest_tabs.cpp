/*
 * Draws the daily and the weekly page from one shared class; a QuestPeriod and three small
 * overrides hold what differs between them. Refresh fills the quest list and the chest bar. The
 * list calls OnRefresh back after each claim, so that the bar follows the new points. A tap on a
 * chest comes back through OnClaimedChest, which checks it again, records it, pays it and redraws
 * the bar.
 */
#include "config/core/config_utils.h"
#include "config/quests/quest_table.h"
#include "domain/messages/app_messages.h"
#include "domain/player/player_data.h"
#include "domain/records/currency_record.h"
#include "domain/records/quest_chest_records.h"
#include "domain/rewards/rewards.h"
#include "meta/quests/quest_manager.h"
#include "meta/quests/quest_views.h"
#include "platform/core/scope.h"
#include "services/analytics/analytics_sources.h"
#include "ui/framework/widgets/time_remain.h"

namespace {

/// What a period's quests go by.
struct QuestPeriod {
  QuestCategoryType category;
  // A pointer to a member, so the constants can name a list of the table before any table is
  // loaded. ShowChests applies it to the current one.
  std::vector<ChestMilestoneConfig> QuestScriptableObject::* chests;
  ItemType points;
  const char* source;
};

constexpr QuestPeriod kDaily{QuestCategoryType::DailyQuest, &QuestScriptableObject::dailyQuestMilestoneNormal,
                             ItemType::DailyQuestPoint, ZQAnalyticsServiceSource::daily_quest};
constexpr QuestPeriod kWeekly{QuestCategoryType::WeeklyQuest, &QuestScriptableObject::weeklyQuestMilestoneNormal,
                              ItemType::WeeklyQuestPoint, ZQAnalyticsServiceSource::weekly_quest};

}  // namespace

/// A page with a period's quests, and the chests that their points open.
class QuestTab : public UIBaseTabContent {
 public:
  void Inject(Scope& scope) override { quests = scope.Resolve<QuestManager>(); }

  Task<> Refresh() override {
    ShowTimeLeft(*m_TimeRemain);
    // The list calls OnRefresh on this page from within SetData, so everything that ShowChests
    // needs must be in place before this line.
    m_ListQuest->SetData(quests->GetCategoryQuestRuntime(period.category)->GetQuests(), Ref<IRefresh>(this),
                         period.source);
    ShowChests();
    return {};
  }

  /// A quest was claimed, whose points move the bar.
  Task<> OnRefresh() override {
    ShowChests();
    return {};
  }

 protected:
  // Keeps a reference, so the period must outlive the page, as the constants above do.
  explicit QuestTab(const QuestPeriod& period) : period(period) {}

  virtual void ShowTimeLeft(UITimeRemain& time) = 0;
  // Claims and SaveClaims must reach the same record, or a claim would be counted in one and
  // another one saved.
  virtual QuestChestsUserData& Claims() = 0;
  virtual void SaveClaims() = 0;

 private:
  int GetOwnPoint() const {
    return static_cast<int>(PlayerData::Manager().CurrencyRoammingData->GetQuantityCurrency(period.points));
  }

  void ShowChests() {
    // The bar keeps these functions and asks them again on each redraw, so they read the current
    // points and claims instead of values from now. They capture the page and must not be called
    // once it is gone.
    m_ListMilestone->SetData(
        *ConfigUtils::GetDatabase<QuestScriptableObject>().*period.chests, [this] { return GetOwnPoint(); },
        [this](int index) { return Claims().IsClaimedChest(index); },
        [this](const ChestMilestoneConfig& chest) { OnClaimedChest(chest); });
  }

  // With 40 points, a chest that asks for 50 is only redrawn and pays nothing.
  void OnClaimedChest(const ChestMilestoneConfig& chest) {
    // The page follows a new period a moment after it has begun.
    if (GetOwnPoint() < chest.point || Claims().IsClaimedChest(chest.chestId)) return ShowChests();
    // The claim is counted and saved before the reward is added. Turned round, a stop in between
    // could leave a paid chest open to a second claim.
    ++Claims().GetChestClaimed(chest.chestId).value;
    SaveClaims();
    Utils::AddRewards(chest.reward.GetBaseItem(), period.source);
    // Drawn last, so that the bar shows the chest as claimed and counts any points among the
    // rewards.
    ShowChests();
  }

  const QuestPeriod& period;
  Ref<UITimeRemain> m_TimeRemain;
  Ref<UIBaseListQuest> m_ListQuest;
  Ref<UIBaseListChestMilestone> m_ListMilestone;
  FIELDS(QuestTab, m_TimeRemain, m_ListQuest, m_ListMilestone)
  Ref<QuestManager> quests;
};

/// Today's quests.
class UIDailyQuest : public QuestTab {
 public:
  UIDailyQuest() : QuestTab(kDaily) {}

 private:
  void ShowTimeLeft(UITimeRemain& time) override { time.SetTimeRefreshInDaily(); }
  QuestChestsUserData& Claims() override { return *PlayerData::Manager().DailyQuestRoammingData; }
  void SaveClaims() override { PlayerData::Manager().DailyQuestRoammingData.Save(); }
};

/// This week's quests.
class UIWeeklyQuest : public QuestTab {
 public:
  UIWeeklyQuest() : QuestTab(kWeekly) {}

 private:
  void ShowTimeLeft(UITimeRemain& time) override { time.SetTimeRefreshInWeekly(); }
  QuestChestsUserData& Claims() override { return *PlayerData::Manager().WeeklyQuestRoammingData; }
  void SaveClaims() override { PlayerData::Manager().WeeklyQuestRoammingData.Save(); }
};

// Only the two concrete pages are registered, since QuestTab has pure virtual methods and cannot
// be created.
REGISTER_COMPONENT(UIDailyQuest)
REGISTER_COMPONENT(UIWeeklyQuest)
