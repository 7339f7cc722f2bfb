#pragma once

#include <cstdint>
#include <functional>
#include <vector>

#include "combat/boons/boon.h"
#include "config/enums/game_mode.h"
#include "domain/messages/boon_messages.h"
#include "platform/core/task.h"

class BasePopup;
class BattleData;
class BoonManager;
class BoonRoll;

ENUM(OnBoardingRateModifierType, Set, Add)

/// A change to the weight of one element's first boons during a new player's run.
struct OnBoardingRate {
  ElementalTag elementalTag{};
  BoonTierTag boonTierTag{};
  float rateModifier = 0;
  OnBoardingRateModifierType rateModifierType{};
};

/// The one argument of the popups "PopupBoon" and "PopupBoon_Duo_Timeline".
struct PopupBoonData {
  Ref<BoonRoll> rollHandler;
  bool canReroll = false;
  std::function<void()> callback;  // for when the popup closes
};

/// Draws a hero's offers of boons for one battle, and opens the popup in which the player picks.
class BoonRoll : public Object {
 public:
  BoonRoll(Ref<IAgent> agent, GameMode gameMode) : _agent(std::move(agent)), _gameMode(gameMode) {}

  /// For a run that resumes.
  void Initialize(int pickBoonCount) { PickCount = pickBoonCount; }

  /// Draws a level-up offer and shows it.
  void Roll(const Ref<BattleData>& battleData, std::function<void()> handleOnClosePopupBoon);
  /// Closes the popup and shows another offer, which cannot be rerolled. The popup takes the price.
  Task<> Reroll(Ref<BattleData> battleData, Ref<BasePopup> popup);
  /// The offer that is showing, or was last.
  const BoonList& GetBoonsRolled() const { return _lastBoons; }
  /// The popup reports the pick here, once the boon manager has applied it.
  void BoonSelect(const BoonSelected& boonSelected);

  /// Draws by weight, and fills up with plain attack when the candidates run out. With `battleData` it first seeds the
  /// shared generator: from the clock, or in a resumed run from the stored seed and the number of picks.
  BoonList RandomBoons(const Ref<BattleData>& battleData, BoonList booncanRandom, int count);
  BoonList GetRandomBoons(const Ref<BattleData>& battleData, int count);
  BoonList GetRandomBoonsExceptTypes(const Ref<BattleData>& battleData, int count,
                                     const std::vector<BoonTypeTag>& tags);
  float GetWeight(const Boon& boon) const;

  int PickCount = 0;
  int64_t CurrentSeed = 0;

 private:
  BoonManager& Manager() const;
  /// Whether this is the first pick of a new player's run with that number, from 0.
  bool IsFirstPickOfGuidedRun(int runCount) const;
  int OfferSize() const;
  void Seed(BattleData& battleData);
  void Show(BoonList offer, bool canReroll);

  std::vector<OnBoardingRate> _onBoardingRates;
  BoonList _lastBoons;
  std::function<void()> _onClosePopupBoon;
  Ref<IAgent> _agent;
  GameMode _gameMode;
};
