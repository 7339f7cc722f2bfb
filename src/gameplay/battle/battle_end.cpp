/*
 * Takes a run from its last blow to its result, or brings the hero back into it. OnVictory and
 * OnDefeat start OnBeforeEnd without awaiting it. It pays the rewards and fills
 * `rewardsConverted`, which the result popup reads after a wait of one second. A defeat first uses
 * a revive that was already paid for, then offers one, and only after that counts as lost. OnQuit
 * closes the stored run too, but does not go through OnBeforeEnd.
 */
#include "combat/actors/base_enemy.h"
#include "combat/actors/hero.h"
#include "combat/units/unit_manager.h"
#include "combat/vitals/agent_vitals.h"
#include "config/core/config_constants.h"
#include "config/quests/quest_types.h"
#include "config/shop/bundle_condition.h"
#include "domain/messages/battle_messages.h"
#include "domain/rewards/rewards.h"
#include "domain/run/battle_data.h"
#include "domain/run/stored_run.h"
#include "foundation/pools/pool_manager.h"
#include "gameplay/battle/base_battle_game_controller.h"
#include "gameplay/battle/battle_hud.h"
#include "gameplay/battle/battle_services.h"
#include "map/rooms/map_manager.h"
#include "movement/animation/animation_type.h"
#include "movement/body/character_actor.h"
#include "movement/states/character_state_controller.h"
#include "platform/animation/figure_renderer.h"
#include "platform/core/bus.h"
#include "services/analytics/analytics_sources.h"
#include "ui/framework/navigation/screen_navigator.h"
#include "ui/framework/popup_utility.h"
#include "ui/framework/utils/time_utils.h"

namespace {

constexpr float kVictoryTimeScale = 0.2f;
constexpr float kBeforeEndPopup = 1;
constexpr float kLongestFall = 0.9f;
constexpr float kImmuneAfterRevive = 1.5f;

/// So that a fallen boss lies on the ground before the result covers him, however long his clip is.
void HastenFall(BaseEnemy& enemy) {
  if (!enemy.vitals->IsDead || !HasFlag(enemy.enemyType, EnemyType::Boss)) return;
  const float fall = enemy.GetAnimationDuration(AnimationType::die, /*ignoreTimeScaleAnimation=*/true);
  // A clip of 1.8 s plays at 2 and so takes 0.9 s. One of 0.6 s would give 0.67, which the lower
  // bound raises to 1, so a short fall is never slowed down.
  enemy.skeletonAnimation->figure.timeScale = std::max(fall / kLongestFall, 1.0f);
}

}  // namespace

Task<> BaseBattleGameController::OnBeforeEnd(BattleResultType battleResult) {
  const bool won = battleResult == BattleResultType::Win;
  const std::string source = won ? ZQAnalyticsServiceSource::RewardVictoryTracking(Mode())
                                 : ZQAnalyticsServiceSource::RewardDefeatTracking(Mode());
  const ItemList rewards = GetTotalRewardsEndGame(battleResult);
  // The popups show what AddRewards returned, while the boxes are told the list as it went in.
  rewardsConverted = Utils::AddRewards(rewards, source, {.showPopup = false});
  if (boxes) boxes->OnPaid(rewards);
  AnalyticsEndRoom(won ? 1 : 0);

  const BattleServices& services = Global<BattleServices>();
  if (services.checkConditionBundle) {
    services.checkConditionBundle(TriggerBundleType::ClearCampaign);
    services.checkConditionBundle(TriggerBundleType::LoseCampaign);
  }
  services.TriggerQuest(QuestType::PlayAnyMode, 1);
  services.TriggerQuest(QuestType::KillAnyEnemy, ShareValue()->GetShared<int>(SharedValueKey::KillAnyEnemy));
  services.TriggerQuest(QuestType::KillEnemyNormal, ShareValue()->GetShared<int>(SharedValueKey::KillEnemyNormal));
  services.TriggerQuest(QuestType::KillEnemyElite, ShareValue()->GetShared<int>(SharedValueKey::KillEnemyElite));
  services.TriggerQuest(QuestType::KillEnemyBoss, ShareValue()->GetShared<int>(SharedValueKey::KillEnemyBoss));
  EndOnDisk();

  // The back key stops pausing by itself, now that the battle has ended.
  if (UiBattle) UiBattle->SetActivePause(false);
  co_return;
}

Task<> BaseBattleGameController::OnVictory() {
  Enter(RunPhase::Won);
  OnBeforeEnd(BattleResultType::Win).Forget();
  battleData->PassRoom(battleData->RoomId);
  co_await OnShowVictoryPopup();
}

Task<> BaseBattleGameController::OnShowVictoryPopup() {
  Utils::SetTimeScale(kVictoryTimeScale);
  // The hold lives as long as this coroutine, so the hero is immune through the whole wait and no
  // longer.
  const Immunity::Hold immune = hero->vitals->takeNoDamage.Begin();  // to what is still in the air
  for (const Ref<BaseEnemy>& enemy : unitManager->enemies) {
    if (enemy) HastenFall(*enemy);
  }
  co_await Delay(kBeforeEndPopup, DestroyToken());
  Utils::ResumeTime();
  ScreenNavigator::ContainerManager()->LoadModalAsync(PopupVictory(), {rewardsConverted}).Forget();
}

Task<> BaseBattleGameController::OnDefeat() {
  Enter(RunPhase::Fallen);  // for a developer who ends it by a button
  // Tried before the revive count and AllowRevive are looked at, so neither can refuse a revive
  // that is already paid for.
  if (StoredRun::Use(*battleData, RunPurchase::Revive)) co_return co_await RiseAgain();
  if (ReviveCount < ConfigConstants::CountReviveMax && AllowRevive()) {
    // Returns with the fall still undecided: nothing has been paid, and the stored run is still
    // open. If he is revived, OnRevive ends the fall.
    co_await ScreenNavigator::ContainerManager()->LoadModalAsync("PopupRevive", {Ref(this)});
    co_return;
  }
  EndFall(RunPhase::Lost);
  OnBeforeEnd(BattleResultType::Lose).Forget();
  co_await OnShowDefeatPopup();
}

Task<> BaseBattleGameController::RiseAgain() {
  // Leaves the hero on the ground for a moment, so that he does not rise in the instant he falls.
  co_await Delay(kLongestFall, DestroyToken());
  PopupUtility::ShowToast({"battle", "revive_kept"});
  Bus::Publish(Revive{});
  co_await OnRevive();
}

Task<> BaseBattleGameController::OnShowDefeatPopup() {
  co_await Delay(kBeforeEndPopup, DisableToken());
  Utils::ResumeTime();  // Some modes let him fall slowly. The popup stops it.
  ScreenNavigator::ContainerManager()->LoadModalAsync(PopupDefeat(), {rewardsConverted}).Forget();
}

Task<> BaseBattleGameController::OnRevive() {
  // He may have died on his way out of a room.
  EndFall(mapManager->IsMapLoaded ? RunPhase::Fighting : RunPhase::Loading);
  hero->ReInitialize();
  hero->characterStateController->ForceState(StateRole::Movement);
  battleData->SetRevivedAtRoom(battleData->RoomId);
  ImmortalAfterRevive().Forget();
  // An empty room is not enough: its last wave may be still to appear.
  if (roomPay == RoomPay::Due) HandleOnKillAllEnemy();
  CheckAndShowPopupBoon();
  co_return;
}

Task<> BaseBattleGameController::OnQuit() {
  Enter(RunPhase::Left);
  EndOnDisk();
  return {};
}

// A run that was won, lost or quit comes through here. A fall that only offers a revive does not,
// so its stored run stays until that is settled.
void BaseBattleGameController::EndOnDisk() {
  StoredRun::End(battleData->RunId);
  battleData->GameProgress->Reset();
}

// OnRevive starts this without awaiting it, so the fight goes on at once while the hold keeps him
// from harm for 1.5 s.
Task<> BaseBattleGameController::ImmortalAfterRevive() {
  PoolManager::Spawn("VFX_Revive", {.parent = hero->characterActor->GetTransform(), .token = hero->DestroyToken()})
      .Forget();
  const Immunity::Hold immune = hero->vitals->takeNoDamage.Begin();
  co_await Delay(kImmuneAfterRevive, DestroyToken());
}

// Raises the same ReviveCount that OnDefeat compares with CountReviveMax, so one revive counts as
// spent though none took place.
void BaseBattleGameController::TutorialToWorld1() {
  ++ReviveCount;
  ++battleData->RerollBoonCount;
}
