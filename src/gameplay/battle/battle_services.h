#pragma once

#include <functional>

#include "platform/core/global.h"

enum class QuestType;
enum class TriggerBundleType;

/// What a run asks of features outside the battle. The app fills `Global<BattleServices>()`, and a run does without
/// whatever is empty.
struct BattleServices {
  void TriggerQuest(QuestType type, int count, bool canSave = false) const {
    if (triggerQuest) triggerQuest(type, count, canSave);
  }

  /// Reports progress to the quests, with the value 0.
  std::function<void(QuestType type, int count, bool canSave)> triggerQuest;
  /// Has the offers that wait for this kind of event look again at whether they apply.
  std::function<void(TriggerBundleType trigger)> checkConditionBundle;
};
