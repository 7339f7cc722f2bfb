#pragma once

#include <map>
#include <memory>
#include <vector>

#include "config/core/base_item.h"
#include "config/enums/artifact_type.h"
#include "platform/core/ref.h"

class AgentAttributes;
class ArtifactState;
class IAgentAttributes;
struct ArtifactUnlock;
struct ArtifactUpgrade;
struct UserValueData;

/// Puts the player's artifacts and their sets into the hero's stats, and knows what each costs next.
class GameArtifactHandler : public Object {
 public:
  using Artifacts = std::vector<std::shared_ptr<ArtifactState>>;

  /// Reads the player's artifacts afresh.
  void Init();
  /// Starts to follow unlocks and promotions.
  void InitInject();
  void InitArtifacts(Ref<AgentAttributes> attributes) { agent = std::move(attributes); }
  /// Replaces whatever it put into `agent` before. A set counts at the level of its weakest artifact.
  void InitAttribute();
  /// For an arena opponent, whose sets count at the level of their strongest artifact.
  static void InitAgent(IAgentAttributes& agent, const std::vector<UserValueData>& artifactData);

  /// Whether the set is complete. With `isTracking`, each of its bonuses is reported the first time it is reached.
  bool CheckSynergy(ArtifactType typeAction, int synId, bool forceUpdate, bool isTracking);
  void UnlockHandler(const ArtifactUnlock& message);
  void UpgradeHandler(const ArtifactUpgrade& message);
  void UpdateArtifact(ArtifactType type);

  static ItemPtr GetShardUnlockArtifact(ItemRarity itemRarity, ArtifactType artifactId);
  /// Null above the top level.
  static ItemPtr GetShardUpgradeArtifact(ItemRarity itemRarity, ArtifactType artifactId, int upToPromote);

  static bool CanShowNotiArtifactGacha();
  static bool CanShowNotiArtifactGacha10();
  /// Whether the shards held would unlock or promote anything.
  bool CanShowNotiArtifact() const;

  /// Takes all the shards of that artifact, and gives what the caller should grant for them; null without any.
  static ItemPtr GetDecompositionArtifactReward(const ArtifactState& artifact);
  /// Spare shards are kept.
  void DecompositionArtifact(const ArtifactState&) {}

  /// The record's own list.
  static const Artifacts& artifactRuntimes();

  Ref<AgentAttributes> agent;
  std::map<int, Artifacts> _cacheSynergy;         // the owned artifacts of each set
  std::map<ArtifactType, int> _cacheLastPromote;  // -1 when not owned
  std::map<ArtifactType, std::shared_ptr<ArtifactState>> _artifactCache;
  std::map<ArtifactType, int> _artifactRequireUnlock;  // shards
  std::map<ArtifactType, int> _artifactRequireUpgrade;

 private:
  void NoteNextCost(ArtifactType type, const ArtifactState& artifact);
};
