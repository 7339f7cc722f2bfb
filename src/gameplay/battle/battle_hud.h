#pragma once

#include "platform/core/ref.h"
#include "ui/framework/navigation/screen_roles.h"

class BattleManager;
class IAgent;

/// The battle screen "UIBattle", as the run keeps it informed. It is a `ScreenWindow`.
class IBattleHud : public IBattleScreen {
 public:
  static constexpr const char* kKey = "UIBattle";

  virtual void SetBattleManager(Ref<BattleManager> manager) = 0;
  virtual void SetPlayer(Ref<IAgent> hero) = 0;
  /// A new room began.
  virtual void NextMap() = 0;
  /// The room's count of kills may have changed.
  virtual void UpdateTextInfo() = 0;
  virtual void SetActivePause(bool active) = 0;
};
