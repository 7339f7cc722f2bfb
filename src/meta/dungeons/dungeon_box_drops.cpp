/*
 * Draws the contents of dungeon boxes and keeps equipment and hero shards from dropping twice. A
 * draw marks the run at once, while the event's record is marked only when OnPaid finds such an
 * item among the rewards. CanDropSpecial consults both marks before each draw.
 */
#include "meta/dungeons/dungeon_box_drops.h"

#include <algorithm>

#include "combat/actors/hero.h"
#include "config/core/config_utils.h"
#include "config/modes/weekly_event_table.h"
#include "domain/player/player_data.h"
#include "domain/records/event_record.h"
#include "foundation/logging/debug.h"
#include "meta/dungeons/dungeon_pool.h"
#include "platform/text/format.h"

static WeeklyEventUserData& RecordOf(int eventId) {
  return PlayerData::Manager().EventRoammingData->GetWeeklyEvent(eventId);
}

// The run's own mark bridges the time between a draw and its payment, when the record still says
// nothing.
bool DungeonBoxDrops::CanDropSpecial() const {
  return !hasDroppedSpecial && !RecordOf(eventId).IsDropedSpecialItem(difficulty);
}

void DungeonBoxDrops::OnPaid(const ItemList& rewards) {
  // A run that drew a special item but is not paid one leaves the record open, so the item can
  // still come in a later run.
  if (!hasDroppedSpecial || std::ranges::none_of(rewards, ComesOnlyOnce)) return;
  RecordOf(eventId).GetDifficulty(difficulty).IsDropedSpecialItem = true;
  PlayerData::Manager().EventRoammingData.Save();
}

ItemPtr DungeonBoxDrops::DrawFrom(const GachaBoxConfig& box, const Ref<Hero>&) {
  const bool canDropSpecial = CanDropSpecial();
  ItemPtr item = Draw(box.GetRandomDungeon(canDropSpecial));
  if (!item) return nullptr;
  if (ComesOnlyOnce(item)) {
    WeeklyEventUserData& event = RecordOf(eventId);
    // It is not saved, so a run that did not begin on the event's screen finds none.
    const auto* dungeon = ConfigUtils::GetDatabase<WeeklyEventScriptableObject>()->GetWeeklyEvent(eventId);
    // An EquipmentReward that is already there is kept, and without the event's table none is
    // chosen.
    if (!event.EquipmentReward && dungeon) {
      event.EquipmentReward = ChosenEquipment(event, dungeon->worldId, difficulty);
    }
    event.ValidateEquipmentReward(item);
    item = item->Clone();
    hasDroppedSpecial = true;
  }
  Debug::Log(Format("{0} {1} canDropItemSpecial {2}: {3}", eventId, difficulty, canDropSpecial, *item));
  return item;
}
