#pragma once

#include <vector>

#include "config/core/base_item.h"
#include "meta/quests/quest_runtime.h"
#include "platform/core/event.h"

class QuestManager;
struct ChestMilestoneConfig;
struct SevenDayRoammingData;

/// The quests of one day of the newcomers' event.
struct DayQuestRuntime {
  void InitQuest(QuestManager& questManager);
  bool CanShowNotiQuest() const;

  int day = 0;
  std::vector<QuestPtr> quests;
  bool isInitQuests = false;
};

/// The newcomers' event: a page of quests for each of seven days, whose points open eight chests. All quests count from
/// the start, but each day's can be claimed only once it has come.
class SevenDayController {
 public:
  static constexpr int kDays = 7;
  static constexpr int64_t kSeconds = 1209600;

  explicit SevenDayController(Ref<QuestManager> quests) : questManager(std::move(quests)) {}

  /// Sets the event up with its quests, once the clock is synced. Later calls only turn the day.
  void IsInitialized(const std::vector<QuestPtr>& data);
  void Refresh();

  DayQuestRuntime& GetDay(int day);
  int GetDayLogin() const;
  static const ChestMilestoneConfig& GetSevenDayConfig(int index);
  static const ChestMilestoneConfig& LastConfig();

  bool CanShowNotiQuest();
  bool CanShowNotiQuest(int day) { return GetDay(day).CanShowNotiQuest(); }
  /// Whether a day that has come was not looked at yet.
  bool UnlockNewDay() const;
  bool UnlockNewDay(int day) const;
  void OpenDay(int day);

  static bool IsUnlock();
  static bool IsEnd();
  bool CanShowButtonInMainMenu() const;
  static int64_t GetTimeRemain();
  bool Available() const { return IsInit && IsUnlock() && !IsEnd(); }
  bool IsUnlockDay(int day) const { return CurrentDay >= day; }

  /// Claims every quest that can be, and gives what they pay.
  ItemList GetClaimAll();
  ItemList GetClaimAll(int day);

  int CurrentDay = 0;
  Event<> onRefresh;  // the day has changed
  bool IsInit = false;

 private:
  std::vector<DayQuestRuntime> days;
  Ref<QuestManager> questManager;
};
