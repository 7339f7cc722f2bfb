/*
 * Fills a save with what long play would leave, so that the menus can be tested with a heavy
 * account. The command opens the features, waits for the user models, and then runs the helpers
 * one after another on the shared PlayerData. The amounts of gear, runes and purchases grow with
 * the number of months, while heroes, rooms, quests and passes get the same state for any count.
 * Nothing is random: kinds and rarities follow from a piece's number. One save at the end covers
 * the lot.
 */
#include "app/cheats/ui_cheat.h"
#include "bots/commands/menu_command.h"
#include "config/campaign/campaign_table.h"
#include "config/core/config_utils.h"
#include "config/equipment/base_equipment.h"
#include "config/heroes/hero_collection.h"
#include "config/mastery/mastery_table.h"
#include "config/runes/rune_table.h"
#include "config/setup/game_setup.h"
#include "config/shop/shop_table.h"
#include "domain/player/player_data.h"
#include "domain/records/analytics_record.h"
#include "domain/records/campaign_record.h"
#include "domain/records/game_pass_record.h"
#include "domain/records/hero_record.h"
#include "domain/records/inventory_record.h"
#include "domain/records/mastery_record.h"
#include "domain/records/rune_inventory_record.h"
#include "domain/records/seen_items_record.h"
#include "domain/records/shop_record.h"
#include "domain/records/tower_record.h"
#include "domain/rewards/rewards.h"
#include "foundation/datalab/data_lab.h"
#include "meta/game_data/game_data.h"
#include "meta/quests/quest_manager.h"
#include "platform/playtest/playtest.h"

using ConfigUtils::GetDatabase;

namespace {

// What the bot of scripts/month-runs brings home in a month. It fuses most of it, and keeps a hundred pieces.
constexpr int kGearInMonth = 600;
// Multiplied by the months: three of them give 900 runes and 1800 pieces of gear.
constexpr int kRunesInMonth = 300;

PlayerData& Player() { return PlayerData::Manager(); }

/// Of five pieces, three are common.
ItemRarity RarityOf(int piece) { return static_cast<ItemRarity>(piece % 5 < 3 ? 0 : piece / 5 % 6); }

/// Only these have stars.
bool CanHaveStars(ItemRarity rarity) { return rarity == ItemRarity::Epic || rarity == ItemRarity::Legendary; }

// Goes round the active kinds in turn, so the gear is spread evenly. At least one kind has to be
// active, since the index is taken modulo their number.
void CollectGear(int count) {
  auto kinds = DataLab::GetAll<BaseEquipment>();
  std::erase_if(kinds, [](const auto& kind) { return kind->isActive == 0; });
  InventoryRoammingData& inventory = *Player().InventoryRoammingData;
  for (int piece = 0; piece < count; ++piece) {
    const auto item = inventory.AddItem(kinds[piece % kinds.size()]->DbKey());
    // The sets come from chests, which hold no lower ones.
    const bool isOfSet = kinds[piece % kinds.size()]->tier == ItemTier::S;
    // Only raises: a common piece of a set becomes Epic, while a higher rarity stays.
    item->rarity = isOfSet ? std::max(RarityOf(piece), ItemRarity::Epic) : RarityOf(piece);
    // One piece in four may have a star, and the true of this condition becomes 1. Piece 3 is
    // common by its number, so it gets a star only if it belongs to a set and was raised to Epic.
    // Hence the rarity has to be set first.
    item->star = piece % 4 == 3 && CanHaveStars(item->rarity);
    item->isNew = false;
    // Called once rarity and star are final, so the cache is given the finished piece.
    inventory.AddItemCache(*item);
    Player().InventoryCacheNewRoammingData->TriggerEquipmentNew(item->DbKey, item->rarity);
  }
}

void CollectRunes(int count) {
  const auto& kinds = GetDatabase<RunesScriptableObject>()->RuneData;
  for (int piece = 0; piece < count; ++piece) {
    const auto rune = Player().RuneInventoryRoammingData->AddItem(kinds[piece % kinds.size()].RuneId);
    // Piece 8 gets rarity 1, as 8 % 5 is 3 and 8 / 5 is 1; piece 28 gets 5. The pattern repeats
    // after 30 pieces. Unlike gear, runes have no lower limit.
    rune->rarity = RarityOf(piece);
    rune->isNew = false;
    Player().InventoryCacheNewRoammingData->TriggerRuneNew(rune->DbKey, rune->rarity);
  }
}

void RaiseHeroesAndMasteries() {
  for (const HeroCollectionItem& row : GetDatabase<HeroCollection>()->heroes) {
    HeroUserData& hero = Player().HeroRoammingData->GetHeroUserData(row.id);
    hero.UnlockHero();
    // Half of the highest level leaves the heroes room to be upgraded in the menus.
    hero.Level = HeroUserData::kMaxLevel / 2;
    // Keeps a hero's stars if there are more than three already.
    hero.Star = std::max(hero.Star, 3);
  }
  for (const MasteryItemData& row : GetDatabase<MasteryScriptableObject>()->datas) {
    // Whole division rounds down: a mastery with 9 levels comes to 4.
    Player().MasteryRoamingData->GetMasteryItemUserData(row.masteryType).Level = row.levelMax / 2;
  }
  for (const auto& artifact : Player().MasteryRoamingData->Artifact.GetActives()) artifact->Promote = 3;
}

/// Every room has been won and lost, in each mode that has worlds.
void RememberRooms() {
  constexpr int kRooms = 20;
  const int worlds = GetDatabase<CampaignScriptableObject>()->WorldCount();
  for (int world = 0; world < worlds; ++world) {
    for (int room = 0; room < kRooms; ++room) {
      // The stage is passed before its first rewards are claimed, and the rooms go in ascending
      // order.
      Player().CampaignRoammingData->PassStage(world, room, WorldMode::Easy);
      Player().CampaignRoammingData->ClaimFirstRewards(world, room, WorldMode::Easy);
      for (const GameMode mode : {GameMode::Campaign, GameMode::Dungeon, GameMode::Tower, GameMode::GoldMine}) {
        // The last argument alternates with the room, 0 for even and 1 for odd ones, so the
        // statistics hold both values in each mode.
        Player().AnalyticsRoamingData->AddRoomStatistics({mode, world, room}, room % 2);
      }
    }
    for (int floor = 0; floor < TowerUserData::TOTAL_FLOOR_PER_WORLD; ++floor) {
      Player().TowerRoammingData->TowerData.PassFloor(world, floor);
    }
  }
}

void BuyInShop(int times) {
  ShopRoammingData& shop = *Player().ShopRoammingData;
  for (const IapBaseItem* product : GetDatabase<ShopScriptableObject>()->StoreProducts()) {
    // Marked as bought even if times is 0; the purchases themselves are then repeated once per
    // month.
    shop.GetBundleUserData(product->productId).isBougth = true;
    for (int time = 0; time < times; ++time) shop.BuyBundle(product->productId);
  }
}

void FinishQuestsAndPasses() {
  for (const QuestType quest : EnumValues<QuestType>()) {
    // Saving is turned off for the single trigger, since the command saves everything when it is
    // done.
    GameData::Instance()->questManager->Trigger(quest, 1000, {}, /*canSave=*/false);
  }
  for (const GamePassCategoryType pass : EnumValues<GamePassCategoryType>()) {
    // Sets the experience rather than adding to it, so running the command again does not raise it
    // further.
    Player().GamePassRoamingData->GetBasePassUserData(pass).Exp = 100'000;
  }
}

}  // namespace

MENU_COMMAND(Months, "months COUNT", "opens everything, and gives what so many months of play leave") {
  constexpr const char* kLookAround = "go-home \n wait 3 \n go-home";  // announcements come up first
  const int months = words.Whole();
  playtest.RunScript("skip-tutorials \n open-features");
  // Passes through the home screen before the save is changed, and again at the end, so that what
  // comes up there is out of the way.
  playtest.RunScript(kLookAround);
  // Awaited for its effect, not its answer: the edits below start only when the models have been
  // checked.
  Await(playtest, GameData::Instance()->Users->CheckAndInitUserModels());

  Player().CampaignRoammingData->WorldUnlock = GameSetup::Instance()->WorldUnlock;
  Utils::AddRewards(UICheat::Everything(), UICheat::source, {.showPopup = false});
  CollectGear(kGearInMonth * months);
  CollectRunes(kRunesInMonth * months);
  RaiseHeroesAndMasteries();
  RememberRooms();
  BuyInShop(months);
  FinishQuestsAndPasses();
  // Has to follow the helpers, as they change the records in memory and quests are told not to
  // save.
  Player().SaveAll();
  playtest.RunScript(kLookAround);
}
