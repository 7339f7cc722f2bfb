/*
 * Fills a reel with one entry for each row of the blessings table, in table order, then starts it
 * towards the blessing that the caller has chosen. The entries fetch their pictures only when a
 * cell of the reel asks for them, and the caller hears of the landing through `onEnd`.
 */
#include "meta/wheels/blessing_reel.h"

#include "config/core/config_utils.h"
#include "config/stage_events/stage_event_table.h"
#include "meta/wheels/jackpot_slot_controller.h"
#include "ui/framework/icons/sprites.h"

namespace {

const auto& Blessings() { return ConfigUtils::GetDatabase<GameEventStageScriptableObject>()->ValkyrieBoon; }

}  // namespace

Task<Sprite> ValkyrieLuckyWheelItem::GetIcon() const {
  // The row is found by its id here, not by its place, and its name completes the sprite's: a row
  // named "A" shows "Event_A".
  return Utils::GetSpriteAtlasBoon("Event_" + RequireRow(Blessings(), &ValkyrieBoonConfig::id, Id).name);
}

Task<Sprite> ValkyrieLuckyWheelItem::GetFrameBackground() const { return Utils::GetSpriteRarityITem(ItemRarity::Epic); }

void BlessingReel::Spin(int blessingId, int phases, std::function<void()> onEnd) {
  std::vector<LuckyWheelItemPtr> entries;
  for (const ValkyrieBoonConfig& row : Blessings()) entries.push_back(std::make_shared<ValkyrieLuckyWheelItem>(row.id));
  reel->SetUp(std::move(entries));
  // A blessing's id is its place in the table.
  reel->StartJackpot(blessingId, phases, std::move(onEnd)).Forget();
}

REGISTER_COMPONENT(BlessingReel)
