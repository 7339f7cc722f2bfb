/*
 * Chooses which of an agent's actions runs, and drives it. `Initialize` prepares the actions in
 * the brain's own copy of a behaviour. From then on `OnFrame` advances two timers, one for
 * refreshing targets and one for `Think`, which scores the actions, ranks them and switches if the
 * best one earns it. The current action gets the frame, physics and simulation calls until it
 * reports its end or is replaced. `_actionDataList` keeps the last scores in visiting order; while
 * it is empty, `OnFrame` does nothing.
 */
#include "ai/engine/brain.h"

#include <span>

#include "foundation/helpers/component_utilities.h"
#include "movement/body/character_actor.h"
#include "platform/core/clock.h"
#include "platform/math/random.h"

REGISTER_COMPONENT(Brain)

namespace {

/// A priority counts only for an action that scores at all.
bool RanksBefore(const ActionScoringData& x, const ActionScoringData& y) {
  // Priority 5 with a score of 0.1 goes before priority 0 with 0.9, but with a score of 0 it goes
  // after it.
  if (x.Score > 0 && y.Score > 0 && x.Priority != y.Priority) return x.Priority > y.Priority;
  return x.Score > y.Score;
}

// Draws an entry with a chance in proportion to its score. With scores of 0.6, 0.3 and 0.1, a draw
// of 0.7 passes the first, is down to 0.1 and takes the second. The group must not be empty.
const ActionScoringData& DrawByScore(std::span<const ActionScoringData> group) {
  float total = 0;
  for (const ActionScoringData& entry : group) total += entry.Score;
  float draw = Random::Range(0.0f, total);
  for (const ActionScoringData& entry : group) {
    if (draw < entry.Score) return entry;
    draw -= entry.Score;
  }
  // Reached when all scores are 0, or when rounding leaves a little of the draw over.
  return group.back();
}

}  // namespace

void Brain::OnCreate() {
  if (!_behavior) _behavior = AgentBehavior::GetEmpty();
  // Sets added later go into this copy, so the authored behaviour stays as it is.
  _clonedBehavior = _behavior->Clone();
  characterActor = ComponentUtilities::GetComponentInBranch<CharacterActor>(*this);
}

void Brain::OnEnable() {
  if (characterActor) {
    // Both subscriptions end when the brain is disabled, so enabling it again does not double
    // them.
    characterActor->OnPostSimulation.Subscribe(this, &Brain::OnPostSimulation).Until(DisableToken());
    characterActor->OnPreSimulation.Subscribe(this, &Brain::OnPreSimulation).Until(DisableToken());
  }
  // Cancelled only if the agent has been away in its pool. A brain that was merely switched off
  // and on keeps its current action.
  if (rental.IsCancelled()) ForgetLastRental();
  ForEachAction([this](ActionSet&, ActionBase& action) {
    action.brain = this;
    action.OnEnabled();
  });
}

// An agent that was cleared away in the middle of an action has lost the waits that would have ended it.
void Brain::ForgetLastRental() {
  rental = {};
  EndAction(currentAction());
  // The lost action may have raised its priority and had no chance to lower it again.
  ForEachAction([](ActionSet&, ActionBase& action) { action._priority = action.authoredPriority; });
}

void Brain::OnDisable() {
  ForEachAction([](ActionSet&, ActionBase& action) { action.OnDisabled(); });
}

void Brain::SetBehavior(std::shared_ptr<AgentBehavior> value) {
  _behavior = std::move(value);
  // The new copies score 0 until `InitializeActions` has sorted their considerations.
  _clonedBehavior = (_behavior ? _behavior : AgentBehavior::GetEmpty())->Clone();
}

void Brain::AddBehavior(const std::shared_ptr<AgentBehavior>& agentBehavior) {
  if (!agentBehavior) return;
  if (!_clonedBehavior) {
    throw std::logic_error(
        fmt::format("Can not combine behavior in {0} because cloned behavior is null.", Owner().name));
  }
  if (agentBehavior->ActionSets().empty()) return;
  // Walks a copy of the list, since adding sets would break the loop if both behaviours were the
  // same object.
  for (const auto& set : std::vector(agentBehavior->ActionSets())) _clonedBehavior->AddRuntimeActionSet(set, *this);
  RebuildMainList();
  OnBehaviorListModified();
}

void Brain::ForEachAction(const std::function<void(ActionSet&, ActionBase&)>& visit) const {
  // The shared pointers and the index keep the walk valid when a visit adds or removes sets or
  // replaces the behaviour.
  const std::shared_ptr<AgentBehavior> behavior = _clonedBehavior;
  for (size_t index = 0; behavior && index < behavior->ActionSets().size(); ++index) {
    const std::shared_ptr<ActionSet> set = behavior->ActionSets()[index];
    for (const auto& action : set->Actions()) visit(*set, *action);
  }
}

void Brain::Initialize() {
  InitializeActions();
  Think();
}

void Brain::InitializeActions() {
  rental = RentalToken();
  ForEachAction([this](ActionSet&, ActionBase& action) { action.Initialize(*this); });
  RebuildMainList();
  // `Initialize` has cleared the targets, so the scores made just above are provisional; `Think`
  // makes them afresh.
  UpdateActionsTargets();
}

void Brain::RebuildMainList() { UpdateActionScores(); }

std::vector<ActionScoringData> Brain::UpdateActionScores() {
  std::vector<ActionScoringData> scores;
  scores.reserve(_actionDataList.size());
  // Written over the old entries, so that a consideration that throws does not leave the brain without any.
  ForEachAction([&](ActionSet& set, ActionBase& action) {
    const int index = static_cast<int>(scores.size());
    if (_actionDataList.size() == scores.size()) _actionDataList.emplace_back();
    const float score = action.GetScore();
    _actionDataList[index] = {set, action, score, action._priority, index};
    scores.push_back({score, action._priority, index});
  });
  // Cuts off entries left over from actions that have gone.
  _actionDataList.resize(scores.size());
  return scores;
}

void Brain::UpdateActionsTargets() {
  // Reset here, so that a refresh outside the timer also starts a new interval.
  _updateTimer = 0;
  ForEachAction([](ActionSet&, ActionBase& action) { action.UpdateTargets(); });
}

// Gives an index into `_actionDataList`, not a place in the ranking. Throws if there are no
// scores.
int Brain::GetMaxScoreIndex(std::vector<ActionScoringData> scores) const {
  // Stable, so that equals stay in the order of the behaviour.
  std::ranges::stable_sort(scores, RanksBefore);
  const int topPriority = scores.at(0).Priority;
  const std::span leaders(scores.data(), std::clamp<int>(itemCountForRandomActionSelection, 1, std::ssize(scores)));
  // With ranked priorities of 2, 2 and 0 and a count of 3, `leaders` has all three entries and
  // `peers` the first two.
  const std::span peers(leaders.begin(), std::ranges::find_if(leaders, [&](const ActionScoringData& entry) {
                          return entry.Priority != topPriority;
                        }));
  switch (actionSelectionAlgorithm) {
    using enum ActionSelectionAlgorithm;
    case HighestScore:
      return scores.front().Index;
    case RandomConsideringPriority:
      return Random::Pick(peers).Index;
    case RandomWithoutConsideringPriority:
      return Random::Pick(leaders).Index;
    case WeightedRandomConsideringPriority:
      return DrawByScore(peers).Index;
    case WeightedRandomWithoutConsideringPriority:
      return DrawByScore(leaders).Index;
  }
  throw std::logic_error(fmt::format("Unknown action selection algorithm {}", actionSelectionAlgorithm));
}

void Brain::Think() {
  if (_actionDataList.empty()) return;
  const std::shared_ptr<AgentBehavior> behavior = Behavior();
  const Ref<ActionBase> current = _currentAction;
  // Returns before any scoring, so scores and chosen targets stay as they were.
  if (current && !current->_isInterruptable) return behavior->OnThinkDone({});

  std::vector<ActionScoringData> scores = UpdateActionScores();
  if (scores.empty()) return;
  // A copy, because the callbacks below may rebuild the list.
  const ActionData best = _actionDataList.at(GetMaxScoreIndex(std::move(scores)));
  const int priority = current ? current->_priority : 0;
  const float gap = std::abs(best.Score - (current ? current->Score() : 0));
  // At equal priority the scores must differ by more than the delta: with 0.1, a 0.55 does not
  // replace a 0.5 but a 0.7 does. A higher priority only needs a score above 0, and a lower one
  // does not take over.
  const bool taken = best.Priority == priority ? gap > scoreDeltaForMidExecutionActionChange
                                               : best.Priority > priority && best.Score > 0;
  if (taken && !(best.Action == current)) {
    if (current) current->OnFinish();
    // Set before `OnStart`, so that an action that ends at once is found to be current and gets
    // cleared.
    _currentAction = best.Action;
    OnCurrentActionChanged(current, best.Action);
    best.Action->OnStart();
  }
  behavior->OnThinkDone(taken ? best : ActionData());
}

void Brain::ActionSucceeded(Ref<ActionBase> action) {
  OnActionSucceeded(action);
  EndAction(action);
}

void Brain::ActionFailed(Ref<ActionBase> action) {
  OnActionFailed(action);
  EndAction(action);
}

void Brain::EndAction(const Ref<ActionBase>& action) {
  if (!action) return;
  action->OnFinish();
  // An action that was replaced may still report its end, and must not clear its successor.
  // Clearing the current one makes `OnFrame` think without waiting for the timer.
  if (!(action == _currentAction)) return;
  _currentAction = nullptr;
  OnCurrentActionChanged(action, nullptr);
}

void Brain::ForceDoNothing() {
  const Ref<ActionBase> current = _currentAction;
  if (!current) return;
  current->OnFinish();
  ActionSucceeded(current);
}

// Passes over scores, priorities and `_isInterruptable`. The action must not be null, as it is
// started right away.
void Brain::ForceActionChange(Ref<ActionBase> action) {
  const Ref<ActionBase> previous = _currentAction;
  if (previous) previous->OnFinish();
  OnCurrentActionChanged(previous, action);
  _currentAction = action;
  action->OnStart();
}

void Brain::OnFrame() {
  if (_actionDataList.empty()) return;
  if (!_pauseAutomaticThinking) {
    const float dt = characterActor ? characterActor->DeltaTime() : Clock::DeltaTime();
    _updateTimer += dt;
    // Comes before `Think`, so that a decision in the same frame uses the new candidates.
    if (_updateTimer >= _updateTargetsDuration) UpdateActionsTargets();
    _thinkTimer += dt;
    if (_thinkTimer >= _thinkDuration || !_currentAction) {
      _thinkTimer = 0;
      Think();
    }
  }
  // The two pauses are separate: with only thinking paused, the current action is still ticked.
  if (!_pauseAction && _currentAction) _currentAction->OnUpdate();
}

void Brain::OnLateFrame() {
  if (!_pauseAction && _currentAction) _currentAction->OnLateUpdate();
}

void Brain::OnPhysicsStep() {
  if (!_pauseAction && _currentAction) _currentAction->OnFixedUpdate();
}

// The simulation calls reach the current action even while `_pauseAction` is set.
void Brain::OnPreSimulation(float dt) {
  if (_currentAction) _currentAction->PreCharacterSimulation(dt);
}

void Brain::OnPostSimulation(float dt) {
  if (_currentAction) _currentAction->PostCharacterSimulation(dt);
}
