#pragma once

#include <set>
#include <vector>

#include "platform/core/ref.h"
#include "platform/physics/layer_mask.h"

class GameActor;

/// One side of a battle: its layers, the teams that it counts as friends and foes, and their actors.
class TeamModel {
 public:
  using Actors = std::vector<Ref<GameActor>>;

  /// A team is its own ally.
  TeamModel(int teamId, int layer);
  /// What an unknown team reads as.
  static const TeamModel& NullModel();

  int TeamId() const { return _teamId; }
  int Layer() const { return _layer; }
  LayerMask AllyLayerMask() const { return _allyLayerMask; }
  LayerMask EnemyLayerMask() const { return _enemyLayerMask; }
  const Actors& Allies() const { return _allies; }
  const Actors& Enemies() const { return _enemies; }

  void AddAllyTeam(const TeamModel& team);
  void AddEnemyTeam(const TeamModel& team);
  void AddLayerAlly(int layer) { _allyLayerMask = AddLayer(_allyLayerMask, layer); }
  void AddLayerEnemy(int layer) { _enemyLayerMask = AddLayer(_enemyLayerMask, layer); }
  /// The layer counts modulo 32.
  static LayerMask AddLayer(LayerMask mask, int layer) { return mask | LayerMask::Of(layer & 31); }

  bool IsAlly(int teamId) const { return _allyLookUp.contains(teamId); }
  bool IsEnemy(int teamId) const { return _enemyLookup.contains(teamId); }
  bool IsNeutral(int teamId) const { return !IsAlly(teamId) && !IsEnemy(teamId); }

  void AddAlly(const Ref<GameActor>& actor) { _allies.push_back(actor); }
  void AddEnemy(const Ref<GameActor>& actor) { _enemies.push_back(actor); }
  void RemoveAlly(const Ref<GameActor>& actor);
  void RemoveEnemy(const Ref<GameActor>& actor);

 private:
  int _teamId;
  int _layer;
  LayerMask _allyLayerMask;
  LayerMask _enemyLayerMask;
  Actors _allies;
  Actors _enemies;
  std::set<int> _enemyLookup;
  std::set<int> _allyLookUp;
};

/// A team and a kind of agent. Two are equal when their teams are.
struct TeamId {
  int teamId = 0;
  int agentType = 0;
  bool operator==(const TeamId& other) const { return teamId == other.teamId; }
};
