/*
 * Builds the friend and foe sets of a team together with the layer masks that go with them, and
 * takes actors off its lists.
 */
#include "combat/units/team_model.h"

#include "foundation/helpers/list_extensions.h"
#include "foundation/layers.h"

TeamModel::TeamModel(int teamId, int layer) : _teamId(teamId), _layer(layer) { AddAllyTeam(*this); }

const TeamModel& TeamModel::NullModel() {
  static const TeamModel model(-1, Layers::Default);
  return model;
}

void TeamModel::AddAllyTeam(const TeamModel& team) {
  // The set decides whether the team is new, so adding one twice leaves both set and mask as they
  // were.
  if (_allyLookUp.insert(team._teamId).second) AddLayerAlly(team._layer);
}

void TeamModel::AddEnemyTeam(const TeamModel& team) {
  if (_enemyLookup.insert(team._teamId).second) AddLayerEnemy(team._layer);
}

void TeamModel::RemoveAlly(const Ref<GameActor>& actor) { ListExtensions::RemoveFirst(_allies, actor); }
void TeamModel::RemoveEnemy(const Ref<GameActor>& actor) { ListExtensions::RemoveFirst(_enemies, actor); }
