/*
 * Draws the contents of summons and builds random runes. Summons go through the draw service in
 * `RewardServices`, which may be absent: a summon then gives an empty list and the two resets do
 * nothing. Random runes need only the tables, and have the rune cache filled before the rune is
 * picked.
 */
#include "domain/rewards/reward_draws.h"

#include "config/core/config_utils.h"
#include "config/runes/rune_table.h"
#include "config/summons/summon_table.h"
#include "domain/items/rune_state.h"
#include "domain/rewards/reward_services.h"

namespace {

constexpr int kAnyDrop = -1;
constexpr int kShapeOnlyFromRare = 1;  // an index among the rune box's drops

}  // namespace

ItemList Utils::GetRandomGacha(const GachaMenuItemConfig& menu, int season) {
  const Ref<IRewardDraws> draws = Global<RewardServices>().draws;
  if (!draws) {
    Log::Warning("Summon {} gives nothing, because nothing is there to draw it", menu.id);
    return {};
  }
  ItemList items;
  for (const GachaBoxMenuConfig* box : ConfigUtils::GetDatabase<GachaScriptableObject>()->GetBoxMenu(menu.id)) {
    if (!box) continue;
    // The ordinary roll is made even where a scripted item replaces it. A box that yields neither
    // adds nothing.
    const ItemPtr drawn = draws->GetRandomGacha(box->GetRandom(), static_cast<GachaBoxType>(menu.id), season);
    const ItemPtr scripted = draws->GetScenarioItemGacha(box->idBox);
    if (scripted || drawn) items.push_back(scripted ? scripted : drawn);
  }
  return items;
}

std::shared_ptr<RuneState> Utils::GetRandomRune(GachaBoxType rarityMenu) {
  const auto summons = ConfigUtils::GetDatabase<GachaScriptableObject>();
  // The rarity is drawn first, because the roll for the shape depends on it.
  const ItemRarity rarity = summons->GetRandomRarityId(static_cast<int>(rarityMenu), kAnyDrop).itemRarity;
  InitRuneCache();
  const int boxId = static_cast<int>(GachaBoxPoolId::RuneBoxPool);
  const GachaBoxMenuConfig* box = summons->GetGachaBoxMenuConfig(boxId);
  if (!box) detail::ThrowMissingRow(typeid(GachaBoxMenuConfig), std::to_string(boxId));
  const GachaTypeConfig& drop = rarity <= ItemRarity::Uncommon ? box->GetRandom(kShapeOnlyFromRare) : box->GetRandom();

  const auto runes = ConfigUtils::GetDatabase<RunesScriptableObject>();
  auto rune = std::make_shared<RuneState>(runes->GetRandomRune(static_cast<ERune>(drop.reward.id)).RuneId, -1, 1);
  // Kept in both fields, since crediting a rune reads its rarity from `BranchType`.
  rune->rarity = rarity;
  rune->BranchType = static_cast<int>(rarity);
  return rune;
}

void Utils::InitRuneCache() {
  RuneCache& cache = Global<RuneCache>();
  // The square list stands for the whole cache. Should it be empty while the others are not, the
  // reset below keeps their ids from being added twice.
  if (!cache.RuneSquareCache.empty()) return;
  cache = {};
  for (const RuneData& rune : ConfigUtils::GetDatabase<RunesScriptableObject>()->RuneData) {
    if (rune.RuneType == ERune::Hexagon) cache.RuneHexagonCache.push_back(rune.RuneId);
    if (rune.RuneType == ERune::Circle) cache.RuneCircleCache.push_back(rune.RuneId);
    if (rune.RuneType == ERune::Square) cache.RuneSquareCache.push_back(rune.RuneId);
  }
}

void Utils::HandleOnChangeDropOnlyIfYouOwn(EquipmentType type) {
  // The whole set is cleared, whichever type was gained.
  if (const Ref<IRewardDraws> draws = Global<RewardServices>().draws) draws->ClearDrawableEquipment();
}

void Utils::Init() {
  if (const Ref<IRewardDraws> draws = Global<RewardServices>().draws) draws->ClearRateTables();
}
