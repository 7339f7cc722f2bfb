#pragma once

#include "platform/core/task.h"
#include "platform/data/fields.h"
#include "platform/scene/component.h"

class ArenaModeController;
class BaseButton;
class IArenaServices;
class TextInput;
class UILeaderboardView;
class UserModelsServices;

/// The developers' view of the arena's server: the player's group, and a victory that was never fought.
class UIArenaEventDemo : public Component {
 public:
  /// Enters the arena anew. False when that failed, which a toast then says.
  Task<bool> Refresh();
  Task<> AttackEndBattle(int defenderUid);

  void Inject(Scope& scope) override;
  void OnStart() override;

 private:
  Task<> LoadBoard();

  Ref<UILeaderboardView> leaderboardView;
  Ref<BaseButton> refresh;
  Ref<BaseButton> attackEndBattle;
  Ref<TextInput> defender;
  FIELDS(UIArenaEventDemo, leaderboardView, refresh, attackEndBattle, defender)

  Ref<ArenaModeController> arena;
  Ref<UserModelsServices> users;
  Ref<IArenaServices> ArenaService;
};
