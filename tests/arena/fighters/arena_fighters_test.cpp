/*
 * Builds arena heroes from player records and lets them fight without the booted game. A record
 * becomes battle data, the weapon in it decides which hero is spawned, and the factory turns the
 * rest into stats and passives. EnterBoth then gives each hero's brain the other as its target,
 * and Fight raises the flag that opens the battle. The tests check that a hero depends on his own
 * record alone, that both sides are treated alike, and that a reset leaves both ready for another
 * round.
 */
#include <gmock/gmock.h>

#include "ai/arena/hero_brain.h"
#include "ai/enemy_test.h"
#include "arena/fighters/arena_agent_manager.h"
#include "arena/fighters/arena_hero_factory.h"
#include "arena/fighters/hero_battle_data.h"
#include "combat/boons/boon_ids.h"
#include "combat/boons/boon_manager.h"
#include "combat/passives/passive_source_handler.h"
#include "combat/runes/base_rune_passive.h"
#include "combat/skills/active_skill.h"
#include "combat/skills/active_skill_manager.h"
#include "config/equipment/base_equipment.h"
#include "config/mastery/mastery_table.h"
#include "domain/items/item_state.h"
#include "domain/messages/boon_messages.h"
#include "domain/messages/combat_messages.h"
#include "domain/records/hero_record.h"
#include "movement/states/character_state_controller.h"
#include "movement/states/dash.h"
#include "platform/assets/instantiate.h"
#include "platform/physics/physics_settings.h"

namespace {

constexpr int kFirstWeapon = 40000;
// The weapons have consecutive keys, 40000 to 40007, so a number from 0 to 7 added to the first
// key names one of them.
constexpr int kWeapons = 8;

UserEquipmentModels Gear(int key, ItemRarity rarity = ItemRarity::Rare) {
  UserEquipmentModels item;
  item.DbKey = key;
  item.Rarity = rarity;
  item.Level = 10;
  // The thousands digit of the key gives the type: 41007 / 1000 = 41 and 41 % 10 = 1, while the
  // weapons at 40000 give 0.
  item.EquipmentType = EquipmentType(key / 1000 % 10);
  return item;
}

// The weapon comes first in the list and the other piece second; a test below changes the second
// one by its index.
UserModels Fighter(int weapon, int heroId = 1) {
  return {.UserId = "someone",
          .Inventory = {.Equipments = {Gear(weapon), Gear(41007)}},
          .Hero = {.HeroId = heroId, .HeroLevel = 20, .HeroStar = 1, .SkillTree = 4}};
}

class ArenaFightersTest : public EnemyTest {
 protected:
  ArenaFightersTest() {
    AddWalls(-16, 16);
    units->teamManager = nullptr;
  }

  Ref<Hero> Enter(bool isPlayer, const UserModels& record) {
    return Await(Bring(agents, factory, isPlayer, std::make_shared<HeroBattleData>(record)));
  }
  // Both heroes must exist before either brain gets its target, hence the separate loops. The
  // reset comes last, and the short run lets them settle on their marks.
  void EnterBoth(const UserModels& player, const UserModels& opponent) {
    Enter(true, player);
    Enter(false, opponent);
    for (const bool isPlayer : {true, false}) {
      HeroBrain& brain = *(isPlayer ? agents->Player : agents->Opponent)->GetComponent<HeroBrain>();
      brain.Initialize();
      brain.SetTarget(isPlayer ? agents->Opponent : agents->Player);
    }
    for (const Ref<Hero>& hero : {agents->Player, agents->Opponent}) agents->ResetAll(hero, false);
    Run(0.3);
  }
  // The flag is set on each hero's own blackboard. Tests that steer the heroes by hand leave it
  // down.
  void Fight() {
    for (const Ref<Hero>& hero : {agents->Player, agents->Opponent}) {
      hero->GetComponent<BlackBoard>()->SetBool(GameWorldIds::BattleStarted, true);
    }
  }

  ArenaHeroFactory factory{scope};
  const Ref<ArenaAgentManager> agents =
      Instantiate<ArenaAgentManager>("ArenaAgentManager", {.scope = scope.get(), .active = true});

 private:
  /// In one go, because a hero must have his weapon before his first frame.
  static Task<Ref<Hero>> Bring(Ref<ArenaAgentManager> agents, ArenaHeroFactory factory, bool isPlayer,
                               std::shared_ptr<HeroBattleData> build) {
    // The arguments are taken by value, so they stay alive in the coroutine while it waits. The
    // weapon type has to be known first, because the hero is spawned for it.
    const WeaponType weapon = build->Weapon()->Definition().weaponType;
    const Ref<Hero> hero =
        isPlayer ? co_await agents->SpawnPlayer(weapon, {-8, 0, 0}) : co_await agents->SpawnOpponent(weapon, {8, 0, 0});
    // The stats start from the preset of the spawned hero, so they can only be made now. The
    // passives come after Initialize, when the hero has his stats and items.
    const auto stats = factory.InitAgent(build, hero->attributes->GetPreset());
    co_await agents->Initialize(hero, build, stats, build->EquippedItems());
    co_await factory.InitRunePassive(build, &hero->HandlerPassive());
    co_await factory.InitEquipmentPassive(build, &hero->HandlerPassive());
    co_return hero;
  }
};

class ArenaWeaponsTest : public ArenaFightersTest, public testing::WithParamInterface<int> {};

TEST_P(ArenaWeaponsTest, BothHitDodgeAndCastUntilOneFalls) {
  // Pairs each weapon with the one three places on, wrapping round at eight: parameter 6 gives
  // weapons 40006 and 40001. A fighter therefore never meets his own weapon.
  const int other = (GetParam() + 3) % kWeapons;
  EnterBoth(Fighter(kFirstWeapon + GetParam(), GetParam() + 1), Fighter(kFirstWeapon + other, other));
  struct Deeds {
    int casts = 0;
    int evasions = 0;
    // The lowest and highest x the hero has reached, not a vector in space. It starts with both at
    // his first position.
    Vec2 reach{0};
  };
  // The handlers below keep references to the entries. A map never moves its entries when another
  // is added, so the first reference survives the second insertion.
  std::map<Hero*, Deeds> deeds;
  for (const Ref<Hero>& hero : {agents->Player, agents->Opponent}) {
    Deeds& his = deeds[hero.Get()];
    const float x = X(hero);
    his.reach = {x, x};
    hero->characterStateController->OnStateChange.Subscribe([&his](CharacterState&, CharacterState& next) {
      his.evasions += next.Role() == StateRole::Dash || next.Role() == StateRole::Jump;
    });
    hero->activeSkillManager->OnActiveSkill.Subscribe([&his](bool on) { his.casts += on; });
    // Full rage lets both cast early in the fight. It is filled after the subscription, so no cast
    // is missed.
    hero->activeSkillManager->ResetRage(100);
  }
  Fight();
  // The condition does two jobs: it widens the reach each time it is asked, and it ends the fight
  // at the first death or after 60 seconds.
  TimeUntil(
      [&] {
        for (auto& [hero, his] : deeds) his.reach = {std::min(his.reach.x, X(hero)), std::max(his.reach.y, X(hero))};
        return agents->Player->vitals->IsDead || agents->Opponent->vitals->IsDead;
      },
      60);
  // The loser has to meet these demands too, so a hero who only stands there and is beaten fails
  // the test.
  for (const auto& [hero, his] : deeds) {
    const std::string who = hero->Owner().tag;
    EXPECT_GT(hero->TotalDamage, 0) << who;
    EXPECT_GT(his.casts, 0) << who;
    EXPECT_GT(his.evasions, 0) << who;
    EXPECT_GT(his.reach.y - his.reach.x, 4) << who;
  }
}

INSTANTIATE_TEST_SUITE_P(Each, ArenaWeaponsTest, testing::Range(0, kWeapons));

TEST_F(ArenaFightersTest, ARecordGivesItsOwnStatsAndNothingOfThePlayers) {
  const auto preset = Assets::Load<AttributePreset>("Stats_Hero");
  // Makes new battle data on each call, so changes to the record between two calls show in the
  // result.
  const auto stat = [&](const UserModels& record, AttributeType type) {
    return factory.InitAgent(std::make_shared<HeroBattleData>(record), preset)->GetModifiedValue(type);
  };
  using enum AttributeType;
  UserModels record = Fighter(kFirstWeapon);
  const float attack = stat(record, Attack);
  const float health = stat(record, HealthMax);
  // Raises the local player's own hero to level 70. The stats of a record must not move with it.
  Player().HeroRoammingData->GetHeroUserData(1).Level = 70;
  EXPECT_EQ(stat(record, Attack), attack);

  record.Inventory.Materies = {{static_cast<int>(MasteryType::WeaponATK), 1}};
  EXPECT_GT(stat(record, Attack), attack);
  EXPECT_EQ(stat(record, HealthMax), health);
  // Both copies of a rune count for the stats.
  record.Inventory.Materies = {{static_cast<int>(MasteryType::WeaponATK), 0}};
  // The mastery is back at level 0, so whatever is gained over the first value comes from the
  // rune.
  record.Inventory.Runes = {{.DbKey = 2}};
  const float one = stat(record, Attack);
  record.Inventory.Runes.push_back(record.Inventory.Runes[0]);
  EXPECT_GT(one, attack);
  EXPECT_GT(stat(record, Attack), one);
  // Without battle data there are no stats either, and the caller gets null.
  EXPECT_EQ(factory.InitAgent(nullptr, preset), nullptr);
}

// Hero, weapon, star, skill tree, rarity, rune and artifact all lie outside the known range here.
// Hero and weapon fall back to defaults, and health above zero shows that usable stats still come
// out.
TEST_F(ArenaFightersTest, WhatThisVersionLacksIsLeftOutOfARecord) {
  UserModels record = Fighter(99999, 77);
  record.Hero.HeroStar = record.Hero.SkillTree = 1000;
  record.Inventory.Equipments[1].Rarity = ItemRarity(50);
  record.Inventory.Runes = {{.DbKey = 999}};
  record.Inventory.Artifacts = {{999, 3}};
  const Ref<Hero> hero = Enter(true, record);
  EXPECT_EQ(hero->GetHeroDataConfiguration().HeroId, UserModels::HeroDefault);
  EXPECT_EQ(hero->GetHeroDataConfiguration().EquippedWeapon->DbKey, kFirstWeapon);
  EXPECT_GT(hero->vitals->Health, 0);
}

// For the stats both copies count, as tested above, but the two together may create only one
// passive.
TEST_F(ArenaFightersTest, OfTwoCopiesOfARuneOnlyTheRarerWorks) {
  UserModels record = Fighter(kFirstWeapon);
  record.Inventory.Runes = {{.DbKey = 3, .Rarity = ItemRarity::Rare}, {.DbKey = 3, .Rarity = ItemRarity::Legendary}};
  const Ref<Hero> hero = Enter(true, record);
  EXPECT_EQ(hero->HandlerPassive().GetPassives<IRunePassive>().size(), 1);
}

TEST_F(ArenaFightersTest, EachHasHisOwnPassiveMasteryAndDash) {
  UserModels strong = Fighter(kFirstWeapon + 6, 1);
  strong.Inventory.Materies = {{static_cast<int>(MasteryType::IncrementSkillDamageLevel), 5}};
  EnterBoth(Fighter(kFirstWeapon, 6), strong);
  EXPECT_EQ(ActiveSkill::GetBonusDamageMastery(agents->Player), 0);
  EXPECT_GT(ActiveSkill::GetBonusDamageMastery(agents->Opponent), 0);

  // The attacker comes first in the message. The bus reaches both heroes, so each has to check
  // that the hit is his own before he gains rage.
  Bus::Publish(AttackHit{agents->Opponent, agents->Player, true});
  EXPECT_EQ(agents->Player->activeSkillManager->Rage(), 0);
  EXPECT_GT(agents->Opponent->activeSkillManager->Rage(), 0);

  // A hero can be hit as long as his layer collides with the damage layer. A dash switches that
  // off for the whole layer, which is why the two heroes need different ones.
  const auto isHittable = [](int layer) {
    return PhysicsSettings::Get().GetLayerCollisionMask(layer).Contains(Layers::Damage);
  };
  agents->Opponent->characterStateController->ForceState<Dash>();
  EXPECT_TRUE(isHittable(Layers::Player));
  EXPECT_FALSE(isHittable(Layers::Opponent));
}

TEST_F(ArenaFightersTest, TheLightningOfADashStrikesTheRival) {
  EnterBoth(Fighter(kFirstWeapon), Fighter(kFirstWeapon));
  agents->Opponent->boonManager->OnBoonSelected({.BoonId = BoonIds::_21_LightningDash});
  agents->Opponent->characterActor->Teleport(agents->playerSpawnPoint + Vec3(6, 0, 0));
  Run(0.2);
  // Listening starts only after the heroes have settled, so the single hit counted below belongs
  // to the dash.
  const auto& hits = Listen<Damage>();
  agents->Opponent->characterStateController->ForceState<Dash>();
  Run(1);
  ASSERT_EQ(hits.size(), 1);
  EXPECT_EQ(hits[0].Target, agents->Player);
}

TEST_F(ArenaFightersTest, ASpearsThrustLandsWithItsTipOrItsShaft) {
  EnterBoth(Fighter(kFirstWeapon + 4), Fighter(kFirstWeapon));
  const auto& hits = Listen<Damage>();
  // At 3 units the shaft reaches the rival, at 5 only the tip. Either way one thrust must count
  // once, not once for each part that touches.
  for (const float distance : {3.0f, 5.0f}) {
    agents->ResetPosition();
    agents->Opponent->characterActor->Teleport(agents->playerSpawnPoint + Vec3(distance, 0, 0));
    Run(0.5);
    const size_t before = hits.size();
    // Held for 0.05 seconds and then released, which makes one press and so one attack.
    agents->Player->GetComponent<HeroBrain>()->SetAttack(true);
    Run(0.05);
    agents->Player->GetComponent<HeroBrain>()->SetAttack(false);
    Run(1);
    EXPECT_EQ(hits.size() - before, 1) << distance;
  }
}

TEST_F(ArenaFightersTest, MeleeBonusesServeBothSides) {
  EnterBoth(Fighter(kFirstWeapon), Fighter(kFirstWeapon));
  for (const auto& [source, target] :
       {std::pair(agents->Player, agents->Opponent), {agents->Opponent, agents->Player}}) {
    // Without critical hits the same blow gives the same damage, so a higher value can only come
    // from the melee bonus.
    SetStat(source, AttributeType::CriticalChance, 0);
    const auto damage = [&] { return Hit(source, target, 100).damage; };
    const float plain = damage();
    SetStat(source, AttributeType::MeleeDamageBonusPercent, 50);
    EXPECT_GT(damage(), plain);
  }
}

TEST_F(ArenaFightersTest, ANewRoundFindsBothAliveOnTheirMarks) {
  EnterBoth(Fighter(kFirstWeapon), Fighter(kFirstWeapon + 5));
  Fight();
  Run(3);
  const int64_t dealt = agents->Player->TotalDamage;
  Kill(agents->Player, agents->Opponent);
  EXPECT_GT(agents->Player->TotalDamage, dealt);
  Run(1);
  // The flag goes down before the reset, or the brains would walk the heroes off their marks
  // before they are measured.
  for (const Ref<Hero>& hero : {agents->Player, agents->Opponent}) {
    hero->GetComponent<BlackBoard>()->SetBool(GameWorldIds::BattleStarted, false);
  }
  agents->ResetPosition();
  agents->ResetPlayer(true);
  agents->ResetOpponent(true);
  Run(0.5);
  EXPECT_NEAR(X(agents->Player), -8, 0.5);
  EXPECT_NEAR(X(agents->Opponent), 8, 0.5);
  // A positive sign faces right: the player on the left and the opponent on the right have to look
  // at each other.
  EXPECT_GT(agents->Player->characterActor->FacingSign(), 0);
  EXPECT_LT(agents->Opponent->characterActor->FacingSign(), 0);
  for (const Ref<Hero>& hero : {agents->Player, agents->Opponent}) {
    EXPECT_EQ(hero->vitals->GetHealthPercent(), 1);
    EXPECT_EQ(hero->activeSkillManager->Rage(), 0);
  }
  EXPECT_GT(agents->Player->TotalDamage, dealt) << "it is summed over the battle";
}

TEST_F(ArenaFightersTest, WhoFellInTheMiddleOfADodgeFightsOn) {
  EnterBoth(Fighter(kFirstWeapon), Fighter(kFirstWeapon));
  Fight();
  const HeroBrain& brain = *agents->Player->GetComponent<HeroBrain>();
  // Waits for an action that does not allow itself to be interrupted, so that death strikes in the
  // middle of it.
  ASSERT_TRUE(RunUntil([&] { return brain.currentAction() && !brain.currentAction()->_isInterruptable; }, 20));
  Kill(agents->Opponent, agents->Player);
  Run(1);
  agents->ResetPosition();
  agents->ResetPlayer(true);
  // BattleStarted is still up, so a healthy brain moves on by itself. If the broken-off action
  // still blocked it, the hero would stay within 2 units of his mark.
  EXPECT_TRUE(RunUntil([&] { return std::abs(X(agents->Player) - agents->playerSpawnPoint.x) > 2; }, 3));
}

}  // namespace
