/*
 * Plays an arena battle's rounds and settles the result. ArenaBattleState fights one round and
 * then goes either to ArenaRoundResultState, which leads back to preparation, or to
 * ArenaBattleResultState, which ends the machine. The score, the round number and the last winner
 * travel between them in the shared payload. The result state resets it at the end, as does the
 * player's exit, so whatever is still needed must be read before that.
 */
#include "arena/battle/arena_round_states.h"

#include "arena/battle/arena_countdown_system.h"
#include "arena/battle/arena_setup_states.h"
#include "arena/fighters/arena_agent_manager.h"
#include "arena/season/arena_mode_controller.h"
#include "combat/actors/hero.h"
#include "config/core/localize_utils.h"
#include "config/modes/arena_table.h"
#include "domain/messages/arena_messages.h"
#include "domain/messages/battle_messages.h"
#include "foundation/logging/debug.h"
#include "platform/core/bus.h"
#include "platform/core/wait.h"
#include "ui/framework/navigation/screen_navigator.h"
#include "ui/framework/popup_utility.h"

namespace {

constexpr float kPauseAfterRound = 1;
constexpr float kWinnerShownSeconds = 2;

void PublishRoundEnd(const ArenaBattleConfiguration& battle, int round) {
  Bus::Publish(OnRoundEnd{round, battle.PlayerRoundWins, battle.OpponentRoundWins, battle.IsPlayerWinner});
}

}  // namespace

Task<> ArenaBattleState::Initialize(CancelToken cancellation) {
  Bus::Subscribe<OnExitBattle>(this, [this](const OnExitBattle&) { HandleExitBattle(); }).Until(cancellation);
  return {};
}

Task<AsyncState::Transition> ArenaBattleState::Execute(CancelToken cancellation) {
  Debug::Log("<color=orange>Start battle state</color>");
  _countdownSystem = SceneObject::Create("ArenaCountdownSystem")->AddComponent<ArenaCountdownSystem>();
  _countdownSystem->OnTimeChanged.Subscribe(this, &ArenaBattleState::UpdateTimerUI);
  _countdownSystem->OnCountdownComplete.Subscribe(this, &ArenaBattleState::OnRoundTimeExpired);
  _countdownSystem->OnCountdownStateChanged.Subscribe(this, &ArenaBattleState::OnCountdownStateChanged);
  // Three things can break off a round: the machine, the player's exit and the loss of the agent
  // manager. WasCancelled turns them into a value, so the countdown is dropped in each case.
  const bool wasCancelled =
      co_await PlayRound(cancellation | exit.Token() | ArenaAgentManager->DestroyToken()).WasCancelled();
  DropCountdown();
  // Asked first, because an exit also counts as cancelled but should end the machine in the
  // ordinary way. The other cancellations are thrown on.
  if (exit.IsCancelled()) co_return Exit();
  if (wasCancelled) throw Cancelled{};

  ++payload->CurrentRound;
  if (IsBattleDecided()) co_return GoTo<ArenaBattleResultState>();
  // Puts the timer back to a full round, without the overtime mark, before the winner is named.
  Bus::Publish(BattleCooldown{Config().arenaModeConfigs.roundDuration, false});
  co_return GoTo<ArenaRoundResultState>();
}

Task<> ArenaBattleState::PlayRound(CancelToken token) {
  const auto duration = static_cast<float>(Config().arenaModeConfigs.roundDuration);
  _countdownSystem->SetRoundTime(duration);
  co_await Fight(duration, token);
  Debug::Log("Regular round expired");
  // Fight does not say why it ended, so the countdown is asked. If a hero falls in the very frame
  // the time runs out, this is still true; the overtime then ends on the fallen hero, and health
  // decides.
  const bool isTimeUp = !_countdownSystem->IsRunning();
  // Without overtime only the player's state counts: if both have fallen, the round goes to the
  // opponent.
  payload->IsPlayerWinner = isTimeUp ? co_await PlayOvertime(token) : !ArenaAgentManager->Player->vitals->IsDead;
  // After a fall the countdown is still running, and would go on publishing seconds during the
  // pause below.
  DropCountdown();
  // Until the next round: a blow on its way, or a burn, must not fell the winner.
  for (const Ref<Hero>& hero : {ArenaAgentManager->Player, ArenaAgentManager->Opponent}) {
    hero->vitals->IsLockHealth = true;
  }
  ++(payload->IsPlayerWinner ? payload->PlayerRoundWins : payload->OpponentRoundWins);
  Debug::Log(fmt::format("<color=red>Round result: Player wins: {0}, Opponent wins: {1} </color>",
                         payload->PlayerRoundWins, payload->OpponentRoundWins));
  // The deciding round skips this pause, so that the result state can report the battle first and
  // pause afterwards.
  if (!IsBattleDecided()) co_await Delay(kPauseAfterRound, token);
}

bool ArenaBattleState::IsBattleDecided() const {
  // With totalRound at 3, two wins decide: 1 to 1 plays on, 2 to 0 does not.
  return std::max(payload->PlayerRoundWins, payload->OpponentRoundWins) >= Config().arenaModeConfigs.totalRound - 1;
}

Task<> ArenaBattleState::Fight(float seconds, CancelToken token) {
  _countdownSystem->StartCountdown(seconds);
  co_await WaitUntil(
      [this] {
        return !_countdownSystem->IsRunning() || ArenaAgentManager->Player->vitals->IsDead ||
               ArenaAgentManager->Opponent->vitals->IsDead;
      },
      token);
}

Task<bool> ArenaBattleState::PlayOvertime(CancelToken token) {
  Debug::Log("<color=orange>Starting overtime!</color>");
  PopupUtility::ShowToastMessage(LocalizeUtils::GetLocalize("arena_windows/overtime")).Forget();
  // Set before Fight, whose countdown tells its first time at once, so that message already
  // carries the overtime mark.
  _isInOvertime = true;
  const Ref<Hero> player = ArenaAgentManager->Player;
  const Ref<Hero> opponent = ArenaAgentManager->Opponent;
  // One modifier serves both heroes, and the same pointer is what takes it off again after the
  // fight.
  const ModifierPtr fury =
      MakeModifier(AttributeType::Attack, MathOperation::MultiplyPercent, Config().arenaBuff.overtimeAttackBuff, this);
  for (const Ref<Hero>& hero : {player, opponent}) hero->attributes->AttachModifier(fury);
  co_await Fight(static_cast<float>(Config().arenaModeConfigs.overtimeDuration), token);
  for (const Ref<Hero>& hero : {player, opponent}) hero->attributes->DetachModifier(fury);
  // The comparison is strict, so equal health, say 40 percent each, gives the round to the
  // opponent.
  co_return player->vitals->GetHealthPercent() > opponent->vitals->GetHealthPercent();
}

void ArenaBattleState::UpdateTimerUI(float timeRemaining) {
  // The fraction is cut off: 12.7 seconds left are published as 12.
  Bus::Publish(BattleCooldown{static_cast<int>(timeRemaining) % 60, _isInOvertime});
}

void ArenaBattleState::OnRoundTimeExpired() const {
  Debug::Log(_isInOvertime ? "Overtime expired" : "Regular time expired");
}

void ArenaBattleState::OnCountdownStateChanged(bool isRunning) const {
  Debug::Log(fmt::format("Round countdown state changed: {}", isRunning ? "Running" : "Paused"));
}

void ArenaBattleState::DropCountdown() {
  if (!_countdownSystem) return;
  // Unsubscribed before the destruction, because a countdown stopped by OnDisable tells the whole
  // round time, and the timer would jump back to it. OnCountdownComplete can stay, as a stop does
  // not raise it.
  _countdownSystem->OnTimeChanged.UnsubscribeAll(this);
  _countdownSystem->OnCountdownStateChanged.UnsubscribeAll(this);
  _countdownSystem->Owner().Destroy();
  _countdownSystem.Reset();
}

// Cancelling comes last: it releases Execute, which then finds the countdown dropped and the
// payload reset, and only has to leave. DropCountdown is called there again and returns at once.
void ArenaBattleState::HandleExitBattle() {
  DropCountdown();
  payload->Reset();
  exit.Cancel();
}

Task<AsyncState::Transition> ArenaRoundResultState::Execute(CancelToken cancellation) {
  Tell(GameWorldIds::PauseGame, true);
  // The round number was raised before this state began, so the round just fought is one less: 2
  // now stands for round 1.
  PublishRoundEnd(*payload, payload->CurrentRound - 1);
  const UserModels& winner = payload->IsPlayerWinner ? *payload->Player : *payload->OpponentData.Models;
  co_await ScreenNavigator::ContainerManager()->LoadToastMassage(
      "ToastBattleMessage", LocalizeUtils::GetLocalize("arena_windows", "round_won", {winner.Username}));
  co_await Delay(kWinnerShownSeconds, cancellation);
  payload->ShouldReInitPassive = true;
  co_return GoTo<ArenaPrepareState>();
}

void ArenaBattleResultState::Inject(Scope& scope) {
  ArenaStateBase::Inject(scope);
  controller = scope.Resolve<ArenaModeController>();
}

Task<AsyncState::Transition> ArenaBattleResultState::Execute(CancelToken cancellation) {
  const bool hasWon = payload->IsPlayerWinner;
  const ArenaSlotConfig& slot = Config().GetArenaSlotData(payload->OpponentData.Slot);
  // The slot's points are seen from both sides: the player is the attacker, so his win pairs
  // offenseWinPoint with the defender's defenseLosePoint.
  payload->AttackerPoint = hasWon ? slot.offenseWinPoint : slot.offenseLosePoint;
  payload->DefenderPoint = hasWon ? slot.defenseLosePoint : slot.defenseWinPoint;
  // At the deciding blow, so that closing the game now changes nothing.
  const Task<bool> report = controller->EndBattle(*payload);
  co_await Delay(kPauseAfterRound, cancellation);
  Tell(GameWorldIds::BattleStarted, false);
  PublishRoundEnd(*payload, payload->CurrentRound);
  // The report has been under way since before the pause, so this waits only for what is left of
  // it.
  const bool isReported = co_await report;
  // The report was given no token and can finish after a cancellation, which is caught here before
  // a popup opens.
  cancellation.ThrowIfCancelled();
  // A battle that was not reported shows no change of points, whoever won.
  if (!isReported) payload->AttackerPoint = 0;
  // Losing points are negated for display: a loss with 8 points shows -8.
  const int change = hasWon ? payload->AttackerPoint : -payload->AttackerPoint;
  ScreenNavigator::ContainerManager()
      ->LoadModalAsync(hasWon ? "ArenaPopupVictory" : "ArenaPopupDefeat", {change})
      .Forget();
  Debug::Log("Cleaning up arena battle resources");
  // The popup has been handed its number by now, so the reset does not touch what it shows.
  payload->Reset();
  co_return Exit();
}
