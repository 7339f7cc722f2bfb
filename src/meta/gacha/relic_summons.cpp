/*
 * Draws the rewards of the rune box and the artifact box. A rune opening rolls for one or two
 * runes and keeps no count. An artifact opening picks a pool by weight, lets a pity count that is
 * due replace it, then draws one entry from the final pool and restarts the counts that its rarity
 * satisfies.
 */
#include "meta/gacha/relic_summons.h"

#include "config/artifacts/artifact_table.h"
#include "config/core/config_constants.h"
#include "config/core/config_utils.h"
#include "config/summons/summon_table.h"
#include "domain/items/rune_state.h"
#include "domain/rewards/reward_draws.h"
#include "meta/gacha/pity.h"

namespace {

constexpr int kLegendaryInterval = 50;

constexpr int IdOf(GachaBoxPoolId pool) { return static_cast<int>(pool); }

// Also runs when luck rather than pity gave the rarity: an Epic restarts the short count and
// leaves the long one running.
void RestartFor(const BaseItem& item, Pity& pity) {
  if (item.ItemType != ItemType::Artifact) return;
  const ArtifactData* artifact =
      ConfigUtils::GetDatabase<ArtifactScriptableObject>()->GetArtifact(static_cast<ArtifactType>(item.DbKey));
  if (!artifact) return;
  if (artifact->Rarity == ItemRarity::Epic) pity.RestartShort();
  if (artifact->Rarity == ItemRarity::Legendary || artifact->Rarity == ItemRarity::Mythic) pity.RestartBoth();
}

}  // namespace

ItemList RuneBoxGacha::Draw(const GachaContext&) {
  ItemList runes(Random::Value() <= ConfigConstants::RateToGet2RuneSummon ? 2 : 1);
  for (ItemPtr& rune : runes) rune = Utils::GetRandomRune(GachaBoxType());
  return runes;
}

ItemList ArtifactBoxGacha::Draw(const GachaContext& gachaContext) {
  using enum GachaBoxPoolId;
  const bool usePity = gachaContext.Get<bool>(GachaContextKey::UsePity);
  Pity pity = Pity::Of(GachaBoxType(), kLegendaryInterval);
  if (usePity) pity.CountOpening();

  const PoolRateGachaType* drawn = Table().GetRandomArtifactPoolRateGacha();
  if (!drawn) throw std::out_of_range("No artifact pool has any weight");
  randomPoolId = drawn->pool;
  // The long count is tested first because both can be due together, as on opening 50, where the
  // Epic branch would otherwise win.
  if (usePity && pity.IsLongDue()) {
    pity.RestartBoth();
    randomPoolId = Table().GetRandomArtifactGachaTypeInclude({IdOf(ArtifactMythic), IdOf(ArtifactLegendary)}).pool;
  } else if (usePity && pity.IsShortDue()) {
    pity.RestartShort();
    randomPoolId = IdOf(ArtifactEpic);
  }

  const GachaTypeConfig& drop = Table().GetRandomArtifactGacha(randomPoolId);
  // Cloned because the quantity is written to it below, which must not reach the table's own
  // reward.
  const ItemPtr item = drop.reward.GetBaseItem()->Clone();
  RestartFor(*item, pity);
  item->Quantity = drop.RandomQuantity();
  return {item};
}
