#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "config/enums/event_types.h"
#include "config/quests/quest_types.h"
#include "platform/core/event.h"

struct BaseQuestConfig;
struct QuestUserData;
class QuestRuntime;

/// A view may keep one after its list was rebuilt.
using QuestPtr = std::shared_ptr<QuestRuntime>;
/// Hears of the quest that a report completed. May be empty.
using QuestCallback = std::function<void(QuestRuntime&)>;

/// One quest: a row of the table, and the player's progress in it.
class QuestRuntime {
 public:
  QuestRuntime(QuestUserData& userData, const BaseQuestConfig* config, QuestCategoryType category) {
    SetData(userData, config, category);
  }
  /// Also stops it from counting.
  void SetData(QuestUserData& userData, const BaseQuestConfig* config, QuestCategoryType category);

  int QuestId() const;
  int Count() const;
  void SetCount(int count);
  bool Received() const;
  bool IsComplete() const;
  bool CanReceive() const { return !Received() && IsComplete(); }
  /// From 0 to 1.
  float ProgressQuest() const;
  std::string GetCountUI() const;
  QuestCalculatorType GetQuestCalculatorType() const;

  /// Counts a report, if it is of the row's type and value.
  void TriggerQuest(QuestType questType, int quantity, const QuestCallback& onComplete, int value);
  /// Marks it as received, and saves. The caller grants the rewards.
  void Claim();
  /// Does not save.
  void ResetQuest();

  /// Null for a saved quest that the table no longer holds. That one never completes, and is not to be shown.
  const BaseQuestConfig* Config = nullptr;
  QuestUserData* UserData = nullptr;
  /// Whenever the count is set.
  Event<QuestRuntime&> OnRefresh;
  QuestCategoryType Category{};
  bool CanTrigger = false;
};

/// A chain: the quests of one list that count the same thing, of which the player sees one at a time.
struct SortQuest {
  void Add(QuestPtr quest) { quests.push_back(std::move(quest)); }
  /// By target, lowest first.
  void Sort();
  /// The first that is yet to be received, or else the last. Null in an empty chain.
  QuestPtr GetQuest() const;

  QuestType questType{};
  std::vector<QuestPtr> quests;
};
