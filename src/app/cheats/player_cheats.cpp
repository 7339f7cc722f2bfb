/*
 * Edits the player's save from the panel: grants items, raises levels, unlocks content and clears
 * single records. AddPlayerCheats ties the buttons to these actions, and their callbacks read
 * fields and dropdowns at the moment of the press, so the panel must outlive them. Most changes
 * run inside a record's Update, and those the menu shows are followed by a message on the Bus.
 * Items enter through Utils::AddRewards, marked with UICheat::source, and UICheat::Everything
 * builds the big list that UnlockAll grants.
 */
#include "app/cheats/cheat_pages.h"
#include "app/cheats/player_wipe.h"
#include "app/cheats/ui_cheat.h"
#include "combat/heroes/hero_controller.h"
#include "config/ads/ads_type.h"
#include "config/artifacts/artifact_table.h"
#include "config/core/config_utils.h"
#include "config/equipment/base_equipment.h"
#include "config/heroes/hero_collection.h"
#include "config/mastery/mastery_table.h"
#include "config/runes/rune_table.h"
#include "config/setup/game_setup.h"
#include "domain/messages/app_messages.h"
#include "domain/messages/economy_messages.h"
#include "domain/messages/menu_messages.h"
#include "domain/player/player_data.h"
#include "domain/records/account_record.h"
#include "domain/records/analytics_record.h"
#include "domain/records/battle_pass_record.h"
#include "domain/records/campaign_record.h"
#include "domain/records/currency_record.h"
#include "domain/records/feature_tutorial_record.h"
#include "domain/records/feature_unlock_record.h"
#include "domain/records/gold_mine_records.h"
#include "domain/records/hero_record.h"
#include "domain/records/inventory_record.h"
#include "domain/records/mastery_record.h"
#include "domain/records/quest_record.h"
#include "domain/records/rune_inventory_record.h"
#include "domain/records/shop_record.h"
#include "domain/rewards/rewards.h"
#include "domain/time/time_manager.h"
#include "foundation/datalab/data_lab.h"
#include "meta/game_data/game_data.h"
#include "meta/quests/quest_manager.h"
#include "platform/core/bus.h"
#include "platform/core/log.h"
#include "platform/text/number_text.h"
#include "ui/framework/navigation/scene_loading.h"

namespace {

// Has to stay below 2,147,483,647, because the quest button casts it to int.
constexpr int64_t kPlenty = 999'999'999;

PlayerData& Player() { return PlayerData::Manager(); }
QuestManager& Quests() { return *GameData::Instance()->questManager; }

/// Whether the tables know a thing that is owned by the piece.
bool IsKnown(const BaseItem& item) {
  if (item.ItemType == ItemType::Equipment && !DataLab::Get<BaseEquipment>(item.DbKey)) {
    Log::Error("Not found config equipment id: {}", item.DbKey);
    return false;
  }
  if (item.ItemType == ItemType::Rune && !ConfigUtils::GetDatabase<RunesScriptableObject>()->GetRune(item.DbKey)) {
    Log::Error("Not found config rune id: {}", item.DbKey);
    return false;
  }
  // Other item types are not looked up, so they pass with whatever id was typed.
  return true;
}

// A template because equipment and runes live in different records. Each granted item is looked up
// again by its uniqueKey, so that the rarity is set on the entry the inventory holds; items it
// does not hold are skipped.
template <class Slot>
void SetRarity(Slot& slot, const ItemList& items, ItemRarity rarity) {
  slot.Update([&](auto& inventory) {
    for (const ItemPtr& item : items) {
      if (const auto owned = inventory.GetItem(item->uniqueKey)) owned->rarity = rarity;
    }
  });
}

void AddItem(const UICheat& panel) {
  const int id = Parse<int>(panel.Typed("InputFieldCurrencyId", "0"));
  const auto quantity = Parse<int64_t>(panel.Typed("InputFieldCurrencyQuantity", "0"));
  const auto type = panel.Chosen<ItemType>("DropdownItemType");
  const auto rarity = panel.Chosen<ItemRarity>("DropdownCurrencyRarity");
  // A Kit carries its rarity as the branch, so a rarity of value 2 gives branch 2. Equipment and
  // runes get branch 0 here and have their rarity set after the grant.
  const int branch = type == ItemType::Kit ? static_cast<int>(rarity) : 0;
  const auto item =
      std::make_shared<BaseItem>(id, quantity, type, branch, "", panel.TypedNumber("InputFieldCurrencyStar"));
  // Must come before the grant, so that an equipment or rune id without a config never enters the
  // save.
  if (!IsKnown(*item)) return;
  // The returned list is needed below: its unique keys lead SetRarity to the pieces just granted,
  // leaving older copies of the same id alone.
  const ItemList granted = Utils::AddRewards(ItemList{item}, UICheat::source);
  if (type == ItemType::Equipment) SetRarity(Player().InventoryRoammingData, granted, rarity);
  if (type == ItemType::Rune) SetRarity(Player().RuneInventoryRoammingData, granted, rarity);
}

// Walks the whole enum but keeps just the types the table has. Granting and clearing shards both
// use this list, so they cover the same artifacts.
std::vector<ArtifactType> KnownArtifacts() {
  std::vector<ArtifactType> known;
  for (const ArtifactType type : EnumValues<ArtifactType>()) {
    if (ConfigUtils::GetDatabase<ArtifactScriptableObject>()->GetArtifact(type)) known.push_back(type);
  }
  return known;
}

void UnlockAll() {
  const int lastWorld = GameSetup::Instance()->WorldUnlock;
  Player().CampaignRoammingData.Update([&](CampaignRoammingData& campaign) {
    campaign.runCount = 999;
    campaign.WorldUnlock = lastWorld;
    Quests().Trigger(QuestType::CleanWorldCampaing, lastWorld);
  });
  Player().FeatureUnlockRoamingData.Update([](FeatureUnlockRoamingData& features) { features.UnlockAllFeatures(); });
  Player().FeatureTutorialRoamingData->SkipAllTutorial();
  GameData::Instance()->TimeSessionGame = -3600;
  Player().AnalyticsRoamingData.Update([](AnalyticsRoamingData& analytics) { analytics.totalPurchase = 10; });
  Utils::AddRewards(UICheat::Everything(), UICheat::source);
  // SkipTut also saves all the player's data, so it follows the changes above and writes them out
  // with the lesson.
  SkipTut();
  // The messages come last, so listeners that read the save find the finished state.
  Bus::Publish(OnRefreshMainMenu{});
  Bus::Publish(ReloadData{});
}

void AddAccountLevels(int levels) {
  // Counts from the present level: at level 4, a call with 20 sets 24.
  Player().AccountRoamingData.Update([&](AccountRoamingData& account) { account.SetLevel(account.Level() + levels); });
}

void ClearMastery() {
  Player().MasteryRoamingData.Update([](MasteryRoamingData& mastery) {
    mastery.timeBoots = 0;
    // Goes by the rows of the table, so a mastery type without a row keeps its level.
    for (const auto& row : ConfigUtils::GetDatabase<MasteryScriptableObject>()->datas) {
      mastery.GetMasteryItemUserData(row.masteryType).Level = 0;
    }
  });
  Player().ShopRoammingData.Update([](ShopRoammingData& shop) {
    // A reference, since the resets must reach the shop's own entry. The boost is tracked in two
    // records, so its count and refresh time here are cleared along with timeBoots above.
    AdsUserData& boost = shop.GetAdsUserData(AdsType::MasteryBoot);
    boost.Count = 0;
    boost.timeRefresh = 0;
  });
}

void ClearArtifacts() {
  Player().MasteryRoamingData.Update([](MasteryRoamingData& mastery) { mastery.Artifact = {}; });
  Player().CurrencyRoammingData.Update([](CurrencyRoammingData& currencies) {
    for (const ArtifactType type : KnownArtifacts()) {
      // Shards are a currency with the artifact's type as id, so emptying Artifact does not touch
      // them and each type is set to 0 separately.
      currencies.SetCurrency(ItemType::ArtifactShard, 0, static_cast<int>(type));
    }
  });
  GameArtifactHandler& artifacts = GameData::Instance()->heroController->ArtifactRuntimes;
  // The running handler is set up again after the records are emptied, so whatever it reads from
  // them is already the cleared state.
  artifacts.Init();
  artifacts.InitAttribute();
}

void ClearQuests() {
  for (QuestCategoryUserData& category : Player().QuestRoammingData->categorys) {
    // Quests are reset in place, so the categories and their lists keep their entries. The manager
    // is cleared afterwards, as it is a separate object from the record.
    for (QuestUserData& quest : category.quests) quest.Reset();
  }
  Quests().Clear();
}

void ClearEquipment() {
  Player().InventoryRoammingData.Update([](InventoryRoammingData& inventory) {
    inventory.Items.clear();
    // Equipped entries go together with the items, or slots could still refer to pieces that no
    // longer exist. Init and CheckAndInitCache follow once the lists are empty, so that they start
    // from nothing owned.
    inventory.ItemEquiped.clear();
    inventory.EquipmentKit.clear();
    inventory.Init();
    inventory.CheckAndInitCache();
  });
  Player().RuneInventoryRoammingData.Update([](RuneInventoryRoammingData& runes) {
    runes.Items.clear();
    runes.ItemEquiped.clear();
    runes.Init();
  });
}

void AddGifts(UICheat& panel) {
  // Filled from the same enums that AddItem reads back through Chosen, so the types on both sides
  // must match.
  panel.SetOptions<ItemType>("DropdownItemType");
  panel.SetOptions<ItemRarity>("DropdownCurrencyRarity");
  panel.OnPress("buttonAddItem", [&panel] { AddItem(panel); });
  panel.OnPress("buttonUnlockAll", UnlockAll);
  panel.OnPress("buttonAddLevelAccount", [] { AddAccountLevels(1); });
  panel.OnPress("buttonTest", [] {
    AddAccountLevels(20);
    SkipTut();
  });
  panel.OnPress("buttonAddLevelBattlePass", [] {
    ++Player().BattlePassRoammingData->Level;
    Bus::Publish(ChangeCurrency{});
  });
  panel.OnPress("buttonUnlockBundle", [] {
    // Stamps the stored bundles with the current time; the loop needs the reference, as a copy
    // would leave the shop unchanged.
    for (BundleUserData& bundle : Player().ShopRoammingData->Bundles) {
      bundle.timeTrigger = TimeManager::Instance().NowInSeconds();
    }
  });
  panel.OnPress("buttonUnlockMap", [] {
    Player().CampaignRoammingData.Update(
        [](CampaignRoammingData& campaign) { campaign.WorldUnlock = GameSetup::Instance()->WorldUnlock; });
    Bus::Publish(OnRefreshMainMenu{});
  });
  panel.OnPress("buttonAddWorldGoldMine", [] {
    Player().GoldMineRoammingData.Update([](GoldMineRoammingData& mine) { ++mine.worldIdCanplay; });
  });
}

void AddMasteryAndQuests(UICheat& panel) {
  panel.SetOptions<MasteryType>("dropdownMastery");
  panel.OnPress("buttonAddlevelMastery", [&panel] {
    Player().MasteryRoamingData.Update([&](MasteryRoamingData& mastery) {
      ++mastery.GetMasteryItemUserData(panel.Chosen<MasteryType>("dropdownMastery")).Level;
    });
  });
  panel.OnPress("buttonClearMastery", ClearMastery);
  panel.OnPress("buttonClearArtifact", ClearArtifacts);

  panel.SetOptions<QuestType>("dropdownQuest");
  panel.OnPress("buttonCompleteQuest", [&panel] {
    Quests().Trigger(panel.Chosen<QuestType>("dropdownQuest"), static_cast<int>(kPlenty), {}, /*canSave=*/true,
                     panel.TypedNumber("InputFieldQuest"));
  });
  panel.OnPress("buttonCompleteQuestDice", [&panel] {
    Quests().EventDice.Trigger(panel.Chosen<QuestType>("dropdownQuest"), panel.TypedNumber("InputFieldQuestCount"), {},
                               panel.TypedNumber("InputFieldQuest"));
    // The dice trigger is not given a save flag, unlike the quest trigger above, so the record is
    // saved explicitly.
    Player().QuestRoammingData.Save();
  });
  panel.OnPress("buttonClearQuest", ClearQuests);
}

void AddSave(UICheat& panel) {
  panel.OnPress("buttonSaveData", [] { Player().SaveAll(); });
  panel.OnPress("buttonSkipTutorial", [] {
    // Comes before the scene change, so the lesson is already marked and saved when the menu
    // loads.
    SkipTut();
    PopupUtility::LoadMenuScene().Forget();
  });
  panel.OnPress("buttonSkipTutFeature", [] { Player().FeatureTutorialRoamingData->SkipAllTutorial(); });
  panel.OnPress("buttonCleanCurrency", [] {
    Player().CurrencyRoammingData.Update([](CurrencyRoammingData& currencies) { currencies.Reset(); });
    Bus::Publish(ChangeCurrency{});
  });
  panel.OnPress("buttonCleanCampaign", [] {
    Player().CampaignRoammingData.Update([](CampaignRoammingData& campaign) { campaign.Reset(); });
    Bus::Publish(OnRefreshMainMenu{});
  });
  panel.OnPress("buttonCleanEquipment", ClearEquipment);
  panel.OnPress("buttonClearLevelSlot", [] {
    Player().InventoryRoammingData.Update([](InventoryRoammingData& inventory) { inventory.ClearSlot(); });
  });
  panel.OnPress("buttonClearHero",
                [] { Player().HeroRoammingData.Update([](HeroRoammingData& heroes) { heroes.ClearAll(); }); });
  panel.OnPress("buttonCleanData", [] { CleanData().Forget(); });
  panel.OnPress("buttonCleanDataSkipTut", CleanDataSkipTut);
}

}  // namespace

ItemList UICheat::Everything() {
  ItemList items;
  // The id comes last here, though BaseItem takes it first, so that plain currencies can leave it
  // out and get 0.
  const auto add = [&](ItemType type, int64_t quantity, int id = 0) {
    items.push_back(std::make_shared<BaseItem>(id, quantity, type));
  };
  const auto addMany = [&](ItemType type, int64_t quantity, int count) {
    // Ids run from 0 to count - 1, so a count of 6 gives 0 to 5.
    for (int id = 0; id < count; ++id) add(type, quantity, id);
  };
  using enum ItemType;
  for (const ItemType type : {Coin, Gem, Energy, Ticket, EventDiceCurrency1}) add(type, kPlenty);
  add(GachaKey, kPlenty, 7);
  add(ExchangeShop, kPlenty);
  addMany(EquipmentShard, kPlenty, 6);
  // One of each piece in the tables, unlike the currencies, as every entry is a separate item to
  // own.
  for (const auto& equipment : DataLab::GetAll<BaseEquipment>()) add(Equipment, 1, equipment->DbKey());

  addMany(HeroElement, kPlenty, 6);
  addMany(GachaKey, 99'999, 5);
  add(HeroMedal, kPlenty);
  // Uses positions as ids: 12 heroes give shards for 0 to 11. A hero whose id lies outside that
  // run would get none.
  addMany(HeroShard, 99'999, static_cast<int>(ConfigUtils::GetDatabase<HeroCollection>()->heroes.size()));
  add(DragonScale, 999'999);
  add(ExpAccount, kPlenty);
  for (const auto artifact : KnownArtifacts()) add(ArtifactShard, 999'999, static_cast<int>(artifact));
  // GachaKey is added in three places with separate ids: 7 near the top, 0 to 4 in the middle and
  // 9 here.
  add(GachaKey, 999'999, 9);
  return items;
}

// Sets the world outright, so a lower number takes worlds away again. The room goes back to 0, so
// that no room reached in another world is carried over.
void UICheat::UnlockWorld(int world) {
  Player().CampaignRoammingData.Update([&](CampaignRoammingData& campaign) {
    campaign.WorldUnlock = world;
    campaign.roomId = 0;
  });
}

void UICheat::CleanTimeEnergy() {
  // Moves just the cooldown's time stamp to the present second; the amount of energy is not
  // changed here.
  Player().CurrencyRoammingData.Update(
      [](CurrencyRoammingData& currencies) { currencies.TimeCooldowEnergy = TimeManager::Instance().NowInSeconds(); });
}

void AddPlayerCheats(UICheat& panel) {
  AddGifts(panel);
  AddMasteryAndQuests(panel);
  AddSave(panel);
}
