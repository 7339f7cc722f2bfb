/*
 * Keeps a battle's teams as two collections filled together by `AddTeam`: the models, which say
 * who sides with whom, and the modifiers that each team carries. An actor that joins takes on its
 * team's modifiers and is then filed in each model that counts its team as friend or foe. A
 * modifier that arrives later is applied to the actors already in the team's ally list, so both
 * orders of arrival give the same set. Models must be in place before actors join, since actors
 * are not filed again afterwards.
 */
#include "combat/units/team_manager.h"

#include <algorithm>
#include <stdexcept>

#include "combat/actors/game_actor.h"
#include "combat/attributes/agent_attributes.h"
#include "combat/units/team_modifiers.h"
#include "config/core/config_constants.h"
#include "foundation/helpers/list_extensions.h"
#include "foundation/layers.h"
#include "platform/core/log.h"

TeamModifierManager* TeamModifiersManager::Get(int teamId) {
  const auto found = std::ranges::find(teams, teamId, &TeamModifierManager::teamId);
  return found == teams.end() ? nullptr : &*found;
}

std::shared_ptr<TeamManager> TeamManager::ForBattle() {
  TeamModel players(ConfigConstants::TeamPlayer, Layers::Player);
  TeamModel enemies(ConfigConstants::TeamEnemy, Layers::AirEnemy);
  // Both masks are built from the same three layers. The constructor has already given the enemies
  // AirEnemy, and setting a bit twice changes nothing.
  for (const int layer : {Layers::AirEnemy, Layers::GroundEnemy, Layers::ObstacelEnemy}) {
    enemies.AddLayerAlly(layer);
    players.AddLayerEnemy(layer);
  }
  players.AddEnemyTeam(enemies);
  enemies.AddEnemyTeam(players);

  auto teams = std::make_shared<TeamManager>();
  teams->AddTeam(std::move(players));
  teams->AddTeam(std::move(enemies));
  return teams;
}

void TeamManager::AddTeam(TeamModel team) {
  // Read before the move, since the model must not be asked for its id once it has been handed to
  // `emplace`.
  const int id = team.TeamId();
  if (!_teams.emplace(id, std::move(team)).second) throw std::invalid_argument(fmt::format("There is a team {}", id));
  _teamModifiers.Add({id});
}

const TeamModel& TeamManager::GetTeamModel(int teamId) const {
  const auto found = _teams.find(teamId);
  return found == _teams.end() ? TeamModel::NullModel() : found->second;
}

TeamModifierManager* TeamManager::FindOrComplain(int teamId) {
  TeamModifierManager* team = _teamModifiers.Get(teamId);
  if (!team) Log::Error("Team does not exist {}", teamId);
  return team;
}

void TeamManager::AddActor(int teamId, const Ref<GameActor>& actor) {
  const TeamModifierManager* team = FindOrComplain(teamId);
  if (!team) return;
  for (const auto& modifier : team->modifiers) modifier->Apply(actor, *this);
  // Each model files the actor from its own side. In `ForBattle`'s setup an actor of TeamEnemy
  // lands in the enemies' allies and in the players' enemies. A model that is neutral towards the
  // team skips it.
  for (auto& [id, model] : _teams) {
    if (model.IsEnemy(teamId)) {
      model.AddEnemy(actor);
    } else if (model.IsAlly(teamId)) {
      model.AddAlly(actor);
    }
  }
}

void TeamManager::RemoveActor(int teamId, const Ref<GameActor>& actor) {
  const TeamModifierManager* team = FindOrComplain(teamId);
  if (!team) return;
  for (const auto& modifier : team->modifiers) modifier->Remove(actor, *this);
  for (auto& [id, model] : _teams) {
    if (model.IsEnemy(teamId)) {
      model.RemoveEnemy(actor);
    } else if (model.IsAlly(teamId)) {
      model.RemoveAlly(actor);
    }
  }
}

void TeamManager::AddTeamModifiers(std::shared_ptr<ITeamModifier> mod) {
  TeamModifierManager* team = FindOrComplain(mod->TeamId);
  if (!team) return;
  team->modifiers.push_back(mod);
  for (const Ref<GameActor>& actor : TeamModel::Actors(GetTeamModel(mod->TeamId).Allies())) {
    if (actor) mod->Apply(actor, *this);
  }
}

void TeamManager::RemoveTeamModifiers(const std::shared_ptr<TeamModifier>& mod) {
  TeamModifierManager* team = FindOrComplain(mod->TeamId);
  if (!team) return;
  ListExtensions::RemoveFirst(team->modifiers, std::shared_ptr<ITeamModifier>(mod));
  // Detaches this one modifier from each ally. `TeamModifier::Remove` would not do here, as it
  // goes by source and would take the team's other stat changes too.
  for (const Ref<GameActor>& actor : GetTeamModel(mod->TeamId).Allies()) {
    if (actor) actor->Attributes()->DetachModifier(mod->Modifier);
  }
}

void TeamManager::ReleaseModifiers() {
  for (TeamModifierManager& team : _teamModifiers.teams) {
    for (const auto& modifier : team.modifiers) {
      // Every actor must lose the modifier before `ReleaseModifier`, because a passive destroys
      // its object there and could not be detached afterwards.
      for (const Ref<GameActor>& actor : TeamModel::Actors(GetTeamModel(team.teamId).Allies())) {
        if (actor) modifier->Remove(actor, *this);
      }
      modifier->ReleaseModifier();
    }
    team.modifiers.clear();
  }
}
