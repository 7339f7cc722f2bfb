/*
 * Takes an arena battle from loading up to the moment the two heroes may fight. Warm-up goes on to
 * prepare, then boon selection, then start, which hands over to `ArenaBattleState`. The states
 * pass nothing to each other directly: they share the payload and the two heroes held by
 * `ArenaAgentManager`. Warm-up therefore has to finish first, since the later states use both
 * heroes and what the payload says about them.
 */
#include "arena/battle/arena_setup_states.h"

#include "ai/arena/hero_brain.h"
#include "arena/battle/arena_battle_popups.h"
#include "arena/battle/arena_boon_generator.h"
#include "arena/battle/arena_map_manager.h"
#include "arena/battle/arena_round_states.h"
#include "arena/battle/screen_arena_battle.h"
#include "arena/duel/arena_map_configuration.h"
#include "arena/fighters/arena_agent_manager.h"
#include "arena/fighters/arena_hero_factory.h"
#include "arena/fighters/hero_battle_data.h"
#include "arena/season/arena_mode_controller.h"
#include "combat/actors/hero.h"
#include "combat/boons/boon_manager.h"
#include "combat/passives/passive_source_handler.h"
#include "config/equipment/base_equipment.h"
#include "config/modes/arena_table.h"
#include "domain/items/item_state.h"
#include "domain/messages/boon_messages.h"
#include "movement/camera/camera_controller.h"
#include "platform/assets/instantiate.h"
#include "platform/core/bus.h"
#include "platform/core/wait.h"
#include "platform/physics/collider_2d.h"
#include "ui/framework/navigation/screen_navigator.h"

void ArenaWarmUpState::Inject(Scope& scope) {
  ArenaStateBase::Inject(scope);
  Resolver = scope;
  CameraController = scope.Resolve<::CameraController>();
  controller = scope.Resolve<ArenaModeController>();
}

Task<AsyncState::Transition> ArenaWarmUpState::Execute(CancelToken cancellation) {
  // The map has to be in the payload before the heroes are set up, because `SetUpHero` reads their
  // spawn points from it.
  payload->MapConfiguration = co_await MapManager->LoadEnvironment(payload->ArenaMapKey);
  // Fit to be shown, too.
  payload->Player = std::make_shared<UserModels>(HeroBattleData(*controller->Player).Models);
  payload->OpponentData = {std::make_shared<UserModels>(HeroBattleData(*controller->Opponent->Models).Models),
                           controller->Opponent->Slot};
  factory = std::make_shared<ArenaHeroFactory>(Resolver);
  // Both heroes are built side by side and may arrive in either order. Past this await the manager
  // holds both, which the lines below depend on.
  co_await WhenAll({SetUpHero(payload->Player, true), SetUpHero(payload->OpponentData.Models, false)})
      .WithCancellation(cancellation);

  const Ref<Hero> player = ArenaAgentManager->Player;
  const Ref<Hero> opponent = ArenaAgentManager->Opponent;
  // A brain can get its target only now that both heroes exist. The two pairs make each hero the
  // other's target.
  for (const auto& [hero, target] : {std::pair(player, opponent), std::pair(opponent, player)}) {
    const Ref<HeroBrain> brain = hero->GetComponentInChildren<HeroBrain>();
    brain->Initialize();
    brain->SetTarget(target);
  }
  const Ref<WindowContainerManager> windows = ScreenNavigator::ContainerManager();
  // The battle goes on without its screen if that is not open.
  if (const auto screen = windows->GetScreen<ScreenArenaBattle>()) screen->WarmUp(player, opponent);
  payload->PlayerActor = player;
  payload->OpponentActor = opponent;
  // `SetUpHero` has just started the passives, so the first `ArenaPrepareState` must not start
  // them a second time.
  payload->ShouldReInitPassive = false;

  const BoxCollider2D& bound = *payload->MapConfiguration->mapBound;
  CameraController->SetCameraBound(bound);
  co_await CameraController->SetPositionCamera(bound.GetTransform().Position(), 0);
  co_await windows->HideActivityAsync("ScreenLoading");
  // Stops a battle cancelled during loading before `UsePaidBattle` is reached.
  cancellation.ThrowIfCancelled();
  controller->UsePaidBattle();
  co_return GoTo<ArenaPrepareState>();
}

Task<> ArenaWarmUpState::SetUpHero(std::shared_ptr<const UserModels> models, bool isPlayer) {
  // This one build supplies the weapon, the stats, the worn items and the passives, so they all
  // come from the same record.
  const auto build = std::make_shared<HeroBattleData>(*models);
  const WeaponType weapon = build->Weapon()->Definition().weaponType;
  const ArenaMapConfiguration& map = *payload->MapConfiguration;
  const Ref<Hero> hero =
      co_await (isPlayer ? ArenaAgentManager->SpawnPlayer(weapon, map.playerSpawnPoint->Position())
                         : ArenaAgentManager->SpawnOpponent(weapon, map.opponentSpawnPoint->Position()));
  // Nothing that takes time may be awaited between the spawn and this call, as `Initialize` has to
  // come in the frame of the spawn. The stats start from the preset of the spawned hero, so they
  // cannot be made earlier.
  co_await ArenaAgentManager->Initialize(hero, build, factory->InitAgent(build, hero->attributes->GetPreset()),
                                         build->EquippedItems());
  Instantiate(isPlayer ? "arena_mark_player" : "arena_mark_opponent", hero->GetTransform());
  // Runes and equipment add to the same handler, one after the other. Warm-up waits for both, so
  // the loading screen stays until the passives have started.
  co_await factory->InitRunePassive(build, hero->HandlerPassive());
  co_await factory->InitEquipmentPassive(build, hero->HandlerPassive());
}

Task<AsyncState::Transition> ArenaPrepareState::Execute(CancelToken cancellation) {
  // The teleport comes before the resets, because they turn each hero in the next frame towards a
  // point worked out from where both stand.
  ArenaAgentManager->ResetPosition();
  ArenaAgentManager->ResetPlayer(payload->ShouldReInitPassive);
  ArenaAgentManager->ResetOpponent(payload->ShouldReInitPassive);
  co_await Delay(1, cancellation);
  co_return GoTo<ArenaBoonSelectionState>();
}

Task<AsyncState::Transition> ArenaBoonSelectionState::Execute(CancelToken cancellation) {
  // True from `Pick` does not mean that a boon was given: the candidates may have run out or been
  // refused. The views are checked as well, so that no popup opens with nothing to tell.
  if (!co_await Pick(cancellation)) co_return GoTo<ArenaStartState>();
  const auto views = ArenaAgentManager->Player->boonManager->GetBoonsViewFromSelectUser();
  if (views.empty()) co_return GoTo<ArenaStartState>();

  // The popup gets just the boons not shown in earlier rounds, while the screen gets the full
  // list. With A and B in `BoonGenerate` and views A, B and C, `fresh` ends as C, and
  // `BoonGenerate` becomes A, B, C.
  std::vector<BoonViewItemData> fresh = views;
  std::erase_if(fresh, [&](const auto& view) { return std::ranges::count(payload->BoonGenerate, view) > 0; });
  std::ranges::copy(fresh, std::back_inserter(payload->BoonGenerate));
  const Ref<WindowContainerManager> windows = ScreenNavigator::ContainerManager();
  co_await windows->LoadModalAsync("ArenaPopupViewBoon", {fresh});
  const auto popup = windows->GetModal<ArenaPopupViewBoon>();
  // The popup can vanish without being closed by its own flag, so a missing one ends the wait too.
  co_await WaitUntil([popup] { return !popup || popup->WaitForClosed.Value(); }, cancellation);
  if (const auto screen = windows->GetScreen<ScreenArenaBattle>()) screen->ReloadBoonGenerates(views);
  co_return GoTo<ArenaStartState>();
}

Task<bool> ArenaBoonSelectionState::Pick(CancelToken cancellation) {
  // The offer is drawn up for the player's hero alone, and the opponent receives whatever is
  // picked from it.
  const auto offer = ArenaBoonGenerator::Generate(ArenaAgentManager->Player, Config().excludedBoons);
  if (!offer.IsSuccess()) co_return false;
  BoonList candidates = offer.Result;
  // `left` counts boons given, not draws. A drawn boon leaves the candidates before it is tested,
  // so a refused one is not drawn again and costs no turn. With 3 to give, 5 candidates and one
  // refusal, four draws give 3 boons and leave 1 candidate.
  for (int left = Config().arenaModeConfigs.totalBoons; left > 0;) {
    const BoonPtr boon = ArenaBoonGenerator::PickBoonByWeight(candidates);
    if (!boon) break;  // none is left that may be given
    std::erase(candidates, boon);
    if (ArenaAgentManager->Player->boonManager->IsNotAllowBoon(*boon)) continue;
    // Each boon manager takes what is meant for its hero, and runes that count boons hear of it.
    for (const Ref<Hero>& hero : {ArenaAgentManager->Player, ArenaAgentManager->Opponent}) {
      Bus::Publish(BoonSelected{boon->DbKey(), /*IsLevelUp=*/true, BoonIncomeSource::UserSelected, hero});
    }
    --left;
    co_await DelayFrames(2, cancellation);
  }
  co_return true;
}

Task<AsyncState::Transition> ArenaStartState::Execute(CancelToken cancellation) {
  const Ref<WindowContainerManager> windows = ScreenNavigator::ContainerManager();
  co_await windows->LoadModalAsync("PopupArenaCoolDown", {payload->Player, payload->OpponentData.Models});
  const auto popup = windows->GetModal<PopupArenaCoolDown>();
  co_await WaitUntil([popup] { return !popup || popup->IsCompleted.Value(); }, cancellation);
  // The flags change only after the countdown has completed or its popup has gone, and on both
  // heroes, so neither gets a head start.
  Tell(GameWorldIds::BattleStarted, true);
  Tell(GameWorldIds::PauseGame, false);
  co_return GoTo<ArenaBattleState>();
}
