// The summons in `playtest --gallery`.

#include "config/core/config_utils.h"
#include "config/summons/summon_table.h"
#include "domain/player/player_data.h"
#include "domain/records/currency_record.h"
#include "domain/records/gacha_record.h"
#include "domain/rewards/reward_lists.h"
#include "domain/rewards/rewards.h"
#include "meta/summons/popup_select_items.h"
#include "platform/playtest/playtest.h"
#include "ui/framework/features/go_to.h"
#include "ui/framework/menu_gallery.h"

namespace {

// The pieces go through AddRewards as those of a real opening do, with its own popup turned off so
// that it does not cover the one on show. BranchType runs through 0 to 3 by the id: 40001 gives 1,
// 41010 gives 2 and 45000 gives 0.
ItemList Equipment() {
  ItemList won;
  for (const int id : {40001, 41010, 40003, 42011, 43015, 44019, 45000, 41007, 40007, 42018}) {
    won.push_back(MakeItem(ItemType::Equipment, 1, id));
    won.back()->BranchType = id % 4;
  }
  return Utils::AddRewards(won, "gallery", {.showPopup = false});
}

// Quantities run from 1 to 6 and start over, so the seventh item has 1 again and the tenth has 4.
// Ids run from 0 to 5 in the same way, except that coins keep id 0.
ItemList Ten(ItemType type) {
  ItemList won;
  for (int i = 0; i < 10; ++i) won.push_back(MakeItem(type, 1 + i % 6, type == ItemType::Coin ? 0 : i % 6));
  return won;
}

PopupSelectItemsData Picks(bool useCategory) {
  const auto& wishlists = ConfigUtils::GetDatabase<GachaScriptableObject>()->gachaWishlistPool;
  // The first pool is taken as the one with categories and the second as the one without. A table
  // with fewer pools makes at() throw.
  return {.items = Utils::ConvertBaseItem(wishlists.at(useCategory ? 0 : 1).selectItem), .isUseCategory = useCategory};
}

void AddPage(Gallery& gallery, const std::string& name, GotoType tab, const std::string& script) {
  // The callback holds copies of tab and script, so it does not depend on the arguments of AddPage
  // still being there when it runs.
  AddInMenu(gallery, "ScreenShop_" + name, [=](Playtest& playtest) {
    playtest.RunScript("skip-tutorials \n open-features");
    PlayerData& player = PlayerData::Manager();
    player.CurrencyRoammingData->SetCurrency(ItemType::Gem, 20000);
    // The balances fall with the key's id, from 12 for id 0 to 3 for id 9. Ids 0 to 2 thus hold
    // enough for ten openings, while id 3 with its 9 is one short, which brings out both states of
    // the larger button.
    for (const int key : {0, 1, 2, 3, 4, 7, 9}) {
      player.CurrencyRoammingData->SetCurrency(ItemType::GachaKey, 12 - key, key);
    }
    // The guarantees are left partly filled so that the bars have something to show. At level 1,
    // 12 openings out of the 50 in the EquipmentBanner rule fill 0.24 of the bar and leave 38.
    player.GachaRoammingData->GetPityGacha(GachaBoxType::EquipmentBanner, 0).QuantityPity = 4;
    player.GachaRoammingData->GetPityGacha(GachaBoxType::EquipmentBanner, 1).QuantityPity = 12;
    player.GachaRoammingData->GetPityWishlist(GachaBoxType::EquipmentBanner, 0).TotalGacha = 150;
    // Balances and counters are set before the page opens, so it is drawn with them from the
    // start. The page's own script comes after the wait for ScreenShop, as its taps need the
    // screen to be there.
    PopupUtility::GoTo(tab).Forget();
    playtest.RunScript("wait-for ScreenShop \n wait 1 \n" + script);
  });
}

}  // namespace

GALLERY(Summons) {
  using enum GotoType;
  // Nothing has to be tapped here, because the equipment page selects the first event banner that
  // it makes.
  AddPage(gallery, "event_chest", ShopGachaEquipment, "");
  AddPage(gallery, "royal_chest", ShopGachaEquipment, "tap Royal \n wait 1");
  AddPage(gallery, "gold_chest", ShopGachaEquipment, "tap Gold \n wait 1");
  AddPage(gallery, "silver_chest", ShopGachaEquipment, "tap Silver \n wait 1");
  AddPage(gallery, "featured_heroes", ShopGachaHero, "wait 1");
  AddPage(gallery, "all_heroes", ShopGachaHero, "tap All \n wait 1");
  AddPage(gallery, "rune_stone", ShopGachaRune, "");
  AddPage(gallery, "relic_chest", ShopGachaRune, "tap Relics \n wait 1");
  for (const GachaBoxType box :
       {GachaBoxType::EquipmentBanner, GachaBoxType::HeroBanner, GachaBoxType::Rune, GachaBoxType::Artifact}) {
    AddOverMenu(gallery, "PopupGachaRate_" + std::string(EnumName(box)), "PopupGachaRate",
                [box] { return Args{static_cast<int>(box)}; });
  }
  AddOverMenu(gallery, "PopupGachaRate_MegaChest", "PopupGachaRate", [] { return Args{999999}; });
  // The arguments are those that HandleOnClickButtonGem1 passes, a gem price and what to do on
  // consent, which is left empty here.
  AddOverMenu(gallery, "PopupUseGemToGacha", "PopupUseGemToGacha",
              [] { return Args{int64_t{300}, std::function<void()>()}; });
  // The flag and the popup must agree, as they do in UIGachaWishlist::OnClicked: categories go
  // with PopupSelectItems, and sets with PopupSelectItemSet.
  AddOverMenu(gallery, "PopupSelectItems", "PopupSelectItems", [] { return Args{Picks(true)}; });
  AddOverMenu(gallery, "PopupSelectItemSet", "PopupSelectItemSet", [] { return Args{Picks(false)}; }, "tap Pick");
  AddOverMenu(gallery, "PopupGachaItem", "PopupGachaItem",
              [] { return Args{ItemList{MakeItem(ItemType::HeroShard, 5, 8)}, std::vector<int>()}; });
  AddOverMenu(
      gallery, "PopupGachaEquipmentListItem", "PopupGachaEquipmentListItem", [] { return Args{Equipment()}; },
      "wait 6");
  // Four lists in the order that UISummonBox::ShowResult passes them: the three parts of the
  // openings, ten entries in each, and then the unlocked heroes.
  const auto heroes = [] {
    return Args{Ten(ItemType::Coin), Ten(ItemType::HeroShard), Ten(ItemType::HeroElement), std::vector<int>{4}};
  };
  AddOverMenu(gallery, "PopupListGachaItem_hero", "PopupListGachaItem", heroes, "tap Skip \n wait 3");
  // The same popup carried one step further, with a tap on Close after the skip.
  AddOverMenu(gallery, "PopupListGachaItem_total", "PopupListGachaItem", heroes,
              "tap Skip \n wait 4 \n tap Close \n wait 1");
}
