// The sweep of a weekly dungeon: the pay of a run without the run.

#include <cmath>

#include "combat/attributes/agent_attributes.h"
#include "combat/heroes/hero_controller.h"
#include "config/campaign/world_rewards.h"
#include "config/core/config_utils.h"
#include "config/enums/feature.h"
#include "config/modes/dungeon_table.h"
#include "config/modes/weekly_event_table.h"
#include "config/quests/quest_types.h"
#include "domain/player/player_data.h"
#include "domain/records/event_record.h"
#include "domain/rewards/reward_lists.h"
#include "domain/rewards/rewards.h"
#include "meta/dungeons/dungeon_box_drops.h"
#include "meta/quests/quest_manager.h"
#include "meta/weekly_events/weekly_event_view.h"
#include "platform/math/random.h"
#include "services/analytics/analytics_sources.h"
#include "ui/framework/navigation/screen_navigator.h"
#include "ui/framework/popup_utility.h"

// The checks run from the card to the play limit to an earlier win, and payment comes last.
// Nothing is charged for a sweep that is refused, and no reward is given unless PayForPlay
// succeeds.
void UIWeeklyEvent::SweepTask() {
  if (!CheckSwipeCardAvailable()) {
    PopupUtility::ShowToast(sweepNotAvailableKey);
    ScreenNavigator::ContainerManager()->LoadModalAsync("PopupCards", {EFeature::WeeklyEvent}).Forget();
    return;
  }
  if (!MayPlay()) return;
  auto& events = PlayerData::Manager().EventRoammingData;
  // The difficulty now selected must itself be in the list; an entry for another one does not
  // count.
  if (std::ranges::count(events->GetSweepEventUserData(_eventId).Difficulties, _difficultyType) == 0) {
    return PopupUtility::ShowToast(winADifficultyToSweepKey);
  }
  if (!PayForPlay()) return;
  Utils::AddRewards(GenerateSweepReward(), ZQAnalyticsServiceSource::weekly_event_sweep);
  // Comes after payment, which raised CountPlay, so that the plays left are redrawn correctly.
  Refresh();
  questManager->Trigger(QuestType::PlayDungeon, 1);
  MarkSeen();
}

// Walks the rooms in order and adds up what each one pays, then applies the hero's bonuses to the
// totals.
ItemList UIWeeklyEvent::GenerateSweepReward() const {
  const auto dungeons = ConfigUtils::GetDatabase<DungeonScriptableObject>();
  const int world = _weeklyEventConfig->worldId;
  const RoomSlots rooms = dungeons->GetCampaignData(world)->Rooms();
  DungeonBoxDrops boxes(_eventId, _difficultyType);
  boxes.Init(*dungeons->GetGachaWorldConfig(world, _difficultyType), rooms);

  ItemList rewards;
  int64_t exp = 0;
  int64_t coins = 0;
  for (int room = 0; room < std::ssize(rooms); ++room) {
    exp += rooms[room]->accountExp;
    coins += Random::Range(rooms[room]->coinMin, rooms[room]->coinMax + 1);
    // Placed after the sums, so a room without a box still pays its experience and coins.
    if (!rooms[room]->canGachaBox) continue;
    if (const ItemPtr drop = boxes.Open(room, nullptr, /*isForced=*/false)) rewards.push_back(drop);
  }
  // Told of the box drops alone, so it must run before experience and coins join the list.
  boxes.OnPaid(rewards);

  // The attributes are set up before they are read for the bonuses below.
  heroController->InitHeroAttributes();
  const Ref<AgentAttributes> hero = heroController->GetHeroAttributes();
  // The bonus is a percentage and its fraction is cut off: 250 with a bonus of 15 gives 37.5, cut
  // to 37, so 287.
  const auto withBonus = [&](int64_t amount, AttributeType bonus) {
    return amount + static_cast<int64_t>(std::trunc(hero->GetModifiedValue(bonus) * float(amount) / 100));
  };
  rewards.push_back(MakeItem(ItemType::ExpAccount, withBonus(exp, AttributeType::ExpBonus)));
  rewards.push_back(MakeItem(ItemType::Coin, withBonus(coins, AttributeType::CoinBonus)));
  return Utils::CombineBaseItem(rewards);
}
