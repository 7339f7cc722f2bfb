/*
 * Brings map modifiers into a fight and gives their passives to actors. AttachMapModifiers() looks
 * up each id and hands the team manager either plain attribute bonuses or a spawned modifier
 * object. BaseMapMod then keeps one Attachment for each Attach() call, which Dettach() uses to
 * undo the grant even while it is still in progress. The passive finds its own configuration again
 * through the key that Grant() sets.
 */
#include "combat/map_mods/base_map_mod.h"

#include <algorithm>

#include "combat/actors/game_actor.h"
#include "combat/passives/passive_source_handler.h"
#include "combat/units/team_manager.h"
#include "combat/vitals/agent_vitals.h"
#include "config/core/config_utils.h"
#include "foundation/logging/debug.h"
#include "foundation/pools/pool_manager.h"

REGISTER_COMPONENT(BaseMapMod)

namespace {

const BaseMapModConfig* FindMapMod(const std::string& id) {
  return ConfigUtils::GetDatabase<MapModifierScriptableObject>()->GetMapModConfig(id);
}

Task<> AttachMapModifier(std::shared_ptr<TeamManager> teamManager, int teamId, std::string mapModId) {
  const BaseMapModConfig* config = FindMapMod(mapModId);
  // An unknown id is logged and skipped, so the remaining modifiers still come in.
  if (!config) {
    Debug::LogError("Not Found Map Mod ID: " + mapModId);
  } else if (const auto* stat = dynamic_cast<const MapBuffAttributeConfig*>(config)) {
    teamManager->AddTeamModifiers(std::make_shared<TeamModifier>(mapModId, teamId, stat->buffConfig.Parse()));
  } else if (const auto* behaviour = dynamic_cast<const MapBuffModConfig*>(config)) {
    const Ref<SceneObject> object =
        co_await PoolManager::Spawn(config->GetPrefabPath(), {.extraCapacity = 1, .isPersistent = true});
    const Ref<IMapMod> mod = object->GetComponent<IMapMod>();
    // The modifier finishes its own start before the team manager learns of it.
    co_await mod->Initialize();
    teamManager->AddTeamModifiers(std::make_shared<PassiveTeamModifier>(teamId, *behaviour, mod));
  }
}

}  // namespace

struct BaseMapMod::Attachment {
  Ref<GameActor> agent;
  CancelSource wanted;
  Rental object;
  Ref<IPassive> passive;
};

void BaseMapMod::Attach(Ref<GameActor> agent) {
  // Recorded before the grant begins, so that Dettach() can find and cancel one that is still
  // waiting for its object.
  agentAttachs.push_back(std::make_shared<Attachment>(std::move(agent)));
  Grant(agentAttachs.back()).Forget();
}

Task<> BaseMapMod::Grant(std::shared_ptr<Attachment> attachment) {
  const Ref<GameActor> agent = attachment->agent;
  // Copied before the first wait, so that nothing of this modifier is read after it.
  const std::string key = Id;
  // The grant is given up when the actor is detached or when he dies, whichever comes first.
  const CancelToken token = attachment->wanted.Token() | agent->Vitals()->DeadCancellationTokenRef();
  // Persistent, because a room empties the pools just after it has laid its modifiers. `Dettach` gives it back.
  attachment->object = Rental(
      co_await PoolManager::Spawn(_passiveRef, {.parent = agent->MyTransform(), .isPersistent = true, .token = token}));
  attachment->passive = attachment->object->GetComponent<IPassive>();
  // Must be set before the passive is attached, because OnInitialize() looks up its configuration
  // by this key.
  attachment->passive->Key = key;
  co_await agent->HandlerPassive().Attach(attachment->passive);
}

void BaseMapMod::Dettach(Ref<GameActor> agent) {
  const auto found = std::ranges::find(agentAttachs, agent, &Attachment::agent);
  if (found == agentAttachs.end()) return;
  // A copy of the pointer, since erasing the entry would otherwise destroy the attachment that the
  // lines below still use.
  const std::shared_ptr<Attachment> attachment = *found;
  agentAttachs.erase(found);

  attachment->wanted.Cancel();
  // A grant cut short may not have reached the actor's passives, and its pointer may still be
  // null, so only one that is in the list is detached.
  if (agent && std::ranges::count(agent->HandlerPassive().GetPassives<IPassive>(), attachment->passive) > 0) {
    agent->HandlerPassive().Dettach(attachment->passive);
  }
  // The end of its rental also ends the wait of one that is still starting.
  PoolManager::Despawn(attachment->object);
}

void BaseMapMod::Destroy() {
  agentAttachs.clear();
  PoolManager::Despawn(Owner());
}

void BaseMapModBuffPassive::OnInitialize() {
  // Null both for an unknown id and for a modifier that only changes attributes; either one ends
  // in the exception.
  buffConfig = dynamic_cast<const MapBuffModConfig*>(FindMapMod(Key));
  if (!buffConfig) throw std::invalid_argument("No map modifier with a behaviour has the id " + Key);
  BaseGameplayPassive::OnInitialize();
  OnLoadSuccess();
}

Task<> AttachMapModifiers(std::shared_ptr<TeamManager> teamManager, std::vector<TeamBuffConfig> mods) {
  // One at a time, so the modifiers reach the team manager in the order of the list. The list is
  // the task's own copy, which keeps the loop's reference valid across the waits.
  for (const TeamBuffConfig& mod : mods) co_await AttachMapModifier(teamManager, mod.teamId, mod.mod_id);
}
