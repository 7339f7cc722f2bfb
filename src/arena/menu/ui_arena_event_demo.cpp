/*
 * Lets a developer load the arena's leaderboard and report an invented win against a typed uid.
 * Both ways end in Refresh, which runs LoadBoard behind a loading overlay. LoadBoard reports
 * trouble by throwing, and Refresh turns that into a log entry, a toast and false.
 */
#include "arena/menu/ui_arena_event_demo.h"

#include "arena/menu/ui_leaderboard_view.h"
#include "arena/season/arena_mode_controller.h"
#include "platform/core/log.h"
#include "platform/core/scope.h"
#include "platform/text/number_text.h"
#include "platform/ui/text_input.h"
#include "server/arena/arena_services.h"
#include "ui/framework/buttons/base_button.h"
#include "ui/framework/navigation/screen_navigator.h"
#include "ui/framework/overlays/while_loading.h"
#include "ui/framework/popup_utility.h"

REGISTER_COMPONENT(UIArenaEventDemo)

void UIArenaEventDemo::Inject(Scope& scope) {
  arena = scope.Resolve<ArenaModeController>();
  users = scope.Resolve<UserModelsServices>();
  ArenaService = scope.Resolve<IArenaServices>();
}

void UIArenaEventDemo::OnStart() {
  refresh->AddListener(this, [this] { Refresh().Forget(); });
  attackEndBattle->AddListener(this, [this] {
    // Text that is not a number is ignored without a message.
    if (const auto uid = TryParse<int>(defender->Text())) AttackEndBattle(*uid).Forget();
  });
}

Task<bool> UIArenaEventDemo::Refresh() {
  try {
    co_await WhileLoading(LoadBoard());
    co_return true;
  } catch (const std::exception&) {
    Log::Exception("the arena's server view");
  }
  PopupUtility::SomethingWentWrong();
  co_return false;
}

// The steps build on each other: connection, user models, controller, board. If the arena is not
// connected or there is no board, it returns without an exception and the view keeps what it
// showed.
Task<> UIArenaEventDemo::LoadBoard() {
  if (!PopupUtility::ConnectInternet(true, true)) {
    ScreenNavigator::ContainerManager()->CloseWindow(GetComponentInParent<StackedWindow>()).Forget();
    throw std::runtime_error("No Internet");
  }
  if (!co_await users->CheckAndInitUserModels()) throw std::runtime_error("Models Null");
  co_await arena->TryInitialize(DestroyToken());
  if (!arena->IsConnected()) co_return;
  const ArenaModeController::Board board = co_await arena->FetchDataFromServer();
  if (board) leaderboardView->SetData(board->Convert());
}

Task<> UIArenaEventDemo::AttackEndBattle(int defenderUid) {
  const auto record = users->ArenaData;
  // The request takes its season, group and tier from the record, so a player without a rank entry
  // cannot send one.
  if (!record || !record->GetUserRankData()) co_return PopupUtility::SomethingWentWrong();
  // The outcome is fixed: a win with Elo changes of 10 for the attacker and 5 for the defender,
  // who is declared a bot whoever the uid belongs to.
  const ArenaEndBattleRequest battle{.SeasonId = record->SeasonId(),
                                     .GroupId = record->GroupId(),
                                     .RankTier = record->GetUserRankData()->Rank,
                                     .AttackerEloChange = 10,
                                     .DefenderEloChange = 5,
                                     .AttackerBot = false,
                                     .DefenseBot = true,
                                     .AttackerUID = users->UID(),
                                     .DefenderUID = defenderUid,
                                     .BattleResult = true};
  // Stored before the reload, so that Refresh starts from the record as it is after the battle.
  users->ArenaData =
      ResponseExtensions::GetData<ArenaUserServerData>(co_await ArenaService->ArenaEndBattleGame(battle));
  co_await Refresh();
}
