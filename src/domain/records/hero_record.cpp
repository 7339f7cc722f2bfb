/*
 * Looks up the player's heroes and creates their entries on demand. An entry appears when
 * `GetHeroUserData` is first asked for the hero, so the counts and lists cover just the heroes
 * asked about so far.
 */
#include "domain/records/hero_record.h"

#include <algorithm>
#include <utility>

#include "config/core/config_utils.h"
#include "config/heroes/hero_collection.h"
#include "domain/player/player_data.h"

REGISTER_TYPE(HeroRoammingData)

void HeroUserData::UnTriggerNew() {
  if (std::exchange(IsNew, false)) PlayerData::Manager().HeroRoammingData.Save();
}

void HeroRoammingData::FixData() {
  if (!ConfigUtils::GetDatabase<HeroCollection>()->GetHero(HeroSelected)) HeroSelected = 0;
}

HeroUserData& HeroRoammingData::GetHeroUserData(int id) {
  if (HeroUserData* hero = heros.Find(&HeroUserData::ID, id)) return *hero;
  // The table is read for a new entry alone; a stored hero keeps the stars it has earned.
  const int stars = ConfigUtils::GetDatabase<HeroCollection>()->heroes.at(id).startingStar;
  return heros.push_back({.ID = id, .Star = stars, .IsUnlock = id == 0});
}

int HeroRoammingData::GetUnlockedHeroCount() const {
  return static_cast<int>(std::ranges::count_if(heros, &HeroUserData::IsUnlock));
}

std::vector<HeroUserData*> HeroRoammingData::GetListUnlockedHeroCount() {
  std::vector<HeroUserData*> unlocked;
  for (HeroUserData& hero : heros) {
    // These point into `heros`, so do not hold them across `ClearAll`.
    if (hero.IsUnlock) unlocked.push_back(&hero);
  }
  return unlocked;
}

void HeroRoammingData::ClearAll() {
  heros.clear();
  // Puts the starting hero back, unlocked. `HeroSelected` is not touched.
  GetHeroUserData(0);
}
