/*
 * Decides when the badges of the weekly dungeons light up: for an event not yet seen, or for a
 * milestone reward that is reached but not claimed. Each rule pairs a badge type and a feature
 * with a test, and the ids carried by the badge narrow that test to one event or one difficulty.
 * The tests read the schedule and the player's record afresh on each call, and answer no until the
 * schedule has loaded.
 */
#include <algorithm>
#include <array>

#include "config/core/config_utils.h"
#include "config/modes/dungeon_table.h"
#include "config/modes/weekly_event_table.h"
#include "domain/player/player_data.h"
#include "domain/records/event_record.h"
#include "server/title/server_manager.h"
#include "ui/framework/badges/badge_rules.h"
#include "ui/framework/badges/ui_noti.h"

namespace {

// The position here is also the index of the claim counter. The shares must agree with
// UIWeeklyEvent::CanClaim, or a badge would point to a reward that the view does not let the
// player take.
constexpr float kMilestones[] = {0.5f, 1};  // shares of the event's rooms

const WeeklyEventConfigServer& Schedule() { return ServerManager::Instance()->WeeklyEvent; }

bool HasRewardAvailable(int eventId, WorldDifficultyType difficulty) {
  const WeeklyEventConfig* event = ConfigUtils::GetDatabase<WeeklyEventScriptableObject>()->GetWeeklyEvent(eventId);
  if (!event) return false;
  const auto rooms =
      std::ssize(ConfigUtils::GetDatabase<DungeonScriptableObject>()->GetCampaignData(event->worldId)->rooms);
  WeeklyEventUserData& record = PlayerData::Manager().EventRoammingData->GetWeeklyEvent(eventId);
  // Dividing by one less than the number of rooms makes the last index count as 1: with 21 rooms,
  // a value of 10 gives 0.5 and reaches the first milestone, and 20 reaches both.
  const float progress = float(record.GetRoomId(static_cast<int>(difficulty)).value) / float(rooms - 1);
  for (int index = 0; index < std::ssize(kMilestones); ++index) {
    const bool isClaimed = record.GetDifficulty(difficulty).GetCanClaimed(index).value != 0;
    if (!isClaimed && progress >= kMilestones[index]) return true;
  }
  return false;
}

bool HasAnyRewardAvailable(int eventId) {
  using enum WorldDifficultyType;
  return std::ranges::any_of(std::array{Easy, Medium, Hard, Nightmare},
                             [=](WorldDifficultyType difficulty) { return HasRewardAvailable(eventId, difficulty); });
}

/// Looks at the badge's event, or at all that run now. One that ended before it was played stays new in the record.
auto AnyEvent(bool (*test)(int eventId)) {
  return [test](const UINoti& badge) {
    if (!Schedule().IsLoadedEventConfig()) return false;
    if (badge.id >= 0) return test(badge.id);
    return std::ranges::any_of(Schedule().GetWeeklyEventActive(),
                               [test](const WeeklyEvent& event) { return test(event.EventId); });
  };
}

/// One that has just begun has no record yet, and is new all the same.
bool IsNew(int eventId) { return PlayerData::Manager().EventRoammingData->GetWeeklyEvent(eventId).IsNew; }

const BadgeRules kBadges{
    {NotiType::DungeonEvent_NewEvent, EFeature::WeeklyEvent, AnyEvent(IsNew)},
    {NotiType::DungeonEvent_Rewards, EFeature::WeeklyEvent, AnyEvent(HasAnyRewardAvailable)},
    {NotiType::DungeonEvent_Rewards_Difficult, EFeature::WeeklyEvent,
     [](const UINoti& badge) {
       if (!Schedule().IsLoadedEventConfig()) return false;
       // A negative id2 means no particular difficulty, so the four are checked in turn.
       return badge.id2 < 0 ? HasAnyRewardAvailable(badge.id)
                            : HasRewardAvailable(badge.id, WorldDifficultyType{badge.id2});
     }},
};

}  // namespace
