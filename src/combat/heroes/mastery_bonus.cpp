/*
 * Turns the saved mastery levels into figures, with or without the boost, and keeps the time at
 * which the boost ends. Callers choose which boost counts: the clock's through IsBoostRunning(),
 * or the run's through IsRunBoosted(). Both lead through EffectiveLevel() to StatAt().
 */
#include "combat/heroes/mastery_bonus.h"

#include <algorithm>

#include "combat/vitals/agent.h"
#include "config/core/config_utils.h"
#include "config/setup/game_setup.h"
#include "domain/player/player_data.h"
#include "domain/records/mastery_record.h"
#include "domain/records/periods_record.h"
#include "domain/records/user_models.h"
#include "domain/run/hero_data_configuration.h"
#include "domain/time/time_manager.h"
#include "domain/time/until_date.h"

namespace {

constexpr const char* kBoost = "mastery boost";

}  // namespace

namespace MasteryBonus {

// More than a query: it also hands the end time to Periods with a limit of now plus the seconds
// granted, and closes the period once the end has passed.
bool IsBoostRunning() {
  const int64_t now = TimeManager::Instance().NowInSeconds();
  MasteryRoamingData& masteries = *PlayerData::Manager().MasteryRoamingData;
  Periods::PullBack(kBoost, masteries.timeBoots, now + masteries.boostSeconds);
  const bool isRunning = now < masteries.timeBoots;
  if (!isRunning) Periods::End(kBoost);
  return isRunning;
}

void Boost(int64_t seconds) {
  if (!IsBoostRunning()) {
    Periods::Start(kBoost);
    // The total starts afresh with a new boost, or seconds from an earlier one would loosen the
    // limit in IsBoostRunning().
    PlayerData::Manager().MasteryRoamingData->boostSeconds = 0;
  }
  PlayerData::Manager().MasteryRoamingData.Update([=](MasteryRoamingData& masteries) {
    masteries.boostSeconds += seconds;
    // A running boost is prolonged from its end, a finished one from now. At 1000, with an end of
    // 1300, 600 more seconds give 1900; with an end of 800 they give 1600.
    masteries.timeBoots = std::max(masteries.timeBoots, TimeManager::Instance().NowInSeconds()) + seconds;
  });
}

Task<> AfterBoost(std::function<void()> refresh, CancelToken token) {
  if (!IsBoostRunning()) co_return;
  co_await UntilDate(PlayerData::Manager().MasteryRoamingData->timeBoots, token);
  refresh();
}

bool IsRunBoosted() { return GameSetup::IsInstanceValid() && GameSetup::Instance()->IsBootMastery; }

int EffectiveLevel(MasteryType type, bool isBoosted) {
  const int level = PlayerData::Manager().MasteryRoamingData->GetMasteryItemUserData(type).Level;
  // A mastery never raised stays at 0 even under a boost, whereas level 3 becomes 4.
  if (level < 1) return 0;
  return isBoosted ? level + 1 : level;
}

int LevelIn(const UserModels& record, MasteryType type) {
  const auto& masteries = record.Inventory.Materies;
  const auto entry = std::ranges::find(masteries, static_cast<int>(type), &UserValueData::idKey);
  return entry == masteries.end() ? 0 : std::max(0, entry->value);
}

float StatAt(MasteryType type, int level) {
  // The table counts from 0, so level 1 reads entry 0.
  return ConfigUtils::GetDatabase<MasteryScriptableObject>()->GetStat(type, level - 1);
}

float Stat(MasteryType type, bool isBoosted) { return StatAt(type, EffectiveLevel(type, isBoosted)); }

float StatOf(const Ref<IAgent>& hero, MasteryType type) {
  const Ref<IHeroDataConfiguration> setup = hero.As<IHeroDataConfiguration>();
  const auto record = setup ? setup->GetHeroDataConfiguration().Record : nullptr;
  // A hero with a stored record is judged by that record alone; the player's levels and boost
  // apply only to one without it.
  return record ? StatAt(type, LevelIn(*record, type)) : Stat(type, IsRunBoosted());
}

Worth InRun(MasteryType type) {
  const MasteryItemData* mastery = ConfigUtils::GetDatabase<MasteryScriptableObject>()->GetMasteryItemData(type);
  if (!mastery) return {};
  const float stat = Stat(type, IsRunBoosted());
  // Any operation but Add is taken as a percentage, so a figure of 20 becomes a share of 0.2.
  return mastery->operation == MathOperation::Add ? Worth{.flat = stat} : Worth{.share = stat / 100};
}

}  // namespace MasteryBonus
