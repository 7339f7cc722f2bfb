/*
 * Loads the back end's rules and turns them, for a given moment, into the event documents of the
 * title data. Recurring periods are expanded into dated lists counted from the calendar's start,
 * while season configs get their current season and next change filled in. Load must come first,
 * since TitleDataAt works only on what the rules already hold.
 */
#include "backend/backend_rules.h"

#include "config/modes/tower_table.h"
#include "platform/assets/asset_check.h"
#include "platform/core/global.h"
#include "server/title/weekly_schedule.h"

namespace {

constexpr int kDaysListed = 180;

struct RivalList {
  std::vector<BoardRival> rivals;
  FIELDS(RivalList, rivals)
};

// Copies only the BaseEvent part of each period. The variant in ConfigId would be lost with the
// rest, so it goes to `complete`, which may put it in a field of the richer type.
template <class Period>
std::vector<Period> Listed(const std::vector<BaseServerData>& periods, auto complete) {
  std::vector<Period> listed;
  for (const BaseServerData& period : periods) {
    static_cast<BaseEvent&>(listed.emplace_back()) = period;
    complete(listed.back(), period.ConfigId);
  }
  return listed;
}

}  // namespace

ASSET_CHECK(BackendRules) {
  // Building the title data also expands each recurring period, so a bad calendar throws here too.
  check.Try([] { BackendRules::Load().TitleDataAt(DateTime::UtcNow()); });
}

void RecurringPeriod::AfterLoad() {
  // With both at 0 the periods follow each other without a gap from the calendar's start.
  if (Global<EventRests>().areSkipped) every = from = 0;
}

std::vector<BaseServerData> RecurringPeriod::Around(DateTime start, DateTime now) const {
  const int cycle = every > 0 ? every : days;
  // Must precede the divisions below: days of 0 with every at 0 would make the cycle 0, and
  // variants of 0 would break the remainder.
  if (days < 1 || days > cycle || from < 0 || variants < 1)
    throw std::invalid_argument("A period of the back end's calendar lacks days or variants, or overlaps the next");
  const DateTime first = start.AddDays(from);
  // Before the first opening this stays at season 0. With days 3, every 10 and from 2, day 25
  // gives 23 / 10 = 2, the period that opens on day 22 and ends on day 25; with 3 variants it uses
  // variant 2.
  const int current = std::max(0, (now - first).Days() / cycle);
  std::vector<BaseServerData> periods;
  for (int season = current; season <= current + kDaysListed / cycle; ++season) {
    const DateTime opening = first.AddDays(season * cycle);
    periods.push_back({{season + 1, opening, opening.AddDays(days), true}, season % variants});
  }
  return periods;
}

BackendRules BackendRules::Load() {
  BackendRules rules;
  Assets::ReadInto("backend/rules", rules);
  // The rivals have a file of their own and are not among the rules' FIELDS, so they are moved in
  // by hand.
  RivalList list;
  Assets::ReadInto("backend/rivals", list);
  rules.rivals = std::move(list.rivals);
  const auto tower = Assets::Load<TowerScriptableObject>("Data-TowerScriptableObject-Tower-TowerMapLayout.asset");
  rules.towerWorlds = static_cast<int>(std::ssize(tower->TowerWorlds));
  rules.keys = AzureFunctionSettings::Instance();
  rules.arena = Assets::Load<ArenaPvPConfig>("Data-ArenaPvPConfig-ArenaPvPConfig-Slot.asset");
  return rules;
}

TitleData BackendRules::TitleDataAt(DateTime now) const {
  const auto around = [&](const RecurringPeriod& period) { return period.Around(calendarStart, now); };
  const auto text = [](const auto& document) { return ToJson(document).Dump(); };
  // The hero banner's season picks its hero from a table, so it comes round again.
  const auto banners =
      Listed<BaseEvent>(around(heroBanner), [](BaseEvent& banner, int variant) { banner.SeasonId = variant; });
  const auto passes = Listed<BattlePass>(around(battlePass), [&](BattlePass& pass, int) { pass.ServerTime = now; });
  const auto stars =
      Listed<EventStarConfig>(around(star), [](EventStarConfig& event, int variant) { event.ID = variant; });
  return {
      {"HeroEventBanner", text(HeroEventBanner{banners})},
      {"EquipmentEventSetBanner", text(equipmentBanners)},
      {"BattlePass", text(ListBattlePass{passes})},
      {"NewWeeklyEvent", text(WeeklyEventsAt(weeklyEvents, now))},
      {"EventDice", text(ListBaseServerData{around(dice)})},
      {"BossRaid", text(SeasonsAt(bossRaidSeasons, now))},
      {"EventLottery", text(ListBaseServerData{around(lottery)})},
      {"EventGoldMineX2", text(ListBaseServerData{around(goldMine)})},
      {"EventSummer", text(ListBaseServerData{around(summer)})},
      {"EventSurvival", text(SeasonsAt(survivalSeasons, now))},
      {"EventStar", text(stars)},
  };
}

// Works on its own copy, so the loaded rules stay unchanged. The date is converted from the cached
// seconds, which must therefore be set before it.
BaseEventSeasonConfigServer SeasonsAt(BaseEventSeasonConfigServer seasons, DateTime now) {
  seasons.SeasonId = seasons.SeasonAt(now.ToUnixSeconds());
  seasons.TimeNextSeasonCache = seasons.GetTimeNextSeason();
  seasons.NextSeasonDate = DateTime::FromUnixSeconds(seasons.TimeNextSeasonCache);
  return seasons;
}
