#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <vector>

#include "config/enums/artifact_type.h"
#include "config/mastery/mastery_table.h"
#include "domain/items/artifact_state.h"
#include "domain/records/entry_list.h"

struct MasteryChanged;

/// The level of one mastery.
struct MasteryItemUserData {
  MasteryType masteryType = MasteryType::StartingExp;
  int Level = 0;
  FIELDS(MasteryItemUserData, masteryType, Named("level", Level))
};

/// The player's artifacts. Look-ups that find none give null.
struct ArtifactUserData {
  using Ptr = std::shared_ptr<ArtifactState>;

  /// Indexes the loaded artifacts.
  void FixData();
  /// Gives the artifact its unique key.
  void AddArtifactItem(Ptr artifact);
  Ptr AddItem(int dbKey);
  void RemoveArtifactItem(Ptr artifact);
  Ptr GetArtifact(ArtifactType type) const { return _cached.contains(type) ? _cached.at(type) : nullptr; }
  Ptr GetArtifact(int uniqueKey) const;
  void UpstarArtifact(ArtifactType type);
  std::vector<Ptr>& GetActives() { return ArtifactItems; }

  int CurrentUniqueKey = 0;  // the last key given out
  std::vector<Ptr> ArtifactItems;

 private:
  void AfterLoad() { DropMissingItems(ArtifactItems); }

  std::map<ArtifactType, Ptr> _cached;
  FIELDS(ArtifactUserData, CurrentUniqueKey, ArtifactItems)
};

/// The player's masteries and artifacts.
struct MasteryRoamingData {
  MasteryItemUserData& GetMasteryItemUserData(MasteryType type) {
    return Items.FindOrAdd(&MasteryItemUserData::masteryType, type);
  }
  int GetTotalPoint() const;
  bool IsFirstUpgrade() const;
  MasteryChanged GetMasteryChanged() const;

  void FixData() { Artifact.FixData(); }
  ArtifactUserData::Ptr GetArtifact(ArtifactType type) const { return Artifact.GetArtifact(type); }
  ArtifactUserData::Ptr GetArtifact(int uniqueKey) const { return Artifact.GetArtifact(uniqueKey); }
  void UpstarArtifact(ArtifactType type) { Artifact.UpstarArtifact(type); }
  void AddArtifactItem(ArtifactUserData::Ptr artifact) { Artifact.AddArtifactItem(std::move(artifact)); }

  EntryList<MasteryItemUserData> Items;
  ArtifactUserData Artifact;
  int64_t timeBoots = 0;         // the server second until which masteries are boosted
  int64_t boostSeconds = 21600;  // that its ads have brought in all; in older saves, at most
  FIELDS(MasteryRoamingData, Items, Artifact, timeBoots, boostSeconds)
};
