/*
 * Works out an artifact's health and attack from its promotion row, its affixes and the active set
 * buffs. `InitCache` copies the affixes and then stores two modifiers, whose amounts come from
 * `GetBaseStatLevel`. Those amounts are a snapshot: after `Promote` or the set buffs change, it
 * takes a forced `InitCache` to bring them up to date.
 */
#include "domain/items/artifact_state.h"

#include "config/artifacts/artifact_table.h"
#include "config/core/config_utils.h"
#include "platform/text/format.h"

REGISTER_TYPE(ArtifactState)

namespace {

AttributeType AttributeAt(int index) { return index == 0 ? AttributeType::HealthMax : AttributeType::Attack; }

}  // namespace

ArtifactState::ArtifactState(int key, int64_t quantity, int uniqueKey)
    : AffixedItem(key, quantity, ItemType::Artifact) {
  this->uniqueKey = uniqueKey;
}

std::shared_ptr<ArtifactState> ArtifactState::CreateItem(int key, int promote) {
  auto artifact = std::make_shared<ArtifactState>(key, 1, -1);
  // Set before `InitCache`, which finds the stat row by it.
  artifact->Promote = promote;
  artifact->InitCache();
  return artifact;
}

const ArtifactData* ArtifactState::Config() const {
  // A null result is not remembered, so a key without a definition is looked up again on each
  // call.
  if (!_config) {
    _config = ConfigUtils::GetDatabase<ArtifactScriptableObject>()->GetArtifact(static_cast<ArtifactType>(DbKey));
  }
  return _config;
}

const ArtifactData& ArtifactState::Definition() const {
  if (!Config()) detail::ThrowMissingRow(typeid(ArtifactData), ToText(DbKey));
  return *_config;
}

std::string ArtifactState::GetRarityAnalytics() const {
  return Format("{0}{1}", static_cast<int>(Definition().Rarity), Promote);
}

void ArtifactState::InitCache(bool force) {
  if (HasCache() && !force) return;
  // Drops a definition found for an earlier key or given through `SetConfig`; the next lookup goes
  // by `DbKey`.
  if (force) _config = nullptr;
  // Has to come before the stats below, which sum these copies.
  CopyAffixesIfMissing(Definition().RarityAffixIds);
  _mainAttribute.clear();
  for (const int index : {0, 1}) {
    const auto attribute = AttributeModifierPreset::New();
    attribute->target = AttributeAt(index);
    attribute->operation = MathOperation::Add;
    attribute->permanence = TimeOperation::SemiPermanent;
    attribute->maxStacks = -1;
    attribute->amount = GetBaseStatLevel(index, false);
    _mainAttribute.push_back(attribute);
  }
}

float ArtifactState::GetBaseStatLevel(int index, bool isInit) {
  if (isInit) InitCache();
  const ItemRarity rarity = Definition().Rarity;
  const ArtifactPromoteConfig* row =
      ConfigUtils::GetDatabase<ArtifactScriptableObject>()->GetPromoteRarityConfig(rarity, Promote);
  if (!row) detail::ThrowMissingRow(typeid(ArtifactPromoteConfig), ToText(Promote));

  // Set buffs join the affix percentages in one sum before the base is multiplied: 200 health with
  // +10, a 20 % affix and a 10 % buff gives 10 + 200 * 1.3 = 270.
  StatBonus bonus = SumAffixes(rarity, AttributeAt(index));
  for (const ArtifactSynergyBuffRuntime& buff : MainBuffAttribute.Runtime) {
    if (buff.active) bonus.percent += static_cast<float>(index == 0 ? buff.hpBuff : buff.atkBuff) / 100;
  }
  return bonus.Over(static_cast<float>(index == 0 ? row->hp : row->atk));
}
