#pragma once

#include <string>

#include "combat/attributes/attribute_modifier.h"
#include "config/map_modifiers/map_modifier_table.h"
#include "platform/core/task.h"

class GameActor;
class TeamManager;

/// Something that a room does to every actor of one team.
class ITeamModifier {
 public:
  virtual ~ITeamModifier() = default;

  virtual void Apply(const Ref<IAgent>& actor, TeamManager& teamManager) = 0;
  virtual void Remove(const Ref<IAgent>& actor, TeamManager& teamManager) = 0;
  /// The room is over, and it is on nobody any more.
  virtual void ReleaseModifier() {}

  int TeamId;

 protected:
  explicit ITeamModifier(int teamId) : TeamId(teamId) {}
};

/// A change to one stat, which all actors of the team share.
class AttributeTeamModifier : public ITeamModifier {
 public:
  AttributeTeamModifier(int teamId, ModifierPtr modifier);
  AttributeTeamModifier(int teamId, AttributeType attribute, MathOperation operation, float value);

  AttributeType AttributeName() const { return Modifier->Target(); }
  const ModifierPtr Modifier;
};

/// The stat change of a map modifier.
class TeamModifier : public AttributeTeamModifier {
 public:
  TeamModifier(std::string mapModId, int teamId, ModifierPtr modifier);
  TeamModifier(std::string mapModId, int teamId, AttributeType attribute, MathOperation operation, float value);

  void Apply(const Ref<IAgent>& actor, TeamManager& teamManager) override;
  /// Takes all the team's stat changes off the actor at once.
  void Remove(const Ref<IAgent>& actor, TeamManager& teamManager) override;
  std::string ToString() const;

  const std::string MapModId;
};

/// The campaign's growth of its enemies. It changes base values, which the other modifiers then build on.
class CampaignMapBuffAttribute : public AttributeTeamModifier {
 public:
  using AttributeTeamModifier::AttributeTeamModifier;

  void Apply(const Ref<IAgent>& actor, TeamManager& teamManager) override;
  void Remove(const Ref<IAgent>& actor, TeamManager& teamManager) override;
};

/// A map modifier that works by giving actors a passive.
class IMapMod {
 public:
  virtual ~IMapMod() = default;

  /// Once, before it is attached to anyone.
  virtual Task<> Initialize() { return {}; }
  virtual void OnUpdate() {}

  virtual void Attach(Ref<GameActor> actor) = 0;
  virtual void Dettach(Ref<GameActor> actor) = 0;
  /// Returns its own object to the pool.
  virtual void Destroy() = 0;

  /// Also the key of its passive.
  std::string Id;
};

/// Gives every actor of the team a map modifier's passive.
class PassiveTeamModifier : public ITeamModifier {
 public:
  PassiveTeamModifier(int teamId, const MapBuffModConfig& buffConfig, Ref<IMapMod> passive);

  void Apply(const Ref<IAgent>& actor, TeamManager& teamManager) override;
  void Remove(const Ref<IAgent>& actor, TeamManager& teamManager) override;
  void ReleaseModifier() override;

  const MapBuffModConfig BuffConfig;
  const Ref<IMapMod> Passive;
};
