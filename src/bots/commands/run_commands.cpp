// Commands with which a playtest sets up what it wants to see in a run.

#include "combat/actors/hero.h"
#include "combat/attributes/agent_attributes.h"
#include "combat/vitals/agent_vitals.h"
#include "config/stage_events/stage_event_table.h"
#include "domain/messages/battle_messages.h"
#include "domain/messages/boon_messages.h"
#include "domain/messages/item_messages.h"
#include "domain/player/player_data.h"
#include "domain/records/inventory_record.h"
#include "domain/records/rune_inventory_record.h"
#include "domain/rewards/inventory_operations.h"
#include "gameplay/battle/battle_manager.h"
#include "gameplay/modes/campaign/campaign_game_controller.h"
#include "gameplay/modes/map_test/map_editor_game_controller.h"
#include "platform/core/bus.h"
#include "platform/playtest/playtest.h"
#include "platform/playtest/playtest_command.h"
#include "platform/scene/scenes.h"
#include "ui/battle/current_battle.h"

namespace {

/// A member of the enumeration, by its name.
template <class Kind>
Kind Named(CommandWords& words, std::string_view what) {
  // The word is used up even if it names nothing. The second parameter serves the message alone,
  // as in "there is no rarity Shiny".
  const std::string name = words.Word();
  if (const auto kind = ParseEnum<Kind>(name)) return *kind;
  throw PlaytestFailure(fmt::format("there is no {} {}", what, name));
}

ItemRarity Rarity(CommandWords& words) { return Named<ItemRarity>(words, "rarity"); }

// Lets the game run until the controller is past loading, and fails if that does not come about.
// The manager may be there before its controller, so both are tested before the phase is read.
void AwaitFirstRoom(Playtest& playtest) {
  const auto hasStarted = [] {
    const Ref<BattleManager> battle = CurrentBattle::Manager();
    return battle && battle->Controller() && battle->Controller()->Phase() > RunPhase::Loading;
  };
  if (!playtest.RunUntil(hasStarted)) throw PlaytestFailure("there is no run");
}

}  // namespace

PLAYTEST_COMMAND(Wear, "wear RARITY KEY...", "before a run: gives the player equipment, and puts it on") {
  InventoryRoammingData& inventory = *PlayerData::Manager().InventoryRoammingData;
  // The rarity is read once and holds for all the keys after it: with two keys, the player gets
  // two pieces of the same rarity.
  for (const ItemRarity rarity = Rarity(words); !words.AtEnd();) {
    const auto item = inventory.AddItem(words.Whole());
    // Set before the cache, the equipping and the messages, so that all of them see the piece with
    // its final rarity.
    item->rarity = rarity;
    inventory.AddItemCache(*item);
    PlayerDataInventoryExtension::DoEquip(*item);
    Bus::Publish(EquipAccessory{item});
    Bus::Publish(ChangeStageItemState{item});
  }
}

PLAYTEST_COMMAND(Socket, "socket RARITY RUNE...", "before a run: gives the player runes, and sockets them") {
  for (const ItemRarity rarity = Rarity(words); !words.AtEnd();) {
    const auto rune = PlayerData::Manager().RuneInventoryRoammingData->AddItem(words.Whole());
    // As with equipment, the rarity comes first, so that neither the socketing nor the message
    // meets the rune without it.
    rune->rarity = rarity;
    PlayerDataInventoryExtension::DoEquipRune(*rune);
    Bus::Publish(ChangeStageRuneState{rune});
  }
}

PLAYTEST_COMMAND(Sturdy, "sturdy", "in a run: gives the hero a million health, to watch what he is up against") {
  constexpr float kHealth = 1e6f;
  AwaitFirstRoom(playtest);
  const Ref<Hero> hero = CurrentBattle::GetHero();
  // The maximum goes up before the health, which would otherwise lie far above it.
  hero->attributes->OverrideBase(AttributeType::HealthMax, kHealth);
  hero->vitals->SetHealth(kHealth);
}

PLAYTEST_COMMAND(Strength, "strength ATTACK HEALTH", "in a run: makes the hero as strong as he is on a later day") {
  AwaitFirstRoom(playtest);
  const Ref<Hero> hero = CurrentBattle::GetHero();
  // Adds what is missing to the wanted value: with an attack of 120 and a wanted 500, the modifier
  // adds 380. A lower wish gives a negative modifier. Each call uses up one word, so attack has to
  // be raised before health.
  const auto raise = [&](AttributeType attribute, float now) {
    const float more = static_cast<float>(words.Number()) - now;
    hero->attributes->AttachModifier(MakeModifier(attribute, MathOperation::Add, more, "playtest"), /*isUI=*/true);
  };
  raise(AttributeType::Attack, hero->attributes->GetAttack());
  raise(AttributeType::HealthMax, hero->attributes->GetMaxHealth());
  // The maximum is read again here, since the modifier has just changed it, and the hero starts
  // with full health.
  hero->vitals->SetHealth(hero->attributes->GetMaxHealth());
}

PLAYTEST_COMMAND(GiveBoon, "boon ID...", "in a run: gives the hero boons") {
  AwaitFirstRoom(playtest);
  while (!words.AtEnd()) {
    // Not awaited, so the command may return before the handlers of a boon are through.
    Bus::PublishAsync(BoonSelected{.BoonId = words.Whole(), .agent = CurrentBattle::GetHero()}).Forget();
  }
}

PLAYTEST_COMMAND(Figure, "figure KIND", "in a campaign run: brings the figure of a stage event, such as Devil") {
  AwaitFirstRoom(playtest);
  const auto kind = Named<EEventInGame>(words, "figure");
  // The cast gives nothing in the other modes, which is how they are told apart.
  const auto campaign = CurrentBattle::Manager()->Controller().As<CampaignGameController>();
  if (!campaign) throw PlaytestFailure("only a campaign run has figures");
  campaign->SpawnEvent(kind);
}

PLAYTEST_COMMAND(NextRoom, "next-room", "in a run: leaves the room as it is, and waits for the next") {
  AwaitFirstRoom(playtest);
  bool hasStarted = false;
  Subscriptions waiting;
  // Subscribed before the message goes out, so that a room which starts at once is not missed. The
  // handler writes to a local that is declared before `waiting`, and so outlives the subscription.
  waiting += Bus::Subscribe<OnRoomStarted>([&] { hasStarted = true; });
  Bus::Publish(NextMap{});
  if (!playtest.RunUntil([&] { return hasStarted; })) throw PlaytestFailure("no further room starts");
}

PLAYTEST_COMMAND(MapMods, "map-mods [TEAM ID]...", "in the scene QuickModifiers: the modifiers of the coming rooms") {
  const Ref<MapModifierTrial> trial = Scenes::FindComponent<MapModifierTrial>();
  if (!trial) throw PlaytestFailure("only the scene QuickModifiers lays map modifiers");
  // Leaves exactly one room with an empty list, whatever was there before. Without further words,
  // that room has no modifiers; otherwise each pair is read as team first, then identifier.
  trial->rooms.assign(1, {});
  while (!words.AtEnd()) trial->rooms[0].push_back({words.Whole(), words.Word()});
}
