#pragma once

#include <vector>

#include "domain/records/entry_list.h"

/// How heroes are pictured where there is splash art.
ENUM(SkeletonType, Chibi, SplashArt)

/// The player's progress with one hero.
struct HeroUserData {
  static constexpr int kMaxLevel = 79;

  /// Whether the next level takes a promotion.
  bool IsPromote() const { return Level % 10 == 8; }
  bool IsMaxLevel() const { return Level >= kMaxLevel; }
  void UnlockHero() { IsUnlock = IsNew = true; }
  /// Takes the "new" badge off, and saves.
  void UnTriggerNew();

  int ID = 0;
  int Level = 0;
  int Star = 0;
  bool IsUnlock = false;
  int SkillTree = 0;  // how many nodes are unlocked
  bool IsNew = false;
  FIELDS(HeroUserData, Named("id", ID), Level, Star, IsUnlock, SkillTree, IsNew)
};

/// The player's heroes, and which of them goes into battle.
struct HeroRoammingData {
  /// Falls back on the first hero when the selected one is not in the table, as in a save of a later version.
  void FixData();

  /// A hero that is asked about for the first time must be in the hero table. Only hero 0 starts unlocked.
  HeroUserData& GetHeroUserData(int id);
  HeroUserData& GetCurrentHeroUserData() { return GetHeroUserData(HeroSelected); }
  void AddLevelHero(int levels) { GetCurrentHeroUserData().Level += levels; }
  int GetUnlockedHeroCount() const;
  std::vector<HeroUserData*> GetListUnlockedHeroCount();
  bool IsNewHero() const { return heros.Find(&HeroUserData::IsNew, true); }
  void ClearAll();

  SkeletonType selectDisplayType = SkeletonType::Chibi;
  int HeroSelected = 0;
  EntryList<HeroUserData> heros;
  FIELDS(HeroRoammingData, selectDisplayType, HeroSelected, heros)
};
