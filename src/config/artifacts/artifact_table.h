#pragma once

#include <map>
#include <memory>
#include <string>
#include <vector>

#include "config/attributes/attribute_presets.h"
#include "config/core/base_item_config.h"
#include "config/core/table.h"
#include "config/enums/artifact_type.h"
#include "config/equipment/rarity_affix.h"
#include "platform/assets/string_tables.h"

/// The definition of an artifact.
struct ArtifactData {
  ArtifactType Type = ArtifactType::CupidArrow;
  bool IsActive = true;
  ItemRarity Rarity = ItemRarity::Common;
  std::vector<std::shared_ptr<AttributeModifierPreset>> BaseAttributeIds;
  std::vector<RarityAffixPreset> RarityAffixIds;
  LocalizedString title;
  LocalizedString description;
  FIELDS(ArtifactData, Type, IsActive, Rarity, BaseAttributeIds, RarityAffixIds, title, description)
};

/// What an artifact grants at one promote level.
struct ArtifactPromoteConfig {
  int hp = 0;
  int atk = 0;
  int promote = 0;
  int fragmentUnlock = 0;  // the shards that reach this level; at level 0 they unlock the artifact
  FIELDS(ArtifactPromoteConfig, hp, atk, promote, fragmentUnlock)
};

struct ArtifactRarityConfig {
  ItemRarity rarity = ItemRarity::Common;
  std::vector<ArtifactPromoteConfig> configs;  // by promote level
  FIELDS(ArtifactRarityConfig, rarity, configs)
};

/// A set of artifacts.
struct ArtifactSynergyDefinitionConfig {
  int synergyId = 0;
  bool isActive = true;
  std::vector<ArtifactType> artifactType;
  LocalizedString title;
  LocalizedString description;
  ItemRarity rarity = ItemRarity::Common;
  FIELDS(ArtifactSynergyDefinitionConfig, synergyId, isActive, artifactType, title, description, rarity)
};

/// A set's bonus from one promote level on.
struct ArtifactSynergyPromoteBuffConfig {
  std::string GetLocalize() const;

  int promote = 0;
  int atkBuff = 0;  // percent
  int hpBuff = 0;
  int passiveBuff = -1;  // any other value is a passive, which takes the place of the percentages
  LocalizedString localize;
  FIELDS(ArtifactSynergyPromoteBuffConfig, promote, atkBuff, hpBuff, passiveBuff, localize)
};

struct ArtifactSynergyBuffConfig {
  int synergyId = 0;
  std::vector<ArtifactSynergyPromoteBuffConfig> promoteBuffs;  // rising
  FIELDS(ArtifactSynergyBuffConfig, synergyId, promoteBuffs)
};

/// What decomposing an artifact yields.
struct ArtifactDecompositionConfig {
  ItemRarity Rarity = ItemRarity::Common;
  BaseItemConfig Reward;
  FIELDS(ArtifactDecompositionConfig, Rarity, Reward)
};

/// The artifacts, how they grow and the sets that they form.
class ArtifactScriptableObject : public BaseDatabaseScriptableObject {
 public:
  void Init() override;
  const ::ArtifactData* GetArtifact(ArtifactType id) const { return artifactsByType.Find(id); }
  /// Throws for a rarity without artifacts.
  const ::ArtifactData& GetRandomRarity(ItemRarity rarity) const;
  /// Null above the top level. Throws for a rarity without rows.
  const ArtifactPromoteConfig* GetPromoteRarityConfig(ItemRarity rarity, int promote) const;
  const ArtifactDecompositionConfig* GetDecompositionConfig(ItemRarity rarity) const { return yields.Find(rarity); }
  /// The id of the artifact's set, or -1.
  int MapSynergy(ArtifactType type) const;
  const ArtifactSynergyDefinitionConfig* GetSynergyDefinition(int setId) const { return setsById.Find(setId); }
  const ArtifactSynergyBuffConfig* GetSynergyBuff(int setId) const { return buffsBySet.Find(setId); }
  /// The bonuses that the set has reached, the highest first.
  std::vector<const ArtifactSynergyPromoteBuffConfig*> GetAllSynergyBuff(int setId, int promote) const;
  void CheckRules(TableRules& rules) const override;

  std::vector<::ArtifactData> ArtifactData;
  std::vector<ArtifactRarityConfig> ArtifactBaseStat;
  std::vector<ArtifactSynergyDefinitionConfig> ArtifactSynergyDefinitions;
  std::vector<ArtifactSynergyBuffConfig> ArtifactSynergyBuffs;
  std::vector<ArtifactDecompositionConfig> ArtifactDecomposition;
  FIELDS(ArtifactScriptableObject, ArtifactData, ArtifactBaseStat, ArtifactSynergyDefinitions, ArtifactSynergyBuffs,
         ArtifactDecomposition)

 private:
  RowIndex<ArtifactType, ::ArtifactData> artifactsByType{Duplicates::KeepFirst};
  std::map<ItemRarity, std::vector<const ::ArtifactData*>> artifactsByRarity;
  RowIndex<ItemRarity, ArtifactRarityConfig> statsByRarity{Duplicates::KeepFirst};
  RowIndex<int, ArtifactSynergyDefinitionConfig> setsById{Duplicates::KeepFirst};
  RowIndex<int, ArtifactSynergyBuffConfig> buffsBySet{Duplicates::KeepFirst};
  RowIndex<ArtifactType, ArtifactSynergyDefinitionConfig> setsByMember{Duplicates::KeepFirst};
  RowIndex<ItemRarity, ArtifactDecompositionConfig> yields{Duplicates::KeepFirst};
};
