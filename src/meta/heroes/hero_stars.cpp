// The stars of `UIUpgradeHero`.

#include <algorithm>

#include "config/core/config_utils.h"
#include "config/heroes/hero_upgrade_table.h"
#include "domain/messages/item_messages.h"
#include "domain/player/player_data.h"
#include "domain/records/hero_record.h"
#include "domain/rewards/currency_operations.h"
#include "domain/rewards/rewards.h"
#include "foundation/helpers/number_extensions.h"
#include "meta/heroes/hero_report.h"
#include "meta/heroes/hero_shards.h"
#include "meta/heroes/star_track.h"
#include "meta/heroes/ui_upgrade_hero.h"
#include "meta/heroes/upgrade_checks.h"
#include "platform/core/bus.h"
#include "platform/core/wait.h"
#include "platform/ui/label.h"
#include "services/analytics/analytics_sources.h"
#include "ui/framework/badges/ui_noti.h"
#include "ui/framework/icons/item_icons.h"
#include "ui/framework/icons/sprites.h"
#include "ui/framework/navigation/screen_navigator.h"
#include "ui/framework/popup_utility.h"
#include "ui/framework/utils/text_utils.h"
#include "ui/framework/widgets/show.h"

using NumberExtensions::FormatNumber;

namespace {

constexpr int kMaxStar = 5;

}  // namespace

// Splits the price when star shards have to help. With a cost of 10 and 4 own shards it asks for 6
// star shards and 4 of the hero's. It asks for the whole gap even if fewer star shards are held,
// so the check before paying then fails.
ItemList UIUpgradeHero::StarPrice::ToPay() const {
  if (used < 1) return {cost};
  return {MakeItem(ItemType::HeroShard, cost->Quantity - own, kAnyStarShard),
          MakeItem(ItemType::HeroShard, own, cost->DbKey)};
}

UIUpgradeHero::StarPrice UIUpgradeHero::GetStarPrice() const {
  const int star = Record().Star;
  // At the last star there is no next price, so the need is 0 and the table is not read.
  const int need = star >= kMaxStar ? 0 : ConfigUtils::GetDatabase<HeroUpgradeConfig>()->costStarUp.at(star);
  StarPrice result{.cost = MakeItem(ItemType::HeroShard, need, _heroId), .own = HeldHeroShards(_heroId)};
  result.any = HeldHeroShards(kAnyStarShard);
  // Star shards fill just the gap. For a need of 10 with 4 own, holding 20 star shards gives 6 and
  // holding 3 gives 3; with 12 own the gap of -2 is clamped to 0.
  result.used = std::clamp<int64_t>(need - result.own, 0, result.any);
  return result;
}

void UIUpgradeHero::RefreshStar(bool autoScroll) {
  for (const auto* badges : {&notiUpgradeLevel, &notiUpgradeStar}) {
    for (const Ref<UINoti>& badge : *badges) badge->SetData(_heroId);
  }
  RefreshStarUpButton();
  // Item 0 stands for no star, so a hero with 2 stars lights items 0, 1 and 2.
  for (int i = 0; i < std::ssize(starItems); ++i) starItems[i]->SetData(i, Record().Star >= i, _heroId);
  if (autoScroll) UpdateScrollRect().Forget();
}

void UIUpgradeHero::RefreshStarUpButton() {
  const HeroUserData& hero = Record();
  const bool isMax = hero.Star >= kMaxStar;
  const StarPrice shards = GetStarPrice();
  ShowPart(promoteAllUsed, shards.used > 0 && hero.IsUnlock && !isMax);
  textHeroShardPromoteAllUsed->SetText(DescribeStandIn(BaseItem(kAnyStarShard, 1, ItemType::HeroShard),
                                                       std::to_string(shards.used), std::to_string(shards.any)));
  Utils::ShowSprite(iconStarUp, Utils::GetIcon(*shards.cost)).Forget();
  const std::string need = Utils::ChangeColor(FormatNumber(shards.cost->Quantity), Utils::ColorWhite);
  textStarUp->SetText(isMax ? "0" : Utils::GetProgresion(FormatNumber(shards.own + shards.used), need));

  ShowPart(starShards, hero.IsUnlock && !isMax);
  ShowPart(buttonStarUp, hero.IsUnlock && !isMax);
  ShowPart(heroMaxStarLevel, hero.IsUnlock && isMax);
  // Usable when both kinds together reach the cost: 4 + 6 of 10 will do, 4 + 3 will not.
  buttonStarUp->SetActiveButton(!isMax && shards.own + shards.used >= shards.cost->Quantity, true);
}

// The check must stay ahead of the raise, since the star is raised and saved before the price is
// settled. The report reads the star from the record, so it comes after the raise and sends the
// new one.
void UIUpgradeHero::HandleOnClickButtonStarUp() {
  HeroUserData& hero = Record();
  if (hero.Star >= kMaxStar) return PopupUtility::ShowToast({"hero", "hero_max_star_level"});
  const StarPrice shards = GetStarPrice();
  const ItemList price = shards.ToPay();
  if (!PlayerDataCurrencyExtension::CanSpentCurrency(price)) {
    PopupUtility::CanSpentCurrency(shards.cost, true);
    return;
  }
  ++hero.Star;
  PlayerData::Manager().HeroRoammingData.Save();
  ReportHeroProgress(_heroId, CharacterProgressionAction::StarUp);
  Utils::SettlePrice(price, ZQAnalyticsServiceSource::screen_inventory_upgrade_star_hero);
  Bus::Publish(ChangeHeroStat{_heroId});
  Refresh(true).Forget();
  ScreenNavigator::ContainerManager()->LoadModalAsync("PopupStarUp", {_heroId}).Forget();
}

Task<> UIUpgradeHero::UpdateScrollRect() {
  const HeroUserData& hero = Record();
  int row = hero.Star;
  if (Utils::HasUpgradeSkillTree(_heroId)) {
    // `SkillTree` counts the bought nodes, whose ids start at 0, so it is also the id of the next
    // one. If no item shows that node, the row of the hero's star is kept.
    const auto next = std::ranges::find_if(starItems, [&](const auto& star) { return star->HasNode(hero.SkillTree); });
    if (next != starItems.end()) row = static_cast<int>(next - starItems.begin());
  }
  // A page that was just opened has yet to be laid out.
  co_await NextFrame(DisableToken());
  // Row 2 gives 0.4 + 0.1 = 0.5 from the bottom and an offset of 0.5; row 5 would give 1.1 and is
  // held at 1, so the offset is 0.
  const float fromBottom = std::min(static_cast<float>(row) / kMaxStar + 0.1f, 1.0f);
  scrollRect->SetNormalizedOffset({0, 1 - fromBottom});
  scrollRect->Reveal(RectTransform::Of(starItems.at(row)->Owner()));
}
