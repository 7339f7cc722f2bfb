#pragma once

#include <map>
#include <memory>
#include <vector>

#include "combat/units/team_model.h"

class ITeamModifier;
class TeamModifier;

/// The modifiers of one team, oldest first.
struct TeamModifierManager {
  int teamId = 0;
  std::vector<std::shared_ptr<ITeamModifier>> modifiers;
};

/// The modifiers of every team, in the order in which the teams were added.
struct TeamModifiersManager {
  void Add(TeamModifierManager team) { teams.push_back(std::move(team)); }
  bool ContainsKey(int teamId) { return Get(teamId) != nullptr; }
  /// Null for an unknown team.
  TeamModifierManager* Get(int teamId);

  std::vector<TeamModifierManager> teams;
};

/// Who is on which side of a battle, and the room's modifiers that each side carries. Hits take no notice of it: they
/// go by the team numbers of the vitals. An unknown team is logged as an error and changes nothing.
class TeamManager {
 public:
  /// The two sides of every battle: `ConfigConstants::TeamPlayer` and `TeamEnemy`.
  static std::shared_ptr<TeamManager> ForBattle();

  /// Throws if there is a team with its id.
  void AddTeam(TeamModel team);
  const TeamModel& GetTeamModel(int teamId) const;

  /// The actor takes on the team's modifiers, and loses them when it is removed.
  void AddActor(int teamId, const Ref<GameActor>& actor);
  void RemoveActor(int teamId, const Ref<GameActor>& actor);

  /// It reaches the team's actors, and those who join later.
  void AddTeamModifiers(std::shared_ptr<ITeamModifier> mod);
  void RemoveTeamModifiers(const std::shared_ptr<TeamModifier>& mod);
  /// Takes every modifier off every actor, as a room starts.
  void ReleaseModifiers();

 private:
  TeamModifierManager* FindOrComplain(int teamId);

  std::map<int, TeamModel> _teams;
  TeamModifiersManager _teamModifiers;
};
