#pragma once

#include <memory>

#include "platform/core/task.h"
#include "platform/data/fields.h"
#include "platform/scene/component.h"

class BattleData;
class BattleManager;
class IValkyrieService;
class UnitManager;
struct GameProgress;

/// Takes a snapshot of a campaign run at each exit, and stores it so that a run that is interrupted can go on.
class BattleProgressionController : public Component {
 public:
  /// The preference that holds it.
  static constexpr const char* SAVE_KEY = "GameProgression";

  static bool HasProgressionSave();
  /// Null when there is none. One that cannot be read is logged and deleted.
  static std::shared_ptr<GameProgress> LoadGame();
  static void DeleteSave();
  /// Notes in the player's save, beside the pay, that this run has had it. A crash between the two writes leaves the
  /// snapshot behind, and it must not be paid again.
  static void MarkPaid(const std::string& runId);
  static bool IsPaid(const GameProgress& progress);

  /// Copies the run into its snapshot.
  void SetProgress();
  /// Stores the snapshot as it was last taken, unless the run is over. Unless forced, not for the starting room, a run
  /// that is decided or one that was itself resumed.
  void SaveGame(bool forceSave);
  void SetReRollBoonCount();

  void Inject(Scope& scope) override;
  void OnStart() override;
  void OnAppFocus(bool focused) override;
  void OnAppPause(bool paused) override;
  void OnAppQuit() override { SaveOnInterruption(); }

 private:
  /// Whether the run has been won, lost or left, after which no snapshot is stored.
  bool IsDecided() const;
  void SaveOnInterruption();
  /// Puts the snapshot among the preferences, unless it is not to be stored.
  bool KeepProgress(bool force);
  void OnNextMap();
  void OnRerollBoon(int64_t seed);
  void OnRollBoon(int64_t seed);

  Ref<BattleData> battleData;
  Ref<BattleManager> battleManager;
  Ref<UnitManager> unitManager;
  Ref<IValkyrieService> _valkyrie;
  FIELDS(BattleProgressionController)
};
