#pragma once

#include <deque>
#include <vector>

#include "ai/brains/scripted_brain.h"

struct ActionGroupInfo {
  int GroupId = 0;            // consecutive within a phase
  float SelectionWeight = 0;  // at 0 it comes only when no group can be drawn
  std::vector<int> Actions;
  FIELDS(ActionGroupInfo, GroupId, SelectionWeight, Actions)
};

/// One phase of a boss fight: groups of actions drawn by weight, and a special group that returns at intervals.
class ActionPhaseConfig {
 public:
  void Initialize();
  /// Throws for an id that no group has.
  void SetCurrentGroup(int groupId);
  /// When the group has run out it goes on with another or, rewinding, the same. -1 if it finds only empty ones.
  int GetNextAction(bool isRewind);
  int SelectNextGroup() const;
  bool TrySelectProbability(const std::vector<ActionGroupInfo>& availableGroups, int& selectNextGroup) const;
  /// The next id, wrapping round.
  int SelectSequence() const;
  bool TryApplySpecialAction(int& ultimateId) const;
  bool ValidGroupId(int groupId) const { return groupId != _currentGroupId && groupId != specialGroupId; }

  int firstGroupId = 0;  // negative for the first in the list
  int amountAction = 0;  // groups between two special ones; 0 for never
  int specialGroupId = 0;
  std::vector<ActionGroupInfo> AllGroups;
  FIELDS(ActionPhaseConfig, firstGroupId, amountAction, specialGroupId, AllGroups)

 private:
  std::deque<int> _currentGroupActionsQueue;
  int _currentGroupId = 0;
  int _actionCounter = 0;
};

/// The brain of a boss that fights in phases. Its actions move the script on, and it writes the turn itself.
class EnemyBrainVer2 : public EnemyBrain {
 public:
  /// The first decision waits for the next frame.
  void Initialize() override { InitializeActions(); }
  void HandleOnRevive() override;

  void ExecutePhase();
  void GoNextActionGroup() { SetBlackBoardAction(phaseConfigs.at(_currentPhase).GetNextAction(false)); }
  /// Stays in the current group, which does not count as finished.
  void RewindCurrentActionGroup() { SetBlackBoardAction(phaseConfigs.at(_currentPhase).GetNextAction(true)); }
  /// A group of the plain script, not of a phase.
  void SetNewGroupAction(int actionGroup) { SetBlackBoardAction(actionSequenceManager.SetNewGroup(actionGroup)); }
  void PassTurn(const NextMove& next) override {
    next.startsGroupOver ? RewindCurrentActionGroup() : FinishCurrentAction();
  }
  void FinishCurrentAction();
  void SkipCurrentAction() { FinishCurrentAction(); }
  /// Announced at once, but its actions start with the next `FinishCurrentAction`.
  void GoNextPhase();
  bool IsChangePhase() const { return _isChangePhase; }

  std::vector<ActionPhaseConfig> phaseConfigs;
  FIELDS(EnemyBrainVer2, phaseConfigs)

  Event<int> OnChangePhase;

 private:
  int _currentPhase = 0;
  bool _isChangePhase = false;
};
