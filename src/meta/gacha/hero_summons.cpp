/*
 * Draws the two hero summons and moves their guarantees. The normal one counts small packs in a
 * row: the count first raises the odds of big packs and at last replaces a small pack with a big
 * one. The banner keeps two counts, one towards a big pack and one towards a rare hero, and picks
 * the hero again after the pack is drawn. Both change the counts in the player's record, and
 * saving is left to the caller.
 */
#include "meta/gacha/hero_summons.h"

#include "config/core/config_constants.h"
#include "config/core/config_utils.h"
#include "config/core/row_queries.h"
#include "config/setup/game_setup.h"
#include "config/summons/summon_table.h"
#include "domain/player/player_data.h"
#include "domain/records/gacha_record.h"
#include "domain/rewards/reward_draws.h"
#include "meta/gacha/gacha_draws.h"
#include "meta/gacha/pity.h"
#include "server/title/server_manager.h"

namespace {

constexpr int kBigPack = 5;
constexpr int kBiggestPack = 10;
constexpr int kRareHeroInterval = 30;
// Matches no summon. As it is not HeroBanner either, the shared draw leaves out heroes of tier S
// and above.
constexpr auto kNoSummon = static_cast<GachaBoxType>(-1);

/// A hero's `isBanner`.
enum HeroPool { kCommonHeroes, kRareHeroes, kFeaturedHeroes };

/// What is added to the weights of the packs of 5 and of 10.
struct SoftPity {
  // Nothing is added up to softPity5, which is 3. After 5 small packs, beyond is 2 and each bonus
  // is twice its constant.
  explicit SoftPity(int smallPacks) {
    const auto beyond = static_cast<float>(std::max(0, smallPacks - HeroNormalBoxGacha::softPity5));
    bonus5 = beyond * ConfigConstants::GachaHeroNormalSoftPity5;
    bonus10 = beyond * ConfigConstants::GachaHeroNormalSoftPity10;
  }

  float bonus5;
  float bonus10;
};

PityGachaUserData& SmallPacksInARow() {
  return PlayerData::Manager().GachaRoammingData->GetPityGacha(GachaBoxType::HeroNormal, 0);
}

/// A pool that is named twice weighs double.
const HeroSummonBanner& DrawHero(std::initializer_list<HeroPool> pools) {
  std::vector<const HeroSummonBanner*> heroes;
  for (const HeroPool pool : pools) {
    std::ranges::copy(ConfigUtils::GetDatabase<GachaScriptableObject>()->GetHeroesSummonData(pool),
                      std::back_inserter(heroes));
  }
  return *DrawRow(heroes, &HeroSummonBanner::rate);
}

}  // namespace

// Reads the count without moving it, so the odds of an opening rest on the small packs before it.
// Without usePity the count is taken as 0 and both bonuses vanish.
ItemList HeroNormalBoxGacha::GetRandomGacha(const GachaMenuItemConfig& gachaMenu, bool isShowLog, bool usePity) const {
  const SoftPity odds(usePity ? SmallPacksInARow().QuantityPity : 0);
  ItemList items;
  for (const GachaBoxMenuConfig* box : Table().GetBoxMenu(gachaMenu.id)) {
    if (!box) continue;
    // The first drop speaks for the whole box, so shards should not be mixed with other rewards in
    // one box.
    const bool holdsShards = box->gachaTypes.at(0).reward.itemType == ItemType::HeroShard;
    const GachaTypeConfig& drop =
        holdsShards ? box->GetRandomHeroNormal(odds.bonus5, odds.bonus10, isShowLog) : box->GetRandom();
    if (ItemPtr item = Utils::GetRandomGacha(drop, kNoSummon)) items.push_back(std::move(item));
  }
  return items;
}

// The first box of shards ends the search, even if it has no pack whose minAmount is the amount
// asked for.
float HeroNormalBoxGacha::GetRateHeroShard(int gachaId, int amount) {
  for (const GachaBoxMenuConfig* box : Table().GetBoxMenu(gachaId)) {
    if (!box || box->gachaTypes.at(0).gachaType != GachaType::HeroShard) continue;
    const GachaTypeConfig* pack = FindRow(box->gachaTypes, &GachaTypeConfig::minAmount, amount);
    return pack ? pack->rate : 0;
  }
  return 0;
}

ItemList HeroNormalBoxGacha::Draw(const GachaContext&) {
  const ItemList items = GetRandomGacha(Menu(), GameSetup::Instance()->IsTest, true);
  PityGachaUserData& smallPacks = SmallPacksInARow();
  for (const ItemPtr& item : items) {
    if (item->ItemType != ItemType::HeroShard) continue;
    // The guarantee changes the size of the pack and keeps the hero. Sizes 5 and 10 are weighed as
    // in a normal draw, soft pity included.
    if (item->Quantity < kBigPack && smallPacks.IsPity(Pity::kShortInterval)) {
      const SoftPity odds(smallPacks.QuantityPity);
      const float weights[] = {GetRateHeroShard(Menu().id, kBigPack) + odds.bonus5,
                               GetRateHeroShard(Menu().id, kBiggestPack) + odds.bonus10};
      item->Quantity = MathUtils::RandomRate(weights) == 0 ? kBigPack : kBiggestPack;
    }
    // Runs after the guarantee, so a pack that was just enlarged restarts the count as well.
    smallPacks.QuantityPity = item->Quantity >= kBigPack ? 0 : smallPacks.QuantityPity + 1;
  }
  return items;
}

int64_t HeroBannerBoxGacha::DrawBigPack() const {
  // The menu's second box has to be the one with the shards.
  const GachaBoxMenuConfig& shards = RequireRow(Table().boxsMenu, &GachaBoxMenuConfig::idBox, Menu().idBox.at(1));
  // Goes by maxAmount, and the chosen rows keep their weights relative to each other.
  const auto packs = SelectRows(shards.gachaTypes, [](const GachaTypeConfig& drop) {
    return drop.maxAmount == kBigPack || drop.maxAmount == kBiggestPack;
  });
  return DrawRow(packs, &GachaTypeConfig::rate)->RandomQuantity();
}

ItemList HeroBannerBoxGacha::Draw(const GachaContext& gachaContext) {
  const bool isBannerUp = ServerManager::Instance()->HeroBanner.IsActive();
  const ItemList items = Utils::GetRandomGacha(Menu());
  Pity pity = Pity::Of(GachaBoxType(), kRareHeroInterval);
  // Counting comes before the checks, so a short count of 9 becomes 10 and this very opening is
  // the tenth.
  if (gachaContext.Get<bool>(GachaContextKey::UsePity)) pity.CountOpening();

  for (const ItemPtr& item : items) {
    if (item->ItemType != ItemType::HeroShard) continue;
    // Tested first because both guarantees can fall due together. The rare hero's big pack then
    // settles both.
    if (pity.IsLongDue()) {
      pity.RestartBoth();
      // With a banner up, the featured pool is the only one. Otherwise it is named twice beside
      // the rare pool, so if the rates of both pools had equal sums, a featured hero would come
      // two times in three.
      item->DbKey =
          (isBannerUp ? DrawHero({kFeaturedHeroes}) : DrawHero({kFeaturedHeroes, kRareHeroes, kFeaturedHeroes})).heroId;
      item->Quantity = DrawBigPack();
    } else if (pity.IsShortDue() || item->Quantity >= kBigPack) {
      // A due pack is drawn anew even if it was big already, while one that is big by luck keeps
      // its size.
      if (pity.IsShortDue()) item->Quantity = DrawBigPack();
      const HeroSummonBanner& hero = DrawHero({kCommonHeroes, kRareHeroes, kFeaturedHeroes});
      item->DbKey = hero.heroId;
      // A common hero settles only the short guarantee, so the long count keeps growing towards
      // the thirtieth opening.
      hero.isBanner == kCommonHeroes ? pity.RestartShort() : pity.RestartBoth();
    } else {
      // A small pack holds a common hero, whichever one the shared draw had put in.
      item->DbKey = DrawHero({kCommonHeroes}).heroId;
    }
  }
  return items;
}
