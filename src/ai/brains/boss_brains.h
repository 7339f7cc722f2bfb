#pragma once

// The brains that each drive the script in their own way. The caller of a `Get...Action` writes the turn.

#include <optional>
#include <vector>

#include "ai/brains/scripted_brain.h"

/// A spawn's revival wipes `initActionId` again, so a spawned one opens with action 0.
class Enemy2101Brain : public EnemyBrain {
 public:
  void OnEnable() override;

  int initActionId = 0;
  FIELDS(Enemy2101Brain, initActionId)
};

/// Draws its groups at random, except for the first excluded one, which comes at intervals.
class ForcedGroupBrain : public EnemyBrain {
 public:
  /// Writes the turn.
  int RandomNewGroup();

  std::vector<int> excludedRandomGroups;
  FIELDS(ForcedGroupBrain, excludedRandomGroups)

  int actionCounter = 0;  // of groups; it outlasts deaths
};

/// Every fifth group is the forced one.
class Enemy3005Brain : public ForcedGroupBrain {
 public:
  void OnEnable() override;
  void HandleOnRevive() override;
  int GetNextAction();

 protected:
  int FollowingAction(int) override { return GetNextAction(); }
};

/// The forced group comes when `ultimateAction` groups have run out, and then after every one more than that.
class Enemy3009Brain : public ForcedGroupBrain {
 public:
  int GetTheNextAction();

  int ultimateAction = 0;
  FIELDS(Enemy3009Brain, ultimateAction)

 protected:
  int FollowingAction(int) override { return GetTheNextAction(); }
};

/// Runs through its groups in order, past the excluded ones.
class Enemy3006Brain : public EnemyBrain {
 public:
  void OnEnable() override;
  void HandleOnRevive() override {}
  /// Starts the script over, and writes the turn.
  int RandomNewGroup();
  int GetNextAction(int current);

  std::vector<int> excludedRandomGroups;
  int firstAction = 0;
  FIELDS(Enemy3006Brain, excludedRandomGroups, firstAction)

  int PreviousActionId = 0;

 protected:
  int FollowingAction(int actionID) override { return GetNextAction(actionID); }
};

/// Draws its groups by weight, and can tell what comes next within one.
class Enemy3007Brain : public EnemyBrain {
 public:
  void OnEnable() override;
  void HandleOnRevive() override;
  void Initialize() override;
  /// Writes the turn.
  int RandomNewGroup();
  int GetNextAction();
  /// -1 when a draw will decide.
  int GetForecastAction() const { return actionSequenceManager.GetForecastNextAction().first; }
  int GetCurrentIndexInGroup() const { return actionSequenceManager.currentIndexInGroup; }

  std::vector<float> probabilities;  // one for each group
  int firstActionGroup = 0;
  FIELDS(Enemy3007Brain, probabilities, firstActionGroup)

  /// Kept here by one action for the next.
  std::optional<Vec3> CrossfireTargetPositionMemory;

 protected:
  int FollowingAction(int) override { return GetNextAction(); }

 private:
  std::optional<AIActionSequenceManager::GroupPicker> _randomWithProbability;
};

/// Draws whole groups, with an ultimate one at intervals. It writes the turn itself.
class Enemy3011Brain : public EnemyBrain {
 public:
  void OnEnable() override;
  void HandleOnRevive() override;
  void HandleOnDeath() override;

  void SetActionGroup(int actionGroup) { SetBlackBoardAction(actionSequenceManager.SetNewGroup(actionGroup)); }
  /// `after` is the index of the action's group.
  void PassTurn(const NextMove& next) override { GoNextAction(next.after); }
  void GoNextAction(int currentGroupAction);
  /// Adds the ultimate group to the list.
  void GoNextAction(std::vector<int>& excludedGroupAction);
  int ActionCounter() const { return _actionCounter; }
  AIActionSequenceManager& ActionManager() { return actionSequenceManager; }

  int beginActionGroup = 0;
  bool hasUltimate = false;
  int ultimateActionID = 0;  // a group's index
  int actionBeforeUltimate = 0;
  FIELDS(Enemy3011Brain, beginActionGroup, hasUltimate, ultimateActionID, actionBeforeUltimate)

 private:
  int _actionCounter = 0;
};
