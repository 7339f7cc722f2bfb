/*
 * Maps an enemy's listed actions by kind and runs them one request at a time through events for
 * begin, complete and cancel. OnStart builds the map, so a request before that finds nothing. The
 * explosion is one such action: it spawns its blast, kills its enemy and returns the body to the
 * pool.
 */
#include "ai/abilities/action_director.h"

#include <limits>

#include "ai/abilities/skill_bases.h"
#include "combat/actors/base_enemy.h"
#include "combat/actors/spine_damage_on_touch.h"
#include "foundation/pools/pool_manager.h"
#include "movement/body/character_actor.h"
#include "platform/core/log.h"

REGISTER_TYPE(ExplodeActionSO)
REGISTER_COMPONENT(ActionDirector)

Task<> ExplodeActionSO::Execute(Ref<CharacterActor> actor, CancelToken token) {
  const auto blast = co_await PoolManager::CreateSpawnRequest(explodeParams.ExplodeFx)
                         .SetPosition(actor->GetCharacterBody().GetMidPosition())
                         .SetCancellationToken(token)
                         .CallRequest();
  // The actor may have gone while the blast was being spawned, so it is checked before its
  // components are read.
  if (!blast.IsSuccess() || !actor) co_return;

  const Ref<SpineDamageOnTouch> touch = blast.Result->GetComponent<SpineDamageOnTouch>();
  const Ref<Character> character = actor->GetComponent<Character>();
  if (touch && character) touch->SetAgent(character).SetDamage(character->attributes->GetAttack());
  if (const Ref<BaseEnemy> enemy = character.As<BaseEnemy>()) {
    if (!touch) Log::Error("The explosion {} has no SpineDamageOnTouch", explodeParams.ExplodeFx.key);
    // Goes straight to OnKilled with the largest float as damage. If the blast has no touch
    // component, the hit names no agent.
    enemy->vitals->OnKilled(EnemyHit(std::numeric_limits<float>::max(), touch ? touch->TargetAgent : nullptr, enemy));
  }
  // Checked again, since what reacts to the kill may already have removed the actor.
  if (actor) PoolManager::Despawn(Ref(&actor->Owner()));
}

void ActionDirector::RefeshMap() {
  ResetMap();
  MappingAction(_availableActions);
}

void ActionDirector::ResetMap() {
  _actionMap.clear();
  _currentAction.reset();
}

void ActionDirector::MappingAction(const std::vector<std::shared_ptr<BaseActionSO>>& actions) {
  if (actions.empty()) Log::Warning("No actions are available");
  for (const std::shared_ptr<BaseActionSO>& listed : actions) {
    if (!listed) continue;
    // A stateless action is shared with the other enemies that list it. The clone is made before
    // Initialized, so what that sets up belongs to this enemy alone.
    const std::shared_ptr<BaseActionSO> action = listed->KeepsState() ? ShallowClone(*listed) : listed;
    action->Initialized();
    if (!_actionMap.emplace(action->Type, action).second) {
      throw std::invalid_argument(fmt::format("{} has two actions of type {}", Owner().name, action->Type));
    }
  }
}

bool ActionDirector::TryGetAction(EActionType type, std::shared_ptr<BaseActionSO>& action) const {
  const auto found = _actionMap.find(type);
  // A miss also overwrites the caller's pointer with null, so after a request for a kind that is
  // lacking there is no current action.
  action = found == _actionMap.end() ? nullptr : found->second;
  if (_actionMap.empty()) {
    Log::Warning("## No action found in map");
  } else if (!action) {
    Log::Warning("## No action found for type {0} in map", type);
  }
  return action != nullptr;
}

Task<> ActionDirector::ExecuteAction(Ref<CharacterActor> actor, EActionType actionType, CancelToken token) {
  if (!TryGetAction(actionType, _currentAction)) co_return;
  try {
    // Holds the action through the wait, as ResetMap or another request may replace _currentAction
    // before it ends.
    const std::shared_ptr<BaseActionSO> action = _currentAction;
    OnBeginAction(action->Type);
    co_await action->Execute(actor, token);
    OnCompleteAction();
  } catch (const Cancelled&) {
    CancelAction();
  }
}

void ActionDirector::CancelAction() {
  if (_currentAction) _currentAction->Cancel();
  OnCancelAction();
}
