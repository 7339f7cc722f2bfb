/*
 * Opens the tower's start screen, fills it and starts the climb. GoToTower checks the unlock and
 * the connection, and EnterTower readies the user models before loading the screen. Each entry
 * runs RefeshData, which draws the climb at once from the controller and then fetches the ladder.
 * The fetched ladder is kept in _leaderboardCache for the leaderboard button, and the price drawn
 * in _currencyCost is the one that the start button charges.
 */
#include "meta/tower/screen_event_tower.h"

#include "config/setup/game_setup.h"
#include "domain/messages/app_messages.h"
#include "domain/player/player_data.h"
#include "domain/records/feature_unlock_record.h"
#include "domain/records/tower_record.h"
#include "domain/run/battle_data.h"
#include "foundation/logging/debug.h"
#include "meta/game_data/game_data.h"
#include "meta/leaderboards/leaderboard_data.h"
#include "meta/leaderboards/ranking_rows.h"
#include "meta/tower/challenge_list.h"
#include "meta/tower/tower_views.h"
#include "platform/core/bus.h"
#include "platform/core/scope.h"
#include "platform/text/format.h"
#include "platform/ui/label.h"
#include "server/title/server_manager.h"
#include "services/analytics/analytics_sources.h"
#include "ui/framework/buttons/price.h"
#include "ui/framework/features/feature_checks.h"
#include "ui/framework/features/go_to.h"
#include "ui/framework/figures/figure_widgets.h"
#include "ui/framework/navigation/scene_loading.h"
#include "ui/framework/navigation/screen_navigator.h"
#include "ui/framework/overlays/waiting_player.h"
#include "ui/framework/overlays/while_loading.h"
#include "ui/framework/popup_utility.h"
#include "ui/framework/utils/service_utils.h"
#include "ui/framework/widgets/show.h"
#include "ui/framework/windows/fill_or_close.h"

REGISTER_COMPONENT(ScreenEventTower)

namespace {

using Ladder = LeaderboardModels<TowerLeaderboardScoreModel>;

constexpr int kShownPlaces = 5;
constexpr int kShownEnemies = 3;

Task<> EnterTower() {
  // It is made before the first wait, so that it can tell at the end whether the player has left
  // meanwhile; the screen is then not loaded.
  const WaitingPlayer player;
  const auto users = GameData::Instance()->Users;
  // The models are fetched only when the server is in use and they are not ready yet. A failure
  // throws, which GoToTower turns into an error popup.
  if (GameSetup::Instance()->UserServerEnable && !users->IsReadyForServer() &&
      !co_await WhileLoading(users->CheckAndInitUserModels())) {
    throw std::runtime_error("User Models Null");
  }
  if (!player.IsGone()) co_await ScreenNavigator::ContainerManager()->LoadScreenAsync("ScreenEventTower");
}

/// The tower's ladder needs the player's public profile.
Task<> GoToTower(int, Arg) {
  ServerManager::Instance()->CheckTime().Forget();
  // A locked tower only shows how it is unlocked, before any connection is asked for.
  if (!PlayerData::Manager().FeatureUnlockRoamingData->FeatureIsUnlocked(EFeature::Tower)) {
    co_return co_await PopupUtility::ShowToastMessage(Utils::LocalizeUnlockFeature(EFeature::Tower));
  }
  if (!PopupUtility::ConnectInternet(true, true)) co_return;
  try {
    co_await EnterTower().WasCancelled();
  } catch (const std::exception&) {
    Log::Exception("entering the tower");
    PopupUtility::SomethingWentWrong();
  }
}

const GotoTargets kTower{{.type = GotoType::TowerEvent, .open = GoToTower}};

}  // namespace

void ScreenEventTower::Inject(Scope& scope) {
  BaseMenu::Inject(scope);
  battleData = scope.Resolve<BattleData>();
  player = scope.Resolve<UserModelsServices>();
  _towerModeController = scope.Resolve<TowerModeController>();
}

void ScreenEventTower::OnStart() {
  BaseMenu::OnStart();
  leaderBoardButton->AddListener(this, &ScreenEventTower::OnClickLeaderBoardButton);
  startBattleButton->AddListener(this, &ScreenEventTower::OnClickStartBattle);
  // It brings tickets.
  Bus::Subscribe<NewDay>(this, [this] {
    // A hidden screen needs no update here, as ShowClimb draws the price whenever the screen is
    // entered again.
    if (IsActiveAndEnabled() && !isLock) DisplayCurrencyCost();
  });
}

Task<> ScreenEventTower::Initialize(Args args) {
  // The flag stays set once a battle has been paid for, and is cleared only when the screen is
  // initialized anew.
  isStarting = false;
  // The filling is not awaited, so that a slow server does not hold up the opening of the screen.
  RefeshData().Forget();
  return BaseMenu::Initialize(args);
}

void ScreenEventTower::EnterByPopupAction() {
  BaseMenu::EnterByPopupAction();
  RefeshData().Forget();
}

void ScreenEventTower::DidPopExit(Args args) {
  BaseMenu::DidPopExit(args);
  // Fill turns the loading sign on, and the player may leave before the fetching is over.
  PopupUtility::SetActiveMiniLoading(false).Forget();
}

Task<> ScreenEventTower::RefeshData() {
  if (!PopupUtility::ConnectInternet(false, true)) {
    ScreenNavigator::ContainerManager()->CloseWindow(this).Forget();
    co_return;
  }
  // Dropping the old ladder keeps the leaderboard button from opening it while the new one is on
  // its way.
  _leaderboardCache = nullptr;
  rankController->GetTransform().Parent()->Owner().SetActive(false);  // until the ladder has come
  co_await FillOrClose(this, Fill());
}

Task<> ScreenEventTower::Fill() {
  // The climb needs no server answer, so it is drawn before the first wait.
  ShowClimb();
  co_await PopupUtility::SetActiveMiniLoading(true);
  // The line may have been down when the climb ended.
  if (!PlayerData::Manager().TowerRoammingData->isFirstUpdateScore) co_await _towerModeController->UpdateScore();
  // The ladder is asked for after any pending score has been sent, so that the answer can include
  // it.
  co_await ShowRanking();
}

void ScreenEventTower::ShowClimb() {
  uiTowerFloorController->Init(*_towerModeController);
  uiTowerRewardController->Init(_towerModeController);
  uiTowerChestRewardController->Init(_towerModeController);
  DisplayCurrencyCost();

  // Past the limit, the coming soon sign replaces the modifiers, enemies and rewards, and the
  // battle button is switched off. The floors and the price above are drawn either way.
  isLock = _towerModeController->IsPassWorldLimit(worldLimited);
  ShowPart(uiListChallengeItem, !isLock);
  ShowPart(uiListSkeletonEnemy, !isLock);
  for (const Ref<SceneObject>& part : rewards) part->SetActive(!isLock);
  comingSoonAlert->SetActive(isLock);
  ActivateBattle(!isLock);
  if (isLock) return;
  uiListChallengeItem->Init(*_towerModeController);
  DisplayUISkeletonEnemy().Forget();
}

Task<> ScreenEventTower::ShowRanking() {
  _leaderboardCache = co_await _towerModeController->RequestRank(kShownPlaces);
  // The back end may have lost it, or the account, since it was told.
  if (_leaderboardCache && _towerModeController->IsMissingFrom(_leaderboardCache->Leaderboard)) {
    // The score is sent and the ladder fetched once more, not in a loop: if the player is still
    // missing, the second answer is used as it is.
    co_await _towerModeController->UpdateScore();
    _leaderboardCache = co_await _towerModeController->RequestRank(kShownPlaces);
  }

  std::optional<TowerLeaderboardScoreModel> own;
  if (_leaderboardCache) {
    const auto& [ladder, users] = *_leaderboardCache;
    // The ladder's own entry comes first. Without one, a player whose world id is above 0 gets an
    // unranked entry, and a player at world 0 gets none.
    own = ladder.EntryOf(player->UID());
    if (!own && _towerModeController->GetCurrentWorldId() > 0) own = UnrankedScore();
    // Without its players' profiles the ladder would have no names, so that only the player's own place shows.
    if (own) rankController->Refresh(users.empty() ? Ladder() : ladder, own, RankTier::Silver, users);
  }
  // With no ladder or no entry of the player's own, the panel that RefeshData hid stays hidden.
  rankController->GetTransform().Parent()->Owner().SetActive(own.has_value());
}

TowerLeaderboardScoreModel ScreenEventTower::UnrankedScore() const {
  TowerLeaderboardScoreModel score;
  score.UserId = player->UserId();
  score.UID = player->UID();
  // The current world's id serves as the score, so the entry can be made without the server.
  score.Score = _towerModeController->GetCurrentWorldId();
  score.Rank = TowerModeController::kUnranked;
  return score;
}

void ScreenEventTower::DisplayCurrencyCost() {
  // The cost is kept because the start button pays with this very item: the player is charged what
  // was shown.
  _currencyCost = _towerModeController->GetCurrencyCost();
  ShowPrice(*startBattleButton, _currencyCost);
  // ShowPrice comes first, and the label is then written over in the tower's own form, so that a
  // quantity of 5 reads x5. The label is found by name, so renaming Price or Label in the layout
  // breaks this.
  const Ref<Transform> price = startBattleButton->GetTransform().FindDescendant("Price");
  price->Find("Label")->GetComponent<Label>()->SetText(Format(CURRENCY_COST, _currencyCost->Quantity));
}

Task<> ScreenEventTower::DisplayUISkeletonEnemy() {
  // The ids are kept in a member, which outlasts the wait. Scaling and lining up come after it, as
  // they work on the figures that SetData brings in.
  enemyIds = _towerModeController->GetEnemyIds(kShownEnemies);
  co_await uiListSkeletonEnemy->SetData(enemyIds);
  uiListSkeletonEnemy->SetSkeletonScale(_towerModeController->GetEnemyPostureScale());
  uiListSkeletonEnemy->LineUp();
}

void ScreenEventTower::ActivateBattle(bool isActive) {
  // An open climb stays red while the player cannot pay for it, and then says what is missing.
  if (!isActive) startBattleButton->SetActiveButton(false);
}

void ScreenEventTower::OnClickStartBattle() {
  // A second press while the battle is loading stops here, before it could pay again.
  if (isStarting || !PopupUtility::ConnectInternet(true, true)) return;
  if (!PopupUtility::Pay(_currencyCost, ZQAnalyticsServiceSource::tower_event)) return;
  // The flag is set only after the payment, so that a failed one leaves the button usable.
  isStarting = true;
  // The world must be in the battle data before the analytics call reads it.
  battleData->Config(GameMode::Tower, _towerModeController->GetCurrentWorldId(), 0);
  Utils::AnalyticsStartGame(*gameData, *battleData);
  PopupUtility::LeaveForBattle().Forget();
}

void ScreenEventTower::OnClickLeaderBoardButton() {
  if (!PopupUtility::ConnectInternet(true, true)) return;
  if (!_leaderboardCache) {
    Debug::LogError("The tower's ladder has not come yet.");
    PopupUtility::SomethingWentWrong();
    return RefeshData().Forget();  // so that the next press finds it
  }
  // The player's unranked entry goes along with the ladder, which holds only the places that were
  // asked for and may lack theirs.
  const auto board = LeaderboardData::Of(*_leaderboardCache, UnrankedScore(), GameMode::Tower, RankTier::Silver);
  ScreenNavigator::ContainerManager()->LoadModalAsync("PopupTowerLeaderboard", {board}).Forget();
}
