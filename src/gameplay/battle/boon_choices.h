#pragma once

#include <memory>

#include "foundation/pools/pool_manager.h"
#include "gameplay/battle/hit_mark.h"
#include "platform/core/object.h"
#include "platform/core/task.h"

class BattleData;
class BoonRoll;
class IGameController;

/// The choices of a boon that a run owes its player, one for each level. They open one after another over the battle
/// screen, and only while the run is in its fighting phase, which calls for them as it begins.
class BoonChoices : public Object {
 public:
  void Begin(Ref<Hero> chooser, Ref<BattleData> run, Ref<UnitManager> units, Ref<IGameController> fight,
             CancelToken battleEnds);

  Task<> AddForLevel();
  /// Opens the next, unless something speaks against it.
  void CheckAndShowPopupBoon();
  /// Whatever is waiting to open does so in the next room.
  void OnRoomLeft() { _cancellationShowPopupBoon.Cancel(); }

  std::shared_ptr<BoonRoll> boonRollHandler;  // none before `Begin`
  HitMark hitMark;
  int owed = 0;

 private:
  Task<> ShowLevelUp();
  /// Takes the place of the wait that is pending, which ends cancelled.
  Task<> WaitBeforePopupBoon(float seconds);
  Task<> HandleOnClosePopupBoon();

  Ref<Hero> hero;
  Ref<BattleData> battleData;
  Ref<IGameController> battle;
  CancelToken end;
  double _timeShowPopupBoon = 0;  // in unscaled time
  CancelSource _cancellationShowPopupBoon;
  Rental _fxLevelUp;
};
