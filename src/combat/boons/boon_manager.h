#pragma once

#include <vector>

#include "combat/boons/boon_runtime.h"
#include "domain/run/game_progress.h"
#include "platform/scene/component.h"

class BattleData;
class Hero;

/// A hero's boons for one run: those that it holds, and the pool of those that it may yet be offered. It applies each
/// `BoonSelected` and `BoonPerk` that is meant for its hero. See docs/boons.md.
class BoonManager : public Component, public IBoonLevels {
 public:
  /// Builds the pool, without this element; `Normal` leaves out one at random. What the hero holds stays.
  void Init(ElementalTag elementalRemove = ElementalTag::Normal);
  static bool IsOnBoardingBoonEnabled(int runCount, int worldUnlock);
  /// From the hero and from the pool. What the boon has done stays done.
  void RemoveBoon(int boonId);
  /// From the pool.
  void RemoveBoonTypeTag(BoonTypeTag typeTag);
  void ClearBoon() { boons.clear(); }

  /// One pick, with the limits that it brings and the boon's handler.
  void OnBoonSelected(const BoonSelected& boonSelected);
  /// True if the hero did not hold it. It stays at level 0 until it is activated.
  bool Add(const BoonPtr& preset, BoonIncomeSource incomeSource);
  bool Add(int boonId, BoonIncomeSource incomeSource) { return Add(FindBoon(boonId), incomeSource); }
  void Activate(int boonId);
  void AddAndActive(const BoonPtr& preset, BoonIncomeSource incomeSource);
  void AddAndActive(int boonId, BoonIncomeSource incomeSource) { AddAndActive(FindBoon(boonId), incomeSource); }
  /// Counts boons from gear and luck, which do not use up the run's first offer.
  void AddPreselected(int value) { boonPreselected += value; }

  /// The definition of a held boon, or null. Throws when it is no T.
  template <class T>
  std::shared_ptr<const T> GetBoon(int boonId) const {
    const BoonRuntimePtr held = GetBoonRuntime(boonId);
    if (!held) return nullptr;
    return {held->boonPreset, &dynamic_cast<const T&>(*held->boonPreset)};
  }
  /// Null when it is not held.
  BoonRuntimePtr GetBoonRuntime(int boonId) const;
  int GetActivationCount(int boonId) const override;
  bool HasBoonId(int boonID) const { return GetBoonRuntime(boonID) != nullptr; }
  /// In the order in which they were first gained.
  std::vector<BoonRuntimePtr> GetBoons() const { return boons; }
  std::vector<BoonRuntimePtr> GetBoons(BoonIncomeSource incomeSource) const;
  std::vector<int> GetBoonIds() const;
  /// Null when it is not in the pool.
  BoonPtr GetBoonConfig(int boonId) const;
  int GetCurrentAgentLevel() const;

  // These two sum levels.
  int GetBoonCount(const std::vector<BoonTypeTag>& tag) const;
  int GetBoonCount(const std::vector<ElementalTag>& tag) const;
  // These count each boon once.
  int GetBoonCount() const { return static_cast<int>(boons.size()); }
  int CountBoonTypeTag(BoonTypeTag boonTypeTag) const;
  int CountBoonElementalTag(ElementalTag elementalTag) const;
  int CountBoonTierTag(BoonTierTag tierTag) const;

  /// What a level-up may offer. The excluded boons leave the pool until the next `Init`.
  BoonList GetBoonCanRandomNormal(const std::vector<int>& excludeBoonIds = {});
  /// What a level-up may offer among these boons, whether or not the pool has them.
  BoonList GetBoonCanRandomNormalWithSpecificConfig(const std::vector<int>& boonIds) const;
  /// What an angel room may offer.
  BoonList GetBoonCanRandomAngle() const;
  /// Whether the hero holds all that it may of the boon's kind: one dash, two spirits, one strike.
  bool IsNotAllowBoon(const Boon& boon) const;

  // Each ends with the run's blessings.
  std::vector<BoonViewItemData> GetBoonsView() const { return GetBoonsView(boons); }
  std::vector<BoonViewItemData> GetBoonsView(BoonIncomeSource incomeSource) const;
  std::vector<BoonViewItemData> GetBoonsView(const std::vector<BoonRuntimePtr>& boonRuntimes) const;
  std::vector<BoonViewItemData> GetBoonsViewFromSelectUser() const;
  /// What a saved run replays. Gear grants its boons again by itself.
  std::vector<BoonSave> GetUserSelectedBoons() const;

  void Inject(Scope& scope) override;
  void OnBind() override;
  void OnCreate() override;

  Ref<Hero> agent;
  /// Whether this is one of a new player's first runs.
  bool OnboardingBoonEnabled = false;

 private:
  void HandleBoonSelected(const BoonSelected& message);
  void HandleBoonPerk(const BoonPerk& message);

  BoonList LevelUpCandidates(BoonList among) const;
  bool MeetsRequirements(const Boon& boon) const;
  bool MeetsElementRequirements(const Boon& boon) const;
  bool IsAtMaxLevel(const Boon& boon) const;

  std::vector<BoonRuntimePtr> boons;
  BoonList boonsConfig;  // the pool
  int boonPreselected = 0;
  Ref<Scope> objectResolver;
  Ref<BattleData> battleData;

  FIELDS(BoonManager, agent)
};

namespace BoonExtensions {

/// Empty for anyone but a hero.
Ref<BoonManager> GetBoonManager(const Ref<IAgent>& boonAgent);

}  // namespace BoonExtensions
