/*
 * Builds lookups over the artifact tables, answers queries from them and checks that the tables
 * agree. `Init` has to run once the rows are loaded and before the queries. The lists by rarity
 * point into `ArtifactData`, so a change to that vector calls for another `Init`. For set bonuses,
 * `MapSynergy` leads from an artifact to its set's id, and `GetAllSynergyBuff` from that id to the
 * bonuses.
 */
#include "config/artifacts/artifact_table.h"

#include <algorithm>

#include "config/core/config_constants.h"
#include "config/core/row_queries.h"
#include "config/core/table_rules.h"
#include "platform/text/format.h"

REGISTER_TYPE(ArtifactScriptableObject)

namespace {

// Level 0 has a row as well: a maximum of 5 would need 6 rows.
constexpr size_t kPromoteLevelCount = ConfigConstants::MaxStarArtifact + 1;

}  // namespace

std::string ArtifactSynergyPromoteBuffConfig::GetLocalize() const {
  // The text gets the two percentages only when no passive replaces them.
  return passiveBuff == -1 ? Format(localize.Text(), promote, atkBuff, hpBuff) : Format(localize.Text(), promote);
}

void ArtifactScriptableObject::Init() {
  // Inside the class, `ArtifactData` is the vector of rows, so the row type needs the leading
  // `::`.
  artifactsByType.Build(ArtifactData, &::ArtifactData::Type);
  // The loop below appends, so a second `Init` would otherwise list each artifact twice and keep
  // old pointers.
  artifactsByRarity.clear();
  for (const ::ArtifactData& artifact : ArtifactData) artifactsByRarity[artifact.Rarity].push_back(&artifact);
  statsByRarity.Build(ArtifactBaseStat, &ArtifactRarityConfig::rarity);
  setsById.Build(ArtifactSynergyDefinitions, &ArtifactSynergyDefinitionConfig::synergyId);
  buffsBySet.Build(ArtifactSynergyBuffs, &ArtifactSynergyBuffConfig::synergyId);
  setsByMember.Clear();
  for (const ArtifactSynergyDefinitionConfig& set : ArtifactSynergyDefinitions) {
    // One set is filed under each of its members. For an artifact in two sets, the first set
    // stays.
    for (const ArtifactType member : set.artifactType) setsByMember.Add(member, set);
  }
  yields.Build(ArtifactDecomposition, &ArtifactDecompositionConfig::Rarity);
}

const ArtifactData& ArtifactScriptableObject::GetRandomRarity(ItemRarity rarity) const {
  return **MathUtils::Random(artifactsByRarity.at(rarity));
}

const ArtifactPromoteConfig* ArtifactScriptableObject::GetPromoteRarityConfig(ItemRarity rarity, int promote) const {
  const std::vector<ArtifactPromoteConfig>& levels = statsByRarity.At(rarity).configs;
  // The level is used as a position. With 6 rows, 5 gives the last one and 6 gives null, while a
  // negative level makes `at` throw.
  return promote < std::ssize(levels) ? &levels.at(promote) : nullptr;
}

int ArtifactScriptableObject::MapSynergy(ArtifactType type) const {
  const ArtifactSynergyDefinitionConfig* set = setsByMember.Find(type);
  return set ? set->synergyId : -1;
}

std::vector<const ArtifactSynergyPromoteBuffConfig*> ArtifactScriptableObject::GetAllSynergyBuff(int setId,
                                                                                                 int promote) const {
  auto reached = SelectRows(buffsBySet.At(setId).promoteBuffs,
                            [&](const ArtifactSynergyPromoteBuffConfig& buff) { return buff.promote <= promote; });
  // The rows are stored in rising order. With bonuses at 1, 3 and 5, level 4 selects 1 and 3, and
  // returns 3 before 1.
  std::ranges::reverse(reached);
  return reached;
}

void ArtifactScriptableObject::CheckRules(TableRules& rules) const {
  for (const ArtifactType type : EnumValues<ArtifactType>()) {
    rules.Require(GetArtifact(type), "{} has no definition", type);
    for (const char* suffix : {"_title", "_desc", "_shard_title", "_shard_desc"}) {
      rules.Text("item", EnumLowerName(type) + suffix);
    }
  }
  for (const ::ArtifactData& artifact : ArtifactData) {
    CheckAffixes(EnumName(artifact.Type), artifact.RarityAffixIds, rules);
    rules.Require(statsByRarity.Contains(artifact.Rarity) && yields.Contains(artifact.Rarity),
                  "{} has no stats or no decomposition for its rarity", artifact.Type);
  }
  for (const ArtifactRarityConfig& stats : ArtifactBaseStat) {
    const std::string name = fmt::format("the {} stats", stats.rarity);
    rules.Covers(name, stats.configs, kPromoteLevelCount);
    // `GetPromoteRarityConfig` finds a level by its position, so each row's number must match its
    // place.
    rules.Numbered(name, stats.configs, &ArtifactPromoteConfig::promote);
  }
  for (const ArtifactSynergyDefinitionConfig& set : ArtifactSynergyDefinitions) {
    const ArtifactSynergyBuffConfig* buffs = GetSynergyBuff(set.synergyId);
    // Tests for null before it reads the bonuses. `GetAllSynergyBuff` relies on this order when it
    // reverses them.
    rules.Require(buffs && std::ranges::is_sorted(buffs->promoteBuffs, {}, &ArtifactSynergyPromoteBuffConfig::promote),
                  "set {} needs bonuses in rising order", set.synergyId);
    for (const ArtifactType member : set.artifactType) {
      // `MapSynergy` knows only the first set of a member, so an artifact in sets 1 and 2 fails
      // here when set 2 is checked.
      rules.Require(MapSynergy(member) == set.synergyId, "{} is in two sets", member);
    }
  }
}
