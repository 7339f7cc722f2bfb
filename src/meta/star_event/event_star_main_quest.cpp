/*
 * Runs the milestone ladder of a star event: builds it from the config, measures it against the
 * stardust in the wallet, pays the rewards and starts the next round. The milestones hold no
 * progress themselves, but read the claim from the record and the balance from the wallet each
 * time. A claim is marked, paid, followed by Refresh and then saved. Refresh either sorts the list
 * or, once all is claimed, replaces it through Init, so a caller must not count on the list
 * staying the same across a claim.
 */
#include "meta/star_event/event_star_main_quest.h"

#include <algorithm>

#include "config/core/config_constants.h"
#include "config/core/config_utils.h"
#include "config/core/item_texts.h"
#include "config/live_events/star_table.h"
#include "config/rewards/reward_lists.h"
#include "domain/player/player_data.h"
#include "domain/records/currency_record.h"
#include "domain/records/event_star_record.h"
#include "domain/rewards/reward_lists.h"
#include "domain/rewards/rewards.h"
#include "services/analytics/analytics_sources.h"

namespace {

auto& Records() { return PlayerData::Manager().EventStarRoammingData; }

/// First what can be claimed, last what has been; the nearest to its goal first among the others.
auto PlaceOf(const std::shared_ptr<EventStarMainQuestRuntime>& quest) {
  const int group = quest->CanClaim() ? 0 : quest->IsClaimed() ? 2 : 1;
  // Tuples sort upwards, so the share is negated to put the larger first. With 50 stardust,
  // milestones of 100 and 200 give (1, -0.5, 0) and (1, -0.25, 1), and the first one leads.
  return std::tuple(group, -quest->GetPercentage(), quest->Index);
}

}  // namespace

ValueUserData& EventStarMainQuestRuntime::UserData() const {
  return Records()->GetEvent(Type).GetMainQuestUserData(Index);
}

int64_t EventStarMainQuestRuntime::Balance() const {
  return PlayerData::Manager().CurrencyRoammingData->GetQuantityCurrency(ItemType::EventStarShard,
                                                                         static_cast<int>(Type));
}

bool EventStarMainQuestRuntime::IsClaimed() const { return UserData().value > 0; }

// Claiming does not spend stardust, so 200 of it makes milestones of 100 and 200 claimable
// together.
bool EventStarMainQuestRuntime::CanClaim() const { return !IsClaimed() && Balance() >= Database.Milestone; }

ItemList EventStarMainQuestRuntime::GetRewards() const { return Utils::ConvertBaseItem(Database.Rewards); }

float EventStarMainQuestRuntime::GetPercentage() const {
  // Caps the share at 1 and, as long as the balance is not negative, keeps a milestone of 0 away
  // from the division.
  if (IsClaimed() || Balance() >= Database.Milestone) return 1;
  return static_cast<float>(Balance()) / static_cast<float>(Database.Milestone);
}

std::string EventStarMainQuestRuntime::GetProgressText() const {
  // The balance is not capped here: 150 stardust for a milestone of 100 reads 150/100.
  return Format("{0}/{1}", Balance(), Database.Milestone);
}

std::string EventStarMainQuestRuntime::GetDescription() const {
  const ItemPtr shard = MakeItem(ItemType::EventStarShard, 1, static_cast<int>(Type));
  return LocalizeUtils::GetLocalizeQuest("eventstar_main_quest_desc",
                                         {Database.Milestone, LocalizeUtils::GetTitle(*shard)});
}

void EventStarMainQuestRuntime::MarkClaimed() const { UserData().Claim(); }

void EventStarMainQuestRuntime::Claim(bool canShowPopup) {
  const auto keep = shared_from_this();  // The last claim of a round replaces all milestones.
  // Marked before the payment, so whatever reacts to the rewards already finds the milestone
  // claimed.
  MarkClaimed();
  Utils::AddRewards(GetRewards(),
                    Format(ZQAnalyticsServiceSource::event_star_main_quest_item, EnumSnakeName(Type), Index),
                    {.showPopup = canShowPopup});
  if (OnClaimed) OnClaimed();
  Records().Save();
}

void EventStarMainQuestController::Init() {
  MainQuests.clear();
  const auto& ladders = ConfigUtils::GetDatabase<EventStarScriptableObject>()->MainQuest;
  const size_t position = static_cast<size_t>(type);
  // The type serves as position in the table. One past the end leaves the ladder empty, and so
  // does a negative one, which turns into a huge unsigned number.
  if (position >= ladders.size()) return;
  for (const EventStarMainQuestMiletoneConfigs& row : ladders[position].Configs) {
    // The index is the place in the config, which the record uses as key. It stays the same when
    // sorting moves the milestone within the list.
    const int index = static_cast<int>(MainQuests.size());
    MainQuests.push_back(std::make_shared<EventStarMainQuestRuntime>(index, type, row));
    MainQuests.back()->OnClaimed = [this] { Refresh(); };
  }
  Refresh();
}

void EventStarMainQuestController::Refresh() {
  const bool isComplete = std::ranges::all_of(MainQuests, [](const auto& quest) { return quest->IsClaimed(); });
  if (!isComplete) {
    std::ranges::sort(MainQuests, {}, PlaceOf);
    return;
  }

  EventStarSeasonUserData& season = Records()->GetEvent(type);
  // An empty ladder counts as complete above, so it must stop here before its highest milestone is
  // sought. With a maximum of 3 rounds, a counter of 0 or 1 goes on, while at 2 the last round
  // stays claimed.
  if (MainQuests.empty() || season.CurrentLoopMainQuests + 1 >= ConfigConstants::EventStarMaxMainQuestLoop) return;
  // Sought over the whole list, since the order is that of display, and read before Init replaces
  // the milestones. With a highest of 500, a balance of 620 leaves 120 for the next round.
  const int highest =
      std::ranges::max(MainQuests, {}, [](const auto& quest) { return quest->Database.Milestone; })->Database.Milestone;
  Records().Update([&](EventStarRoammingData&) {
    ++season.CurrentLoopMainQuests;
    season.MainQuests.clear();
  });
  PlayerData::Manager().CurrencyRoammingData.Update([&](CurrencyRoammingData& wallet) {
    const int id = static_cast<int>(type);
    wallet.SetCurrency(ItemType::EventStarShard, wallet.GetQuantityCurrency(ItemType::EventStarShard, id) - highest,
                       id);
  });
  // Init calls Refresh in turn, which only sorts this time, because the claims were cleared above.
  Init();
}

bool EventStarMainQuestController::CanClaimMainQuest() const {
  return std::ranges::any_of(MainQuests, [](const auto& quest) { return quest->CanClaim(); });
}

void EventStarMainQuestController::ClaimAll(const std::function<void()>& onClaimed) {
  ItemList rewards;
  for (const auto& quest : MainQuests) {
    if (!quest->CanClaim()) continue;
    // Marks without calling OnClaimed, which would sort or replace the list in the middle of this
    // loop. Refresh runs once, after the joint payment.
    quest->MarkClaimed();
    std::ranges::copy(quest->GetRewards(), std::back_inserter(rewards));
  }
  if (rewards.empty()) return;
  Utils::AddRewards(Utils::CombineBaseItem(rewards), ZQAnalyticsServiceSource::event_star_main_quest_claim);
  Refresh();
  if (onClaimed) onClaimed();
  Records().Save();
}
