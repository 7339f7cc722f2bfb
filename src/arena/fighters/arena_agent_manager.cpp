/*
 * Spawns, equips and resets the two heroes of an arena battle, and sums up the damage they deal. A
 * hero is first spawned with the tags, layers and brain of his side, then given his record and
 * stats by `Initialize`, and reset before every round. The spawn points are remembered for those
 * resets. Since the two may spawn at the same time, either of `Player` and `Opponent` can still be
 * empty while the other is in use.
 */
#include "arena/fighters/arena_agent_manager.h"

#include "ai/arena/hero_brain.h"
#include "ai/engine/black_board.h"
#include "arena/fighters/hero_battle_data.h"
#include "combat/actors/hero.h"
#include "combat/damage/character_damage_event_processor.h"
#include "combat/damage/formulas.h"
#include "combat/heroes/hero_outfit.h"
#include "combat/passives/passive_source_handler.h"
#include "combat/skills/active_skill_manager.h"
#include "combat/status/character_status_applier.h"
#include "combat/units/unit_manager.h"
#include "config/core/config_utils.h"
#include "config/modes/arena_table.h"
#include "foundation/helpers/tags.h"
#include "gameplay/health_bars/health_bars.h"
#include "movement/body/character_actor.h"
#include "movement/input/character_brain.h"
#include "movement/states/attack.h"
#include "movement/states/character_state_controller.h"
#include "platform/core/bus.h"
#include "platform/core/wait.h"
#include "platform/draw/drawable.h"
#include "ui/framework/utils/item_rules.h"

REGISTER_COMPONENT(ArenaAgentManager)

struct ArenaAgentManager::Side {
  // The hero's own tag and layer stand beside those he aims at. The two spawn methods pass the
  // same values crosswise, so that each hero targets the other.
  const char* tag;
  const char* targetTag;
  int layer;
  int targetLayer;
  int sortingOrder;
};

void ArenaAgentManager::Inject(Scope& scope) {
  Resolver = scope;
  UnitManager = scope.Resolve<::UnitManager>();
}

void ArenaAgentManager::OnStart() { Bus::Subscribe<Damage>(this, &ArenaAgentManager::OnDamage); }

void ArenaAgentManager::OnDamage(const Damage& damage) {
  for (const Ref<Hero>& hero : {Player, Opponent}) {
    // The fraction is cut off at each hit, not from the sum: ten hits of 12.9 add 120, not 129.
    // Damage from other sources is left out.
    if (hero && damage.Source == hero) hero->TotalDamage += static_cast<int64_t>(damage.Value);
  }
}

std::shared_ptr<AgentBehavior> ArenaAgentManager::GetWeaponBehavior(WeaponType weaponType) const {
  // If a weapon is listed twice, the first entry counts.
  const auto entry = std::ranges::find(behaviorAvailable, weaponType, &BehaviorComponent::WeaponType);
  return entry == behaviorAvailable.end() ? nullptr : entry->Behavior;
}

Task<Ref<Hero>> ArenaAgentManager::SpawnPlayer(WeaponType weaponType, Vec3 position) {
  // Kept for `ResetPosition`, which brings him back here before each round.
  playerSpawnPoint = position;
  Player = co_await Spawn(weaponType, position, {Tags::Player, Tags::Opponent, Layers::Player, Layers::Opponent, 999});
  // Either of the two may arrive first.
  UnitManager->hero = Player;
  co_return Player;
}

Task<Ref<Hero>> ArenaAgentManager::SpawnOpponent(WeaponType weaponType, Vec3 position) {
  opponentSpawnPoint = position;
  const Ref<Hero> hero =
      co_await Spawn(weaponType, position, {Tags::Opponent, Tags::Player, Layers::Opponent, Layers::Player, 998});
  // He was spawned by the same call as the player's hero, so his team has to be set apart here.
  hero->vitals->SetTeamId(Formulas::OPPONENT_TEAM_ID);
  if (const auto bar = hero->GetComponentInChildren<HeroHealthBar>()) bar->SetOpponentHealthBar();
  Opponent = hero;
  co_return hero;
}

Task<Ref<Hero>> ArenaAgentManager::Spawn(WeaponType weaponType, Vec3 position, Side side) {
  // The opponent comes through `UnitManager->SpawnPlayer` as well. That is why `SpawnPlayer` above
  // names the unit manager's hero itself.
  const Ref<Hero> hero = (co_await UnitManager->SpawnPlayer(Utils::GetHeroWeaponKey(weaponType), position)).As<Hero>();
  hero->Owner().SetActive(true);
  hero->Owner().tag = side.tag;
  hero->Owner().SetLayer(side.layer);
  hero->meshRenderer->sortingOrder = side.sortingOrder;
  // The AI plays the player's hero too, so this holds for both sides.
  hero->characterBrain->SetBrainType(true);
  hero->TargetTag = side.targetTag;
  hero->TargetLayer = side.targetLayer;
  hero->TargetLayerMask = LayerMask::Of(side.targetLayer);
  // The brain gets its surroundings here, but its `Initialize` and its target only in warm-up,
  // once the other hero is there.
  const Ref<HeroBrain> brain = hero->Owner().GetOrAddComponent<HeroBrain>();
  if (Resolver) brain->Inject(*Resolver);
  // Null for a weapon that is not in the list.
  brain->SetBehavior(GetWeaponBehavior(weaponType));
  brain->context = hero;
  co_return hero;
}

// Not a coroutine, so the body runs to its end within the call, and the hero is set up in the
// frame in which he was spawned.
Task<> ArenaAgentManager::Initialize(Ref<Hero> hero, std::shared_ptr<const HeroBattleData> build,
                                     std::shared_ptr<IAgentAttributes> attributes,
                                     std::vector<std::shared_ptr<ItemState>> equippedItem) {
  HeroDataConfiguration& setup = hero->GetHeroDataConfiguration();
  setup.HeroId = build->Hero().HeroId;
  setup.EquippedWeapon = build->Weapon();
  // Points at the models inside the build but shares ownership of the whole build. The record thus
  // stays valid for as long as the hero holds it, without a copy.
  setup.Record = std::shared_ptr<const UserModels>(build, &build->Models);
  HeroOutfit::PutOn(*hero, *attributes);
  // Not waited for, so these boons may still be on their way when the method returns. The hero's
  // token ends the work if he is destroyed first.
  HeroOutfit::AddPerkBoons(hero, std::move(equippedItem), hero->DestroyToken()).Forget();
  hero->damageEventProcessor->SkipGetHurt(true);
  hero->damageEventProcessor->SkipInvulnerable(true);
  hero->characterStateController->GetState(StateRole::GroundAttack).As<GroundAttack>()->DisableMovement();
  const float bonus = ConfigUtils::GetDatabase<ArenaPvPConfig>()->arenaBuff.hpBuff;
  // Silently, or it would float up as a heal.
  hero->attributes->AttachModifier(
      MakeModifier(AttributeType::HealthMax, MathOperation::MultiplyPercent, bonus, "Buff Arena"), false, true);
  return {};
}

void ArenaAgentManager::ResetPosition() {
  // Each hero is tested on his own, so one can be moved while the other is missing.
  if (Player) Player->characterActor->Teleport(playerSpawnPoint);
  if (Opponent) Opponent->characterActor->Teleport(opponentSpawnPoint);
}

void ArenaAgentManager::ResetAll(Ref<Hero> hero, bool reset) {
  if (!hero) return;
  hero->vitals->Revive();
  hero->statusApplier->CleanEffect();
  // Rage does not carry over: every round starts from 0.
  hero->activeSkillManager->ResetRage(0);
  hero->activeSkillManager->ResetStateSkill(hero);
  if (const Ref<HeroBrain> brain = hero->GetComponent<HeroBrain>()) brain->Reset();
  if (const Ref<BlackBoard> board = hero->GetComponent<BlackBoard>()) {
    board->SetBool(GameWorldIds::IsDodgeActive, false);
    // His brain takes the starter hero for one without a skill.
    board->SetBool(GameWorldIds::CanUseSkill0, hero->activeSkillManager->ActiveSkill() != nullptr);
  }
  if (reset) hero->HandlerPassive().ReInitialize();
  CharacterStateController& states = *hero->characterStateController;
  // A hero who ended the round in another state is brought out of it by force. One already in
  // movement is left alone and does not enter it again.
  if (!states.IsIn(StateRole::Movement)) states.ForceState(StateRole::Movement);
  ResetRotation(hero).Forget();
}

Task<> ArenaAgentManager::ResetRotation(Ref<Hero> hero) {
  // By the next frame both heroes have been reset and stand on their marks, so the middle is right
  // for either.
  co_await NextFrame(DestroyToken());
  // The token belongs to the manager, not to the hero, so he may have gone during the wait and is
  // tested again.
  if (!hero || !Player || !Opponent || !hero->GetComponentInChildren<HeroBrain>()) co_return;
  // Both turn to the same point and so face each other. With the heroes at x = -4 and x = 6 it
  // lies at 1, to the right of one and to the left of the other.
  hero->characterActor->FacingTarget((Player->MidPosition() + Opponent->MidPosition()) / 2.0f);
}
