/*
 * Plays heroes through simulated key presses and checks which blows start, whom they reach and
 * with what numbers. Arm spawns the hero and records each hit in hits as the weapon sends it;
 * Enemy spawns a target that records in taken what it suffers. A test therefore arms first, places
 * enemies at chosen x positions, presses attack, and then compares the two lists. The
 * parameterized tests put eight weapons through the same checks, while the others each pin down a
 * special rule of one weapon, perk, boon or shooter.
 */
#include <gmock/gmock.h>

#include "combat/actors/base_enemy.h"
#include "combat/actors/hero.h"
#include "combat/boons/general_abilities.h"
#include "combat/heroes/mini_pet.h"
#include "combat/weapons/cannon.h"
#include "combat/weapons/dual_dagger.h"
#include "combat/weapons/heavy.h"
#include "combat/weapons/katana.h"
#include "combat/weapons/knuckle.h"
#include "combat/weapons/shooter.h"
#include "combat/weapons/shuriken.h"
#include "combat/weapons/spear.h"
#include "config/heroes/hero_damage_table.h"
#include "domain/items/item_state.h"
#include "domain/messages/combat_messages.h"
#include "foundation/layers.h"
#include "foundation/pools/pool_manager.h"
#include "movement/body/character_actor.h"
#include "movement/states/attack.h"
#include "movement/states/character_state_controller.h"
#include "platform/animation/figure_renderer.h"
#include "platform/assets/instantiate.h"
#include "platform/core/scope.h"
#include "platform/input/input.h"
#include "platform/physics/collider_2d.h"
#include "support/battle_test.h"

namespace {

using testing::ElementsAre;
using testing::FloatEq;

/// A shipped hero with his shipped weapon, played by the keyboard, and brutes that stand and take it.
class WeaponsTest : public BattleTest {
 protected:
  // Replaces hero with a new one, so references taken from the previous hero must not be used
  // afterwards. The item is equipped before attributes and vitals are initialised. The listener
  // appends to the fixture's one hits list, which is not cleared here: a test that arms twice has
  // to clear it itself, as ClipsThatHit does.
  void Arm(const std::string& name, int key) {
    hero = Instantiate<Hero>("Hero_" + name);
    hero->GetHeroDataConfiguration().EquippedWeapon = ItemState::CreateItem(key, ItemRarity::Common);
    hero->attributes->Initialize();
    hero->vitals->Initialize();
    hero->GetComponentInChildren<IOnBeforeHit>()->OnBeforeHit.Subscribe(
        [this](Damage& hit, int) { hits.push_back(hit); });
    Run(0.3);
  }
  // Locked health and disabled knock-back let one enemy take a long series of blows without dying
  // or being pushed out of reach. Enemies made here share the taken list, so a count of it sums
  // over all of them.
  Ref<BaseEnemy> Enemy(float x) {
    const auto enemy = Instantiate<BaseEnemy>("TargetEnemy", {.position = Vec3(x, 0, 0)});
    enemy->Initialize();
    enemy->vitals->IsLockHealth = true;
    enemy->SetCanKnockBack(false);
    enemy->vitals->OnTakeDamaged.Subscribe([this](const Damage& hit) { taken.push_back(hit); });
    Run(0.3);
    return enemy;
  }
  template <class Weapon>
  Weapon& The() const {
    return *hero->GetComponentInChildren<Weapon>();
  }
  template <class Runtime>
  Runtime& Perk() const {
    // The reference cast throws std::bad_cast when the armed weapon carries another perk type, so
    // a mismatch ends the test at once. Callers write through the returned reference to set perk
    // values, and then activate the perk on the weapon.
    return dynamic_cast<Runtime&>(*The<MeleeWeapon>().PerkRuntime());
  }
  // Takes a pointer to member and returns that field from each recorded hit, in the order the hits
  // were sent, so a whole combo can be matched with one ElementsAre.
  template <class T>
  std::vector<T> Each(T Damage::* field) const {
    std::vector<T> values;
    for (const Damage& hit : hits) values.push_back(hit.*field);
    return values;
  }
  // Reads the expected factor from the same damage table the game ships with, so rebalancing the
  // table does not break the tests. Steps count from 0.
  static float Factor(WeaponType weapon, int step) {
    return Table<HeroDamageConfig>().GetDamageIndex(static_cast<int>(weapon), true, step);
  }
  int Taken(SourceDamageType type) const { return CountHits(taken, type); }

  Ref<Hero> hero;
  std::vector<Damage> hits;   // as the weapon sent them
  std::vector<Damage> taken;  // as they came out
};

// One row per weapon. The name picks the prefab and also labels the test; the step counts say how
// many clips to look for, so 4 ground steps mean attack_0 to attack_3.
struct Case {
  std::string name;
  int key;
  WeaponType type;
  int groundSteps;
  int airSteps;
};

class EachWeaponTest : public WeaponsTest, public testing::WithParamInterface<Case> {
 protected:
  /// Mashes the button, with the enemy kept in front of the hero.
  std::set<std::string> ClipsThatHit(const Ref<BaseEnemy>& enemy) {
    // Starts from an empty list so that the result covers this round alone. The set then drops
    // order and repeats, since 24 presses go through a combo several times.
    hits.clear();
    for (int press = 0; press < 24; ++press) {
      // Done before each press, because attacks may move the hero; the enemy is always 3.4 ahead
      // of where he stands now.
      enemy->characterActor->Teleport(hero->characterActor->Position() + Vec3(3.4f, 0, 0));
      PressAttack(1, 0.1);
    }
    const auto clips = Each(&Damage::AnimationCast);
    return {clips.begin(), clips.end()};
  }
};

TEST_P(EachWeaponTest, EveryStepOfBothCombosHurtsAnEnemy) {
  const Case& weapon = GetParam();
  Arm(weapon.name, weapon.key);
  EXPECT_EQ(hero->GetTransform().Child(0).Owner().name, "Visual");
  const auto enemy = Enemy(3.4f);

  const auto ground = ClipsThatHit(enemy);
  for (int step = 0; step < weapon.groundSteps; ++step)
    EXPECT_THAT(ground, testing::Contains(fmt::format("attack_{}", step)));
  // Ends the test if nothing landed, because the next line reads the first element.
  ASSERT_FALSE(taken.empty());
  EXPECT_GT(taken[0].Value, 0);
  EXPECT_EQ(hits[0].SourceDamage.value, static_cast<int>(weapon.type));
  EXPECT_EQ(hits[0].BonusDamage, Factor(weapon.type, 0));

  hero->Owner().DestroyNow();  // A thrown star may still be out.
  Arm(weapon.name, weapon.key);
  // Starts the second hero 300 up and off the ground, so that he is still falling during the 24
  // presses, which take about 2.4 of game time, and the air combo has room to run.
  hero->characterActor->ForceNotGrounded();
  hero->characterActor->Teleport({0, 300, 0});
  Run(0.1);
  const auto air = ClipsThatHit(enemy);
  for (int step = 0; step < weapon.airSteps; ++step)
    EXPECT_THAT(air, testing::Contains(fmt::format("air_attack_{}", step)));
}

TEST_P(EachWeaponTest, EveryCalmPressHitsTheEnemyBeforeHim) {
  Arm(GetParam().name, GetParam().key);
  Enemy(4);
  for (int press = 1; press <= 12; ++press) {
    // Comparing with the count before the press, not with the press number, allows a single attack
    // to land more than once.
    const size_t before = taken.size();
    PressAttack(1, 0.3);
    EXPECT_GT(taken.size(), before) << "at press " << press;
  }
  // Twelve attacks may not carry the hero into or past the enemy at 4.
  EXPECT_LT(hero->characterActor->Position().x, 2.1f);
}

// No enemy is placed: the test counts attacks that start, not hits. Four presses 0.1 apart and
// twelve presses 0.2 apart come faster than the blows, so they have to be remembered, and the wait
// of 1.5 lets the remembered ones play out before they are counted.
TEST_P(EachWeaponTest, PressesFasterThanItsBlowsAreAllAnswered) {
  Arm(GetParam().name, GetParam().key);
  int blows = 0;
  hero->GetComponentInChildren<GroundAttack>()->OnAnAttackStarted.Subscribe([&] { ++blows; });
  for (const auto& [presses, gap] : {std::pair{4, 0.1}, {12, 0.2}}) {
    blows = 0;
    PressAttack(presses, gap);
    Run(1.5);
    EXPECT_EQ(blows, presses) << gap;
  }
}

TEST_P(EachWeaponTest, ItsHeroStaggersUnderABlow) {
  Arm(GetParam().name, GetParam().key);
  // Stands far off at 30 and serves only as the source of the damage, which is applied directly.
  const auto enemy = Enemy(30);
  hero->vitals->TakeDamage(Damage(10, DamageType::Kinetic, enemy, hero, SourceDamageType::Weapon));
  EXPECT_TRUE(hero->characterStateController->IsIn(StateRole::GetHurt));
}

// The last argument names each instance after its weapon, so a failure shows Sword or Cannon
// instead of an index. GoogleTest needs these names to be unique and free of spaces or
// punctuation.
INSTANTIATE_TEST_SUITE_P(Shipped, EachWeaponTest,
                         testing::Values(Case{"Sword", 40000, WeaponType::Sword, 4, 3},
                                         Case{"DualDagger", 40001, WeaponType::DualDagger, 4, 4},
                                         Case{"Heavy", 40002, WeaponType::Heavy, 3, 2},
                                         Case{"Katana", 40003, WeaponType::Katana, 3, 3},
                                         Case{"Spear", 40004, WeaponType::Spear, 4, 3},
                                         Case{"Knuckle", 40005, WeaponType::Knuckle, 4, 4},
                                         Case{"Shuriken", 40006, WeaponType::Shuriken, 3, 3},
                                         Case{"Cannon", 40007, WeaponType::Cannon, 2, 2}),
                         [](const auto& info) { return info.param.name; });

// One swing through two enemies sends two hits but publishes AttackHit once. The two Boon damages
// are one tempest reaching both enemies; a tempest for each hit would have given four.
TEST_F(WeaponsTest, ASwingThroughTwoIsOneAttackHitAndOneTempest) {
  Arm("Sword", 40000);
  Enemy(3);
  Enemy(4);
  int attackHits = 0;
  Bus::Subscribe<AttackHit>(scope.get(), [&] { ++attackHits; });
  hero->abilities->AddAbility(AbilityEnum::Tempest, std::make_shared<TempestAbility>(50));
  // The handler receives the hit by reference, so it changes the damage before it lands.
  The<MeleeWeapon>().OnBeforeHit.Subscribe([](Damage& hit, int) { hit.CritChance = 1000; });
  PressAttack(1, 1);
  EXPECT_EQ(hits.size(), 2);
  EXPECT_EQ(attackHits, 1);
  EXPECT_EQ(Taken(SourceDamageType::Boon), 2);
}

// A single Weapon damage shows that the sword reaches the enemy at 3 but not the one at 9. The two
// StatusEffect damages are the strike on the first and its leap to the second.
TEST_F(WeaponsTest, LightningStrikeLeapsFromTheEnemyHitToOneOutOfReach) {
  Arm("Sword", 40000);
  Enemy(3);
  Enemy(9);
  hero->abilities->AddAbility(AbilityEnum::LightningStrike, std::make_shared<LightningStrikeAbility>());
  PressAttack(1, 1);
  EXPECT_EQ(Taken(SourceDamageType::Weapon), 1);
  EXPECT_EQ(Taken(SourceDamageType::StatusEffect), 2);
}

TEST_F(WeaponsTest, TheHeavySplashNeedsTwoTargets) {
  Arm("Heavy", 40002);
  Perk<PerkHeavyRuntime>().bonusAttack = 30;
  The<HeroHeavyMeleeWeapon>().ActivePerk();
  Enemy(5);
  PressAttack(1, 2);
  EXPECT_EQ(taken.size(), 1);
  const auto second = Enemy(6);
  // Marks the second enemy dead while leaving it in place, to show that the splash counts living
  // targets: this press adds one damage, just like the press with one enemy.
  second->vitals->IsDead = true;
  PressAttack(1, 2);
  EXPECT_EQ(taken.size(), 1 + 1);
  second->vitals->IsDead = false;
  PressAttack(1, 2);
  // With two living targets one press adds four damages: a blow on each of the two, plus a splash
  // on each.
  EXPECT_EQ(taken.size(), 1 + 1 + 4);
}

TEST_F(WeaponsTest, OnlyTheKatanasThirdCutIsKeener) {
  Arm("Katana", 40003);
  Perk<PerkKatanaRuntime>().critChanceBonus += 10;
  The<HeroKatanaMeleeWeapon>().ActivePerk();
  Enemy(6);
  PressAttack(5, 0.15);
  Run(1);
  // The combo has three steps, so presses four and five are steps 0 and 1 of the next round. The
  // bonus of 10 appears on the third hit alone.
  EXPECT_THAT(Each(&Damage::CritChance), ElementsAre(0, 0, 10, 0, 0));
}

TEST_F(WeaponsTest, DaggerStacksAreCappedRunOutAndSurviveBeingDisabled) {
  Arm("DualDagger", 40001);
  auto& daggers = The<HeroDualDaggerMeleeWeapon>();
  Perk<PerkDualDaggerRuntime>() = PerkDualDaggerRuntime(10, 1, 2, 3);
  daggers.ActivePerk();
  // This stack is gained before anything listens for messages. Disabling the weapon drops it, so
  // the first recorded value below is 1, not 2.
  Bus::Publish(AttackHit{hero});
  daggers.SetEnabled(false);
  daggers.SetEnabled(true);
  std::vector<int> stacks;
  Bus::Subscribe<OnChangeStackDualDagger>(scope.get(), [&](const auto& message) { stacks.push_back(message.Stack); });
  for (int hit = 0; hit < 4; ++hit) {
    Bus::Publish(AttackHit{hero});
    Run(0.2);
  }
  EXPECT_EQ(daggers.GetBonusAttackWeapon(), 3);
  // Three stacks at 10 percent each raise the factor from 1 to 1.3.
  EXPECT_FLOAT_EQ(daggers.CalculatorDamage(1, hero, WeaponType::DualDagger, 0, 1).BonusDamage, 1.3f);
  Run(2);
  // The fourth hit is over the cap of 3 and still sends a message, with the stack unchanged. The
  // final 0 comes when the stacks run out during the wait of 2.
  EXPECT_THAT(stacks, ElementsAre(1, 2, 3, 3, 0));
}

TEST_F(WeaponsTest, TheSpearsPointHitsHarderAndKeepsTheShaftOff) {
  Arm("Spear", 40004);
  Perk<PerkSpearRuntime>().spearTipBonusDamage = 100;
  The<HeroSpearMeleeWeapon>().ActiveSpearTip(true);
  Enemy(5.8f);
  Enemy(2.8f);
  PressAttack(1, 1);
  const float plain = Factor(WeaponType::Spear, 0);
  // A tip bonus of 100 percent doubles the factor for the far enemy at 5.8, and that hit is sent
  // first. Exactly two entries also prove that the shaft does not hit the far enemy a second time.
  EXPECT_THAT(Each(&Damage::BonusDamage), ElementsAre(FloatEq(2 * plain), FloatEq(plain)));
}

TEST_F(WeaponsTest, TheKnuckleHeroLandsBeyondHisTargetAndTurnsToHitIt) {
  Arm("Knuckle", 40005);
  Enemy(6)->vitals->IsDead = true;
  Enemy(8);
  InputFeed::Press(Control::D);  // as he ran up, and is still held when he lands
  PressAttack(1, 0);
  InputFeed::Release(Control::D);
  Run(0.2);
  // The dead enemy at 6 is passed over. The target is the one at 8 and the hero lands 5 beyond it,
  // at 13, then faces back to the left even though the key for running right was held.
  EXPECT_NEAR(hero->characterActor->Position().x, 13, 0.1);
  EXPECT_EQ(hero->characterActor->FacingSign(), -1);
  EXPECT_TRUE(hero->characterStateController->IsIn(StateRole::GroundAttack));
  PressAttack(3, 0.25);
  // One hit from the first press and three from the next ones.
  EXPECT_EQ(hits.size(), 4) << "no step of the combo goes into the air";

  Run(1);
  hits.clear();
  hero->characterActor->Teleport({13, 0, 0});
  hero->characterActor->SetYaw(Vec3(1, 0, 0));
  Enemy(24);
  PressAttack(1, 0.6);
  // The enemy left at 8 is now behind him, so he goes for the one at 24 and again lands 5 beyond:
  // 24 + 5 = 29.
  EXPECT_NEAR(hero->characterActor->Position().x, 29, 0.1) << "a new combo teleports again";
}

TEST_F(WeaponsTest, AKnuckleBlowOutOfADashLeavesTheNextComboItsOwnDirection) {
  Arm("Knuckle", 40005);
  const auto enemy = Enemy(20);
  TapKey(Control::K);
  Run(0.1);
  PressAttack(1, 1);
  EXPECT_GT(hero->characterActor->Position().x, 20);
  EXPECT_EQ(hero->characterActor->FacingSign(), -1);

  // With the enemy gone, the next combo has nobody to turn to. Facing right must then hold, which
  // fails if the turn made by the first blow is still remembered.
  enemy->Owner().Destroy();
  Run(2);
  hero->characterActor->SetYaw(Vec3(1, 0, 0));
  PressAttack(1, 0.1);
  EXPECT_EQ(hero->characterActor->FacingSign(), 1);
}

TEST_F(WeaponsTest, TheKnuckleHeroAttacksInTheAirBeyondTheEdgeAndNeverLandsInAWall) {
  Arm("Knuckle", 40005);
  hero->characterActor->Teleport({188, 0, 0});
  Enemy(198);
  const Ref<SceneObject> wall = SceneObject::Create("Wall");
  wall->SetLayer(Layers::Wall);
  wall->GetTransform().SetPosition({203, 0, 0});
  // Landing 5 beyond the enemy at 198 would mean x = 203, the middle of this wall, which spans 201
  // to 205. The target position therefore falls back to the enemy's own 198.
  wall->AddComponent<BoxCollider2D>()->size = {4, 40};
  Run(0.1);
  EXPECT_NEAR(The<HeroKnuckleMeleeWeapon>().CheckTargetType().position.x, 198, 0.1);

  // Without the wall he may land at 203, where there is no ground under him, so the same press
  // becomes the first step of the air combo.
  wall->SetActive(false);
  PressAttack(1, 0.2);
  EXPECT_TRUE(hero->characterStateController->IsIn(StateRole::AirAttack));
  EXPECT_THAT(Each(&Damage::AnimationCast), ElementsAre("air_attack_0"));
}

TEST_F(WeaponsTest, FourThrowsAreFollowedByTheRecallWhichBringsThePerk) {
  Arm("Shuriken", 40006);
  Enemy(8);
  int perks = 0;
  The<HeroShurikenWeapon>().OnApplyPerk.Subscribe([&] { ++perks; });
  std::vector<int> inHand;
  Bus::Subscribe<WeaponStackChanged>(scope.get(), [&](const auto& message) { inHand.push_back(message.Amount); });
  std::vector<std::string> clips;
  for (int press = 0; press < 6; ++press) {
    PressAttack(1, 0.1);
    // Read shortly after the press, while its clip is still playing; the following wait lets the
    // throw finish.
    clips.push_back(hero->skeletonAnimation->figure.AnimationName());
    Run(0.7);
  }
  // Four stars are thrown over a combo of three clips, so the fourth throw is attack_0 again. The
  // fifth press finds the hand empty and plays the recall, attack_3, which brings the count from 0
  // back to 4.
  EXPECT_THAT(clips, ElementsAre("attack_0", "attack_1", "attack_2", "attack_0", "attack_3", "attack_0"));
  EXPECT_THAT(inHand, ElementsAre(3, 2, 1, 0, 4, 3));
  // Four throws hit on the way out, the same four on the way back, and the sixth press adds one
  // more.
  EXPECT_EQ(hits.size(), 4 + 4 + 1);
  EXPECT_EQ(perks, 1);
}

TEST_F(WeaponsTest, CannonShotsOnTheBeatArePerfect) {
  Arm("Cannon", 40007);
  Enemy(3);
  PressAttack(3, 0.6);
  Run(1.5);
  PressAttack(3, 0.36);
  const float plain = Factor(WeaponType::Cannon, 0), perfect = Factor(WeaponType::Cannon, 2);
  // The first shot has no earlier one to keep time with, so it is plain; the next two come 0.6
  // later and are perfect. After the pause the count starts again, and a gap of 0.36 is too short,
  // so the last three are plain. Perfect shots use table index 2.
  EXPECT_THAT(Each(&Damage::BonusDamage), ElementsAre(plain, perfect, perfect, plain, plain, plain));
}

TEST_F(WeaponsTest, AnEnemysShotPassesItsFriendsAndStopsInTheHero) {
  Arm("Sword", 40000);
  const auto gunner = Enemy(12);
  Enemy(6);
  const auto shooter = gunner->Owner().AddComponent<Shooter>();
  shooter->bulletPrefab.key = "MiniPetShot";  // it meets every layer
  shooter->startPosition = SceneObject::Create("Muzzle")->GetTransform();
  shooter->startPosition->SetPosition({10, 2, 0});
  // At speed 20 the shot covers its whole distance of 20 within the wait of 1 below, passing the
  // friend at 6 on its way from 10 to the hero.
  shooter->distance = shooter->shootSpeed = 20;
  int hurts = 0;
  hero->vitals->OnTakeDamaged.Subscribe([&] { ++hurts; });

  const CancelSource stop;
  // Aiming goes on until its token is cancelled, so it is started without waiting for it and
  // stopped by hand before the shot.
  shooter->StartAim({}, stop.Token()).Forget();
  Run(0.2);
  EXPECT_TRUE(shooter->IsAiming());
  stop.Cancel();
  shooter->Shoot({}, {}).Forget();
  Run(1);
  EXPECT_FALSE(shooter->IsAiming());
  EXPECT_EQ(hurts, 1);
  EXPECT_TRUE(taken.empty());
}

TEST_F(WeaponsTest, ThePetFindsAnUnlistedEnemyAndShootsIt) {
  Arm("Sword", 40000);
  Enemy(9)->vitals->IsDead = true;
  Enemy(15);
  const auto pet = Instantiate<MiniPetRunePassive11>("MiniPet");
  const Ref<Transform> perch = SceneObject::Create("Perch")->GetTransform();
  perch->SetPosition({-2, 5, 0});
  pet->Initialize(hero, 0.5f, perch);
  // Initialising twice must not double anything: one Shot still gives exactly one RunePassive
  // damage, and it goes to the living enemy at 15, not to the dead one at 9.
  pet->Initialize(hero, 0.5f, perch);
  Run(1);
  pet->Shot();
  Run(1);
  EXPECT_EQ(Taken(SourceDamageType::RunePassive), 1);
}

}  // namespace
