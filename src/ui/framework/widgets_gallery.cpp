// The item slots, icons, widgets and generic popups in `playtest --gallery`.

#include "config/core/config_utils.h"
#include "config/core/item_texts.h"
#include "config/core/localize_utils.h"
#include "config/equipment/base_equipment.h"
#include "config/setup/game_setup.h"
#include "domain/player/player_data.h"
#include "domain/records/currency_record.h"
#include "domain/records/hero_record.h"
#include "domain/records/inventory_record.h"
#include "domain/rewards/inventory_operations.h"
#include "domain/rewards/rewards.h"
#include "platform/assets/instantiate.h"
#include "platform/ui/image.h"
#include "ui/framework/buttons/buttons.h"
#include "ui/framework/currency/claim_effect.h"
#include "ui/framework/currency/resource_item.h"
#include "ui/framework/features/feature_icon.h"
#include "ui/framework/figures/figure_widgets.h"
#include "ui/framework/figures/hero_figure.h"
#include "ui/framework/figures/hero_list.h"
#include "ui/framework/gallery_support.h"
#include "ui/framework/icons/sprites.h"
#include "ui/framework/items/item_lists.h"
#include "ui/framework/menu_gallery.h"
#include "ui/framework/navigation/screen_navigator.h"
#include "ui/framework/popups/item_select_views.h"
#include "ui/framework/popups/popup_exchange_item.h"
#include "ui/framework/popups/popup_yes_no_data.h"
#include "ui/framework/tabs/tab_bar.h"
#include "ui/framework/widgets/small_widgets.h"
#include "ui/framework/widgets/time_remain.h"

namespace {

using GalleryWithTables::Add;
using GalleryWithTables::AddWindow;
using LocalizeUtils::GetLocalizeCommon;

// For samples that need a rarity and stars, which the MakeItem calls below do not pass.
ItemPtr Gear(ItemType type, int id, int rarity, int stars = 0) {
  return std::make_shared<BaseItem>(id, 1, type, rarity, "", stars);
}

ItemList SampleItems() {
  // These four go through AddRewards, without its popup, while the samples further down are only
  // put in the list. It has to run before DoEquip, which takes the first entry of the player's
  // inventory.
  ItemList items = Utils::AddRewards({Gear(ItemType::Equipment, 40000, 0), Gear(ItemType::Equipment, 40003, 4),
                                      Gear(ItemType::Equipment, 41010, 2), Gear(ItemType::Rune, 2, 3)},
                                     "gallery", {.showPopup = false});
  PlayerDataInventoryExtension::DoEquip(*PlayerData::Manager().InventoryRoammingData->Items.at(0));
  // The length of the list so far decides the looks. Rarity cycles through 0 to 7, and the
  // comparison gives one star where the length is a multiple of 5 and none elsewhere: at length 10
  // the piece gets rarity 2 and one star.
  for (const auto& piece : DataLab::GetAll<BaseEquipment>())
    items.push_back(Gear(ItemType::Equipment, piece->DbKey(), items.size() % 8, items.size() % 5 == 0));
  // Ten runes, with ids 1, 4, 7 and so on to 28. The last one gets rarity 4 and no stars.
  for (int id = 1; id < 31; id += 3) items.push_back(Gear(ItemType::Rune, id, id % 8, id % 4));
  // Six rounds of five types add 30 items. The second argument runs from 1 to 6 while the third
  // runs from 0 to 5.
  for (int id = 0; id < 6; ++id) {
    for (const ItemType type :
         {ItemType::Hero, ItemType::HeroShard, ItemType::Artifact, ItemType::ArtifactShard, ItemType::HeroElement})
      items.push_back(MakeItem(type, id + 1, id));
  }
  // Appended last, so that they do not shift the lengths from which the equipment loop derives
  // rarity and stars.
  items.insert(items.end(),
               {MakeItem(ItemType::Coin, 125000), MakeItem(ItemType::Gem, 80), MakeItem(ItemType::Energy, 5),
                MakeItem(ItemType::GachaKey, 10, 2), MakeItem(ItemType::ItemSelect, 1, 2),
                MakeItem(ItemType::Random, 2, 7), MakeItem(ItemType::SkipAds, 1), Gear(ItemType::Kit, 0, 3)});
  return items;
}

void ShowWidgets() {
  // This list, the unlocked hero with its stars and the display type are written to shared data,
  // not to the sheet. They outlast it until something sets them again, so a later entry may meet
  // them.
  GameSetup::Instance()->ListHeroActive = {0, 1, 2, 3, 4, 5, 6, 7, 8, 9};
  const Ref<SceneObject> sheet = Instantiate("ShowcaseWidgets");
  // Held by reference, since a copy would take the unlock and the stars without changing the
  // player's record.
  HeroUserData& owned = PlayerData::Manager().HeroRoammingData->GetHeroUserData(1);
  owned.UnlockHero();
  owned.Star = 3;
  sheet->GetComponentInChildren<UIListHero>()->SetData(0, {}, false);
  PlayerData::Manager().HeroRoammingData->selectDisplayType = SkeletonType::SplashArt;
  // Raised by 2 before each call, so the areas get heroes 2, 4, 6 and so on, with items 40002,
  // 40004 and 40006.
  int hero = 0;
  for (const auto& area : sheet->GetComponentsInChildren<UIListSkeletonHero>()) {
    // Takes its values as parameters and captures nothing. Parameters are copied into the
    // coroutine's frame and outlive a suspension, whereas captures would die with the temporary
    // lambda at the end of the statement.
    [](Ref<UIListSkeletonHero> area, int hero) -> Task<> {
      co_await area->SetData(hero, ItemState::CreateItem(40000 + hero, ItemRarity::Common));
      // Asked for only when SetData has finished. Each area waits in its own coroutine, so one
      // that loads slowly does not hold up the loop.
      area->SetAnimation("idle", true);
    }(area, hero += 2)
                                                      .Forget();
  }
  sheet->GetComponentInChildren<UIListButtonTab>()->Init(1, {true, true, false}, {});
  sheet->GetComponentInChildren<ButtonAds>()->SetData(false, TimeRemainType::Day);
  sheet->GetComponentInChildren<UIResourceItem>()->SetData(MakeItem(ItemType::Coin, 12000), true);
  // SetMaxCells is not called, so the number of dots is the numberCell of the template.
  sheet->GetComponentInChildren<SimplePagination>()->Init();
  // MakeItem runs once, so the nine entries point to the same item; changing it through one would
  // change all nine.
  sheet->GetComponentInChildren<UIAutoBaseItem>()->SetData(ItemList(9, MakeItem(ItemType::Gem, 50)));
}

void ShowMoreWidgets() {
  const Ref<SceneObject> sheet = Instantiate("ShowcaseMoreWidgets");
  const ItemPtr gems = MakeItem(ItemType::Gem, 50);
  sheet->GetComponentInChildren<UIListStar>()->SetStar(3);
  // 7500 seconds are 2 hours and 5 minutes, shown with the defaults: the "end_in" sentence and the
  // AutoFull format.
  sheet->GetComponentInChildren<UITimeRemain>()->SetTimeEndIn(7500);
  sheet->GetComponentInChildren<UIListSkeletonEnemy>()->SetData({"1001", "3001"}).Forget();
  sheet->GetComponentInChildren<UIFeatureIcon>()->Set({EFeature::Shop}).Forget();
  sheet->GetComponentInChildren<UIRewardEnhancedScrollerCell>()->SetData(gems, LocalizeUtils::GetDescription(*gems));
  sheet->GetComponentInChildren<UISkipAds>()->SetData(MakeItem(ItemType::SkipAds, 1), {}, {});
  sheet->GetComponentInChildren<UIEffectClaim>()->PlayEffect({1200, 680, 0}, MakeItem(ItemType::Coin, 3), {800, 450, 0},
                                                             3);

  ItemSelectRowData row;
  // One selection object is shared by the four row items. With one object each, a choice made in
  // one cell would not reach the others.
  const auto pick = std::make_shared<ItemCurrentSelectRef>(1);
  for (int index = 0; index < 4; ++index) {
    // Ids run from 40000 to 40003, and the last field is true for index 3 alone.
    row.rowItems.push_back({Gear(ItemType::Equipment, 40000 + index, 3), index, pick, {}, index == 3});
  }
  sheet->GetComponentInChildren<UIListItemSelect>()->SetData(row);
}

}  // namespace

GALLERY(Widgets) {
  // The function is passed on, not called, so registering the entry neither builds the sheet nor
  // changes the player data.
  Add(gallery, "Widgets", ShowWidgets);
  // Over the menu, where its gear can be looked at, and while the coins fly.
  AddInMenu(gallery, "Widgets_more", [](Playtest&) { ShowMoreWidgets(); }).settleSeconds = 0.9;
  Add(gallery, "ItemSlots", [] {
    const Ref<Transform> grid = Instantiate("ShowcaseGrid")->GetTransform().Find("Grid");
    for (const ItemPtr& item : SampleItems()) Instantiate<UIBaseItem>("UIBaseItem", grid)->SetData(item).Forget();
  });
  for (const char* name :
       {"Item", "Hero", "Mastery", "MainMenu", "Common", "Gacha", "Event", "MapUnlock", "Inventory", "Quest", "Boon"}) {
    // Captures the pointer by value: the loop variable is gone once the loop ends, but the string
    // literal it points to lasts as long as the program.
    Add(gallery, std::string("atlases/") + name, [name] {
      const Ref<Transform> grid = Instantiate("ShowcaseGrid")->GetTransform().Find("SmallGrid");
      const SpriteAtlas atlas(name);
      for (const std::string& sprite : atlas.SpriteNames())
        SceneObject::Create(sprite, grid)->AddComponent<Image>()->sprite = atlas.GetSprite(sprite);
    });
  }
}

GALLERY(GenericPopups) {
  for (const char* key : {"PopupYesNo", "PopupConfirmYesNo"}) {
    // Both popups take the same data, so the lambda needs no capture. The two empty callbacks
    // leave an answer without further effect.
    AddWindow(gallery, key, [] {
      return Args{PopupYesNoData(GetLocalizeCommon("abandon"), GetLocalizeCommon("abandon_desc"), [] {}, [] {})};
    });
  }
  AddWindow(gallery, "PopupWatchAds", [] {
    return Args{GetLocalizeCommon("rewarded_video"), LocalizeUtils::GetDescription(*MakeItem(ItemType::Gem, 1)),
                nullptr};
  });
  AddWindow(gallery, "PopupGoNow", [] {
    // The gem's localized name is an argument of the sentence, so both follow the language in use.
    return Args{GetLocalizeCommon("not_enough_content", {LocalizeUtils::GetLocalizeItem("gem")}), nullptr};
  });
  AddWindow(gallery, "PopupRule", [] { return Args{RuleType::EventDice}; });
  AddWindow(gallery, "PopupItemInfo", [] { return Args{MakeItem(ItemType::Gem, 1)}; });
  AddWindow(gallery, "PopupUpdateApp", [] { return Args{}; });
  AddWindow(gallery, "PopupExchangeItem", [] {
    // Set while the arguments are made, so the popup starts from 250 gems whatever balance an
    // earlier entry left.
    PlayerData::Manager().CurrencyRoammingData->SetCurrency(ItemType::Gem, 250);
    return Args{PopupExchangeDataSource{MakeItem(ItemType::Gem, 1), MakeItem(ItemType::GachaKey, 3), 20, 5}};
  });
  AddWindow(gallery, "UIToolTip", [] {
    return Args{LocalizeUtils::GetLocalizeItem("gem"), LocalizeUtils::GetDescription(*MakeItem(ItemType::Gem, 1)),
                Vec3(1200, 500, 0)};
  });
  AddWindow(gallery, "UIListItemToolTip", [] {
    return Args{ItemList{MakeItem(ItemType::Gem, 80), MakeItem(ItemType::Coin, 500), MakeItem(ItemType::Energy, 5)},
                Vec3(1200, 500, 0)};
  });
}
