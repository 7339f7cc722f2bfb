/*
 * Scores an action by multiplying what its considerations return, and picks its target on the way.
 * `Initialize` ties the action to a brain and sorts the considerations into those that judge the
 * agent itself and those that judge a target. `GetScore` runs the first group once and the second
 * for each candidate. Candidates and their scores lie in two parallel lists, which the methods
 * here grow and shrink together.
 */
#include "ai/engine/action_base.h"

#include "ai/engine/brain.h"
#include "platform/math/scalar.h"

std::shared_ptr<ActionBase> ActionBase::Clone() const {
  const std::shared_ptr<ActionBase> copy = ShallowClone(*this);
  // A running action may raise `_priority`; `Brain::ForgetLastRental` puts it back from here.
  copy->authoredPriority = _priority;
  for (std::shared_ptr<ConsiderationBase>& consideration : copy->_considerations) {
    if (consideration) consideration = consideration->Clone();
  }
  return copy;
}

void ActionBase::Initialize(Brain& owner) {
  brain = owner;
  characterActor = owner.characterActor;
  agent = owner.GetComponentInParent<IAgent>();
  if (!owner.context) throw std::logic_error(fmt::format("The brain of {} has no context", owner.Owner().name));
  context = owner.context->Owner();
  IsInitialized = true;
  ClearTargets();
  InitializeConsiderations();
  OnInitialized();
}

void ActionBase::InitializeConsiderations() {
  _targetedConsiderations.clear();
  _selfConsiderations.clear();
  for (const auto& consideration : _considerations) {
    if (consideration)
      (consideration->NeedTarget ? _targetedConsiderations : _selfConsiderations).push_back(consideration);
  }
  for (const auto& consideration : _selfConsiderations) consideration->Initialize(*brain);
  for (const auto& consideration : _targetedConsiderations) consideration->Initialize(*brain);
}

float ActionBase::GetScore() {
  _considerationCount = static_cast<int>(_selfConsiderations.size() + _targetedConsiderations.size());
  if (_considerationCount == 0) return _score = 0;
  // With two considerations the factor is 0.5, so a score of 0.5 counts as 0.5 + 0.5 * 0.5 * 0.5 =
  // 0.625. With one it is 0 and the score stays as it is.
  _compensationFactor = 1 - 1.0f / static_cast<float>(_considerationCount);
  const float self = ScoreSelf();
  // At 0 the targets are not scored, and `ChosenTarget` stays what it was.
  return _score = self == 0 ? 0 : self * ScoreTargets() * _weight;
}

float ActionBase::ScoreSelf() {
  const Ref<Component> self = brain;
  float score = 1;
  for (const auto& consideration : _selfConsiderations) {
    score *= ComputeCompensatedScore(consideration->GetScore(self));
    if (score < Math::kEpsilon) return 0;
  }
  return score;
}

float ActionBase::ScoreTargets() {
  std::vector<Ref<Component>>& targets = TargetsScoresList1;
  std::vector<float>& scores = TargetsScoresList2;
  // Goes backwards, because a removal shifts the entries behind it.
  for (size_t index = targets.size(); index-- > 0;) {
    if (!targets[index]) RemoveTargetAt(index);
  }
  // Without candidates, an action that needs none keeps its own score, and one with targeted
  // considerations gets 0.
  if (targets.empty()) return _targetedConsiderations.empty() ? 1 : 0;

  std::ranges::fill(scores, 1);
  for (const auto& consideration : _targetedConsiderations) {
    for (size_t index = 0; index < targets.size(); ++index) {
      if (scores[index] > Math::kEpsilon)
        scores[index] *= ComputeCompensatedScore(consideration->GetScore(targets[index]));
    }
  }

  size_t best = 0;
  float bestScore = -1;
  for (size_t index = 0; index < targets.size(); ++index) {
    const float score = scores[index] + (targets[index] == ChosenTarget ? _momentum : 0);
    // Only a lower score is passed over, so on a tie the later candidate wins.
    if (score < bestScore) continue;
    best = index;
    bestScore = score;
  }
  ChosenTarget = targets[best];
  // The score goes out without the momentum: a former target at 0.5 with 0.25 on top beats one at
  // 0.7, yet 0.5 is returned.
  return scores[best];
}

void ActionBase::AddTarget(Ref<Component> target) {
  TargetsScoresList1.push_back(std::move(target));
  TargetsScoresList2.push_back(1);
}

void ActionBase::RemoveTarget(const Ref<Component>& target) {
  const auto found = std::find(TargetsScoresList1.begin(), TargetsScoresList1.end(), target);
  if (found != TargetsScoresList1.end()) RemoveTargetAt(found - TargetsScoresList1.begin());
}

void ActionBase::RemoveTargetAt(size_t index) {
  TargetsScoresList1.erase(TargetsScoresList1.begin() + index);
  TargetsScoresList2.erase(TargetsScoresList2.begin() + index);
}

void ActionBase::ClearTargets() {
  TargetsScoresList1.clear();
  TargetsScoresList2.clear();
}

void ActionBase::ActionSucceeded() {
  if (brain) brain->ActionSucceeded(this);
}

void ActionBase::ActionFailed() {
  if (brain) brain->ActionFailed(this);
}

CancelToken ActionBase::RentalToken() const { return brain ? brain->RentalToken() : CancelToken::AlreadyCancelled(); }
