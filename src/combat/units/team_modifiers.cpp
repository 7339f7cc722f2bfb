/*
 * Implements what a team's modifiers do to an actor, either by attaching one shared stat modifier
 * or by handing over a passive. `TeamManager` calls `Apply` and `Remove` for each actor, and
 * `ReleaseModifier` once at the end. Stat changes are marked with the manager as their source when
 * applied, and `TeamModifier` relies on that mark to find them again.
 */
#include "combat/units/team_modifiers.h"

#include "combat/actors/game_actor.h"
#include "combat/attributes/agent_attributes.h"
#include "combat/units/team_manager.h"

namespace {

constexpr bool kIsUI = false;
constexpr bool kSilent = true;

}  // namespace

AttributeTeamModifier::AttributeTeamModifier(int teamId, ModifierPtr modifier)
    : ITeamModifier(teamId), Modifier(std::move(modifier)) {}

AttributeTeamModifier::AttributeTeamModifier(int teamId, AttributeType attribute, MathOperation operation, float value)
    : AttributeTeamModifier(teamId, MakeModifier(attribute, operation, value)) {
  // Stands only until `Apply` of either subclass here puts the team manager in its place.
  Modifier->source = this;
}

TeamModifier::TeamModifier(std::string mapModId, int teamId, ModifierPtr modifier)
    : AttributeTeamModifier(teamId, std::move(modifier)), MapModId(std::move(mapModId)) {}

TeamModifier::TeamModifier(std::string mapModId, int teamId, AttributeType attribute, MathOperation operation,
                           float value)
    : AttributeTeamModifier(teamId, attribute, operation, value), MapModId(std::move(mapModId)) {}

void TeamModifier::Apply(const Ref<IAgent>& actor, TeamManager& teamManager) {
  Modifier->source = &teamManager;
  actor->Attributes()->AttachModifier(Modifier, kIsUI, kSilent);
}

void TeamModifier::Remove(const Ref<IAgent>& actor, TeamManager& teamManager) {
  // Works because `Apply` stamped the same manager on each change. With three such modifiers on a
  // team, the first call clears all three from the actor and the other two find nothing left from
  // that source.
  actor->Attributes()->DetachModifierFromSource(&teamManager);
}

std::string TeamModifier::ToString() const {
  return fmt::format("{0}: {1}, {2}: {3}, {4}: {5}, {6}: {7}", "_mapModId", MapModId, "_attributeName", AttributeName(),
                     "_teamId", TeamId, "_modifier", Modifier->Value());
}

void CampaignMapBuffAttribute::Apply(const Ref<IAgent>& actor, TeamManager& teamManager) {
  Modifier->source = &teamManager;
  actor->Attributes()->AttachBaseModifier(Modifier, kIsUI, kSilent);
}

void CampaignMapBuffAttribute::Remove(const Ref<IAgent>& actor, TeamManager&) {
  // Goes by the modifier itself and not by its source, so the actor's other base changes stay.
  actor->Attributes()->DetachBaseModifier(Modifier);
}

PassiveTeamModifier::PassiveTeamModifier(int teamId, const MapBuffModConfig& buffConfig, Ref<IMapMod> passive)
    : ITeamModifier(teamId), BuffConfig(buffConfig), Passive(std::move(passive)) {
  // The passive must exist here, and gets its id before `Apply` can attach it to anyone.
  Passive->Id = buffConfig.id;
}

void PassiveTeamModifier::Apply(const Ref<IAgent>& actor, TeamManager&) { Passive->Attach(actor.As<GameActor>()); }

void PassiveTeamModifier::Remove(const Ref<IAgent>& actor, TeamManager&) {
  if (Passive) Passive->Dettach(actor.As<GameActor>());
}

void PassiveTeamModifier::ReleaseModifier() {
  if (Passive) Passive->Destroy();
}
