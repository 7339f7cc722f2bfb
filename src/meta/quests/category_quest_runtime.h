#pragma once

#include <deque>
#include <vector>

#include "meta/quests/quest_runtime.h"

struct QuestCategoryUserData;

/// One list of quests, such as today's. The battle pass's two lists count only for the quests that it has on offer.
class CategoryQuestRuntime {
 public:
  explicit CategoryQuestRuntime(QuestCategoryType category) : Category(category) {}

  void SetData(bool canTrigger, int value);
  /// Builds the quests of the list with the id `value`, unless there are some.
  void Init(bool canTrigger, int value);
  /// Has a list that was built while its feature was locked start counting.
  void SetTrigger(bool canTrigger, int value);
  /// Forgets the built quests. Their progress stays in the record.
  void Clear();

  const std::vector<QuestPtr>& GetQuests() const { return quests; }
  /// An unknown id adds a quest that does not count.
  QuestPtr GetQuest(int id);
  /// Null on a miss.
  const BaseQuestConfig* GetQuestConfig(int questId) const;
  SortQuest& GetSortQuest(QuestType questType);
  /// The current quest of each chain.
  std::vector<QuestPtr> GetQuestsSort() const;

  /// For the daily quests, a chest of their points counts too.
  bool CanClaim() const;
  bool CanClaimAchievement() const;
  bool IsClaimedAllQuest() const;

  /// Never saves.
  void Trigger(QuestType questType, int count, const QuestCallback& onComplete = {}, int value = 0);
  /// Takes rarity x 10 + stars of each item that is worn.
  void TriggerQuestEquipEquipmentRarityPlus(const std::vector<int>& currentRarityPluses,
                                            const QuestCallback& onComplete);
  /// Also the saved progress of quests that the table no longer holds. Saves.
  void ResetQuests();

  const QuestCategoryType Category;
  int Id = 0;  // which of an event's lists; 0 for a permanent one
  bool CanTrigger = false;

 private:
  QuestCategoryUserData& Record() const;
  std::vector<const BaseQuestConfig*> ReadRows() const;
  bool IsOnOffer(const QuestRuntime& quest) const;

  std::vector<QuestPtr> quests;
  std::vector<const BaseQuestConfig*> Config;
  std::deque<SortQuest> _sortQuest;  // in the order in which their types first occur
};
