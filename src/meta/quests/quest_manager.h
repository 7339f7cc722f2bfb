#pragma once

#include <optional>
#include <vector>

#include "domain/rewards/reward_services.h"
#include "meta/quests/event_star_quest.h"
#include "platform/core/object.h"

struct ChangeCurrency;
struct OnAccountChangeLevel;
struct QuestChangeCurrency;
enum class EFeature;

/// What the quests ask of the live events.
class IQuestEvents {
 public:
  virtual ~IQuestEvents() = default;
  /// Of the dice, lottery or summer event; none while the back end has no period for it.
  virtual std::optional<int> EventConfigId(QuestCategoryType event) = 0;
  virtual std::optional<EventStarConfig> RunningStarEvent() = 0;
};

/// Every quest of the game. Features report what the player did to `Trigger`, and each quest sees whether that counts.
/// A list is built when it is first needed.
class QuestManager : public Object, public IRewardQuests {
 public:
  static constexpr float SAVE_INTERVAL = 1;  // seconds of game time

  /// Null for what is no category. An event's list takes its id from the event.
  CategoryQuestRuntime* GetCategoryQuestRuntime(QuestCategoryType categoryType, int idQuestCategory = 0);
  /// Forgets the built quests, so that they are built again from the records.
  void Clear();

  /// With `canSave` the record is saved, unless that was done within the last SAVE_INTERVAL.
  void Trigger(QuestType questType, int count, const QuestCallback& onComplete = {}, bool canSave = true,
               int value = 0);
  /// After the player has put on or fused equipment.
  void TriggerQuestEquipEquipmentRarityPlus(const QuestCallback& onComplete = {});
  /// Rarity x 10 + stars of each item that is worn.
  static std::vector<int> GetEquipEquipmentRarityPlus();
  void ReachDailyQuestPoint(int total) override { Trigger(QuestType::ReachDailyQuestPoint, total); }

  // `GameData` forwards these messages.
  void HandleQuestChangeCurrency(const QuestChangeCurrency& message);
  void HandleChangeCurrency(const ChangeCurrency& message);
  void HandleOnAccountChangeLevel(const OnAccountChangeLevel& message);

  // Each has the quests of an event that is unlocked and running start to count, and tells them its login days.
  void SetTriggerEventDice();
  void SetTriggerEventLottery();
  void SetTriggerEventSummer();
  void SetTriggerEventStar();

  CategoryQuestRuntime SevenDay{QuestCategoryType::SevenDay};
  CategoryQuestRuntime BattlePassSeason{QuestCategoryType::BattlePassSeason};
  CategoryQuestRuntime BattlePassDaily{QuestCategoryType::BattlePassDaily};
  CategoryQuestRuntime DailyQuest{QuestCategoryType::DailyQuest};
  CategoryQuestRuntime WeeklyQuest{QuestCategoryType::WeeklyQuest};
  CategoryQuestRuntime EventDice{QuestCategoryType::EventDice};
  CategoryQuestRuntime EventLottery{QuestCategoryType::EventLottery};
  CategoryQuestRuntime EventSummer{QuestCategoryType::EventSummer};
  EventStarQuestRuntime EventStar;
  // While this is empty, no event runs.
  Ref<IQuestEvents> gameData;

 private:
  std::optional<int> EventConfigId(const CategoryQuestRuntime& event) const;
  std::optional<EventStarConfig> RunningStarEvent() const;
  CategoryQuestRuntime* BuildEvent(CategoryQuestRuntime& event, EFeature feature) const;
  void ArmEvent(CategoryQuestRuntime& event, EFeature feature, QuestType login, int loginDays) const;
  void GatherCategories();
  void SaveIfDue();

  std::vector<CategoryQuestRuntime*> _categorys;  // those that hear reports: all, or none before the first
  double _lastSaveTime = 0;
};
