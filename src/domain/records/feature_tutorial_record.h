#pragma once

#include "config/enums/tutorial_types.h"
#include "domain/records/entry_list.h"

/// How far one tutorial of the menus has come.
struct FeatureTutorialUserData {
  void SaveData() const;

  ETutorialCategory feature = ETutorialCategory::Battle;
  int step = 0;  // at which it was finished
  bool isDone = false;
  bool isFirstTrigger = false;
  FIELDS(FeatureTutorialUserData, feature, step, isDone, isFirstTrigger)
};

/// The tutorials of the menus. Its operations save what they change.
struct FeatureTutorialRoamingData {
  /// Ticks off the tutorials that were retired, and those whose lesson the player has found out alone.
  void FixData();

  FeatureTutorialUserData& Get(ETutorialCategory category) {
    return UserData.FindOrAdd(&FeatureTutorialUserData::feature, category);
  }
  bool IsDone(ETutorialCategory category) { return Get(category).isDone || isSkipAll; }
  bool IsFirstTrigger(ETutorialCategory category) { return Get(category).isFirstTrigger || isSkipAll; }
  void Trigger(ETutorialCategory category);
  /// Only the first call counts.
  void TickDone(ETutorialCategory category, int step);
  void SkipAllTutorial();

  EntryList<FeatureTutorialUserData> UserData;
  bool isSkipAll = false;
  FIELDS(FeatureTutorialRoamingData, UserData, isSkipAll)
};
