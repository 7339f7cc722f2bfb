/*
 * Turns owned artifacts and completed sets into stat modifiers, and caches the shard price of each
 * artifact's next step for the notification badges. Init fills the caches from the player's
 * record; the unlock and upgrade handlers then keep them current, expecting the record to have
 * changed before their message arrives. Stats are built apart from that, by InitAttribute for the
 * player and InitAgent for an opponent, through the same two helpers. Both handlers leave the
 * stats alone and only publish messages, so someone has to call InitAttribute for a change to
 * count.
 */
#include "combat/heroes/game_artifact_handler.h"

#include "combat/attributes/agent_attributes.h"
#include "combat/heroes/item_bonuses.h"
#include "config/artifacts/artifact_table.h"
#include "config/core/config_utils.h"
#include "domain/messages/item_messages.h"
#include "domain/player/player_data.h"
#include "domain/records/analytics_record.h"
#include "domain/records/currency_record.h"
#include "domain/records/mastery_record.h"
#include "domain/records/user_models.h"
#include "platform/core/log.h"
#include "services/analytics/analytics_service.h"

namespace {

// The starting point when the player's set tier is folded with min, and so also its upper limit.
constexpr int kHighestTier = 18;
constexpr int kArtifactKeyId = 9;

const ArtifactScriptableObject& Table() { return *ConfigUtils::GetDatabase<ArtifactScriptableObject>(); }
ArtifactUserData& Owned() { return PlayerData::Manager().MasteryRoamingData->Artifact; }

int64_t Held(ItemType type, int id) {
  return PlayerData::Manager().CurrencyRoammingData->GetQuantityCurrency(type, id);
}

const ArtifactSynergyPromoteBuffConfig& BonusAt(int setId, int tier) {
  // Throws when the tier has no bonus row, so call it inside Guarded as both callers do.
  return *Table().GetAllSynergyBuff(setId, tier).at(0);
}

void AttachArtifacts(IAgentAttributes& stats, const GameArtifactHandler::Artifacts& artifacts) {
  for (const std::shared_ptr<ArtifactState>& artifact : artifacts) {
    if (!artifact->Config())
      continue;  // An artifact cannot be taken off, so one of a later version just gives nothing.
    Guarded("adding an artifact's stats", [&] {
      artifact->InitCache();
      // The artifact itself is the source of these modifiers, which lets InitAttribute detach them
      // again.
      for (const auto& preset : artifact->GetAttributeBase()) ItemBonuses::Attach(stats, preset, artifact);
      ItemBonuses::AttachAffixes(stats, *artifact, std::nullopt);
    });
  }
}

/// A complete set's tier is `tier` folded with its artifacts' levels.
void AttachSets(IAgentAttributes& stats, const ArtifactUserData& owned, int tier, int (*fold)(int, int),
                const ModifierSource& source) {
  for (const ArtifactSynergyDefinitionConfig& set : Table().ArtifactSynergyDefinitions) {
    if (!std::ranges::all_of(set.artifactType, [&](ArtifactType type) { return !!owned.GetArtifact(type); })) continue;
    // With artifacts at 3, 5 and 4, the player's fold starts at 18 and takes the minimum, giving
    // 3. An opponent's starts at 0 and takes the maximum, giving 5.
    int reached = tier;
    // No null check is needed here, because the test above has found an artifact for each type of
    // the set.
    for (const ArtifactType type : set.artifactType) reached = fold(reached, owned.GetArtifact(type)->Promote);
    Guarded("adding the bonus of an artifact set", [&] {
      const ArtifactSynergyPromoteBuffConfig& bonus = BonusAt(set.synergyId, reached);
      for (const auto& [stat, percent] :
           {std::pair(AttributeType::HealthMax, bonus.hpBuff), std::pair(AttributeType::Attack, bonus.atkBuff)}) {
        ItemBonuses::Attach(stats, MakeModifier(stat, MathOperation::AddPercent, static_cast<float>(percent), source));
      }
    });
  }
}

}  // namespace

const GameArtifactHandler::Artifacts& GameArtifactHandler::artifactRuntimes() { return Owned().ArtifactItems; }

void GameArtifactHandler::Init() {
  _cacheSynergy.clear();
  _cacheLastPromote.clear();
  _artifactCache.clear();
  _artifactRequireUnlock.clear();
  _artifactRequireUpgrade.clear();

  // Gives even a set without owned artifacts its entry, before the owned ones are sorted in.
  for (const auto& set : Table().ArtifactSynergyDefinitions) _cacheSynergy.try_emplace(set.synergyId);
  for (const auto& artifact : artifactRuntimes()) {
    const int setId = Table().MapSynergy(static_cast<ArtifactType>(artifact->DbKey));
    // -1 means that the artifact belongs to no set.
    if (setId != -1) _cacheSynergy[setId].push_back(artifact);
  }
  for (const ArtifactData& row : Table().ArtifactData) {
    const auto artifact = Owned().GetArtifact(row.Type);
    _cacheLastPromote[row.Type] = artifact ? artifact->Promote : -1;
    Guarded("pricing an artifact", [&] {
      if (artifact) {
        _artifactCache[row.Type] = artifact;
        NoteNextCost(row.Type, *artifact);
      } else if (const auto* first = Table().GetPromoteRarityConfig(row.Rarity, 0)) {
        _artifactRequireUnlock[row.Type] = first->fragmentUnlock;
      }
    });
  }
}

void GameArtifactHandler::NoteNextCost(ArtifactType type, const ArtifactState& artifact) {
  // Erased first, so that an artifact that has reached its top level does not keep its last price.
  // At level 4 the price comes from row 5; without such a row there is no entry, and so no badge.
  _artifactRequireUpgrade.erase(type);
  const auto* next = Table().GetPromoteRarityConfig(artifact.Definition().Rarity, artifact.Promote + 1);
  if (next && !artifact.IsMaxStar()) _artifactRequireUpgrade[type] = next->fragmentUnlock;
}

void GameArtifactHandler::InitInject() {
  Bus::Subscribe<ArtifactUnlock>(this, &GameArtifactHandler::UnlockHandler);
  Bus::Subscribe<ArtifactUpgrade>(this, &GameArtifactHandler::UpgradeHandler);
}

void GameArtifactHandler::InitAttribute() {
  // Set bonuses have this handler as their source, and artifact stats have their artifact. Both
  // must go before anything is attached, or a second call would count them twice. InitArtifacts
  // has to have supplied the agent.
  agent->DetachModifierFromSource(this);
  for (const auto& artifact : artifactRuntimes()) agent->DetachModifierFromSource(artifact);
  AttachArtifacts(*agent, artifactRuntimes());
  AttachSets(*agent, Owned(), kHighestTier, [](int a, int b) { return std::min(a, b); }, this);
}

// Detaches nothing, and gives the set bonuses an empty source, so it needs stats that hold no
// artifacts yet.
void GameArtifactHandler::InitAgent(IAgentAttributes& agent, const std::vector<UserValueData>& artifactData) {
  ArtifactUserData theirs;
  for (const UserValueData& entry : artifactData) {
    Guarded("reading an opponent's artifact",
            [&] { theirs.ArtifactItems.push_back(ArtifactState::CreateItem(entry.idKey, entry.value)); });
  }
  AttachArtifacts(agent, theirs.ArtifactItems);
  // Has to stay ahead of AttachSets, which looks the artifacts up by type.
  theirs.FixData();
  AttachSets(agent, theirs, 0, [](int a, int b) { return std::max(a, b); }, {});
}

bool GameArtifactHandler::CheckSynergy(ArtifactType, int synId, bool forceUpdate, bool isTracking) {
  const ArtifactSynergyDefinitionConfig* set = Table().GetSynergyDefinition(synId);
  // Completeness is judged by count alone, so a set's list must hold no artifact twice. An unknown
  // set returns before the index could add an empty entry for it.
  if (!set || _cacheSynergy[synId].size() != set->artifactType.size()) return false;

  if (isTracking) {
    int tier = std::numeric_limits<int>::max();
    for (const auto& artifact : _cacheSynergy[synId]) tier = std::min(tier, artifact->Promote);
    Guarded("reporting an artifact set", [&] {
      const int promote = BonusAt(synId, tier).promote;
      auto& analytics = PlayerData::Manager().AnalyticsRoamingData;
      // The key uses the bonus row's promote value, not the tier, so tiers that share a row are
      // reported once between them.
      TrackerValue& tracker = analytics->GetTracker(fmt::format("TrackingSetData_{}_{}", synId, promote));
      // Leaves only the lambda; forceUpdate is still honoured below.
      if (tracker.Value != 0) return;
      ZQAnalyticsService::unlock_synergy(synId, promote);
      // Marked after the report has gone out, so a report that throws is tried again next time.
      tracker.Value = 1;
      analytics.Save();
    });
  }
  if (forceUpdate) InitAttribute();
  return true;
}

void GameArtifactHandler::UnlockHandler(const ArtifactUnlock& message) {
  const ArtifactType type = message.type;
  const auto artifact = Owned().GetArtifact(type);
  if (!artifact) return Log::Error("The artifact {} was unlocked, but is not owned", type);
  if (const int setId = Table().MapSynergy(type); setId != -1) {
    // Init may already have listed this artifact. A second entry would upset the count that
    // CheckSynergy compares.
    if (!std::ranges::count(_cacheSynergy[setId], artifact)) _cacheSynergy[setId].push_back(artifact);
    CheckSynergy(type, setId, false, true);
  }
  _cacheLastPromote[type] = 0;
  Bus::Publish(CheckNotiChangePower{});
  Bus::Publish(ArtifactRefresh{type});
  _artifactRequireUnlock.erase(type);
  NoteNextCost(type, *artifact);
  _artifactCache[type] = artifact;
  PlayerData::Manager().MasteryRoamingData.Save();
}

void GameArtifactHandler::UpdateArtifact(ArtifactType type) {
  if (const auto artifact = Owned().GetArtifact(type)) artifact->InitCache(true);
}

void GameArtifactHandler::UpgradeHandler(const ArtifactUpgrade& message) {
  const ArtifactType type = message.type;
  const auto artifact = Owned().GetArtifact(type);
  if (!artifact) return Log::Error("The artifact {} was promoted, but is not owned", type);
  UpdateArtifact(type);
  CheckSynergy(type, Table().MapSynergy(type), false, true);
  // Goes up by one for each message, so a message has to stand for a single promotion to match
  // what Init would store.
  ++_cacheLastPromote[type];
  // Before the badges go by it.
  NoteNextCost(type, *artifact);
  Bus::Publish(CheckNotiChangePower{});
  Bus::Publish(ArtifactRefresh{type});
  PlayerData::Manager().MasteryRoamingData.Save();
}

ItemPtr GameArtifactHandler::GetShardUnlockArtifact(ItemRarity itemRarity, ArtifactType artifactId) {
  return GetShardUpgradeArtifact(itemRarity, artifactId, 0);
}

ItemPtr GameArtifactHandler::GetShardUpgradeArtifact(ItemRarity itemRarity, ArtifactType artifactId, int upToPromote) {
  const ArtifactPromoteConfig* row = Table().GetPromoteRarityConfig(itemRarity, upToPromote);
  return row ? MakeItem(ItemType::ArtifactShard, row->fragmentUnlock, static_cast<int>(artifactId)) : nullptr;
}

bool GameArtifactHandler::CanShowNotiArtifactGacha() { return Held(ItemType::GachaKey, kArtifactKeyId) >= 1; }
bool GameArtifactHandler::CanShowNotiArtifactGacha10() { return Held(ItemType::GachaKey, kArtifactKeyId) >= 10; }

bool GameArtifactHandler::CanShowNotiArtifact() const {
  const auto shards = [](ArtifactType type) { return Held(ItemType::ArtifactShard, static_cast<int>(type)); };
  // Prices come from the cache, but ownership and shards are read from the records each time.
  // Holding exactly the price is enough: 20 shards for a cost of 20 show the badge.
  for (const auto& [type, cost] : _artifactRequireUnlock) {
    if (!Owned().GetArtifact(type) && shards(type) >= cost) return true;
  }
  for (const auto& [type, cost] : _artifactRequireUpgrade) {
    const auto artifact = Owned().GetArtifact(type);
    if ((!artifact || !artifact->IsMaxStar()) && shards(type) >= cost) return true;
  }
  return false;
}

ItemPtr GameArtifactHandler::GetDecompositionArtifactReward(const ArtifactState& artifact) {
  const int64_t shards = Held(ItemType::ArtifactShard, artifact.DbKey);
  const ArtifactDecompositionConfig* yield = Table().GetDecompositionConfig(artifact.Definition().Rarity);
  // Both reasons to give nothing are checked before any shard is taken.
  if (shards < 1 || !yield) return nullptr;
  PlayerData::Manager().CurrencyRoammingData->SetCurrency(ItemType::ArtifactShard, 0, artifact.DbKey);
  // Cloned because the quantity is changed next, and the table's own reward must keep its yield
  // for one shard. With 5 shards and a yield of 10, the clone holds 50.
  const ItemPtr reward = yield->Reward.GetBaseItem()->Clone();
  reward->Quantity *= shards;
  return reward;
}
