/*
 * Puts the game's gear and rune passives on a hero and checks what they change. A table drives one
 * parameterised test that takes a reading, wears the passive, sets off its condition and expects
 * the reading to rise by the passive's own value and, where the row has an end step, to fall back.
 * Separate tests follow what one number can't show, such as marks, shadows, last breaths and rival
 * heroes. Arming replaces the hero and loses what he wore, so weapons come before passives.
 */
#include <gmock/gmock.h>

#include "../boons/boon_test.h"
#include "combat/boons/boon_hits.h"
#include "combat/boons/elemental_abilities.h"
#include "combat/boons/orbs/basic_orb.h"
#include "combat/boons/orbs/orb_controller.h"
#include "combat/gear/affix_passive.h"
#include "combat/gear/hit_mark_damage_taken_modifier.h"
#include "combat/gear/passive_factory.h"
#include "combat/passives/equipment_passive.h"
#include "combat/passives/health_bar_last_breath.h"
#include "combat/passives/passive_source_handler.h"
#include "combat/runes/base_rune_passive.h"
#include "combat/runes/shadow_clones.h"
#include "combat/skills/active_skill_manager.h"
#include "combat/status/status_manager.h"
#include "combat/weapons/melee_weapon.h"
#include "combat/weapons/shuriken.h"
#include "config/campaign/room_records.h"
#include "config/core/config_utils.h"
#include "config/equipment/base_equipment.h"
#include "config/equipment/weapon_perks.h"
#include "domain/items/item_state.h"
#include "domain/messages/battle_messages.h"
#include "domain/messages/combat_messages.h"
#include "movement/animation/combo_animation_handlers.h"
#include "movement/states/attack.h"
#include "movement/states/character_state_controller.h"
#include "movement/states/dash.h"
#include "platform/assets/instantiate.h"
#include "platform/scene/scenes.h"

namespace {

using enum AttributeType;
// Ids from here on belong to gear and lower ones to runes. Weapon keys start at the same number,
// so 40005 picks index 5, the Knuckle.
constexpr int kFirstGearPassive = 40000;
const std::vector<std::string> kWeapons = {"Sword", "DualDagger", "Heavy",    "Katana",
                                           "Spear", "Knuckle",    "Shuriken", "Cannon"};  // by key, from 40000

/// A hero who wears a shipped passive, and an enemy within reach that stands and takes it.
class WornTest : public BoonTest {
 public:
  using BattleTest::Hit, BattleTest::Kill, BattleTest::PressAttack, BattleTest::Run, BattleTest::SetStat,
      BattleTest::Stat;
  using BoonTest::hero, BoonTest::Pick, BoonTest::battle, BattleTest::SpawnEnemy;

  // The large health pool lets the enemy outlast a test's ordinary blows, and without knockback it
  // stays in reach. `taken` records the hits on this enemy alone.
  WornTest() {
    StartRun(10);
    Steady();
    enemy = SpawnEnemy(4);
    SetStat(enemy, HealthMax, 100000);
    enemy->vitals->SetHealth(100000);
    enemy->SetCanKnockBack(false);
    enemy->vitals->OnTakeDamaged.Subscribe([this](const Damage& hit) { taken.push_back(hit); });
  }

  // The old hero goes, and with him his passives and subscriptions, so these must be set up again
  // after the call. The new one brings his own stats, which is why Steady has to follow his
  // initialisation.
  void Arm(int key) {
    hero->Owner().Destroy();
    hero = Instantiate<Hero>("Hero_" + kWeapons.at(key - kFirstGearPassive), {.scope = scope.get()});
    hero->GetHeroDataConfiguration().HeroId = 1;
    hero->GetHeroDataConfiguration().EquippedWeapon = ItemState::CreateItem(key, ItemRarity::Common);
    hero->Initialize();
    hero->attributes->Initialize();
    Steady();
    Run(0.2);
  }
  // Zeroed chances keep lucky crits and dodges out of the numbers. The vitals are initialised
  // after the new maximum is set, so that later blows of 600 or 700 are measured against 1000
  // health.
  void Steady() {
    for (const auto type : {CriticalChance, DodgeChance, Defense}) SetStat(hero, type, 0);
    SetStat(hero, HealthMax, 1000);
    hero->vitals->Initialize();
  }

  /// With the values of a Rare affix.
  void Wear(int id) {
    RarityAffixPreset affix;
    affix.rarity = ItemRarity::Rare;
    affix.passivePreset = id;
    const Ref<IPassiveSourceHandler> handler = &hero->HandlerPassive();
    // `worn` points to the latest passive, while earlier ones stay on the hero's handler.
    worn = id >= kFirstGearPassive
               ? Await(PassiveFactory::CreatePassive(handler, affix, {}, scope)).As<AffixPassive>()
               : Await(PassiveFactory::CreateRunePassive(handler, affix, {}, scope)).As<AffixPassive>();
  }
  /// Makes a chance of the Rare affix a certainty.
  static void Ensure(int id, const std::string& chance) {
    // The preset in the database is changed in place, so this comes before Wear. `chance` must be
    // a name in the first config, since the result of the search is used directly.
    auto& preset = const_cast<PassivePreset&>(*ConfigUtils::GetDatabase<PassivePresetScriptableObject>()->Get(id));
    std::ranges::find(preset.config[0].config, chance, &ConfigCustom::config_name)->config_value = 100;
  }

  void Combo(int hits) const {
    for (int combo = 1; combo <= hits; ++combo) Bus::Publish(ComboEvent{combo, hero});
  }
  void Dodge() const {
    SetStat(hero, DodgeChance, 100);
    for (int tries = 0; tries < 50 && !Hit(enemy, hero, 1).isDodge;) ++tries;
  }
  /// What the hero's hooks add to a hit of this kind, in percent.
  float BonusOn(DamageType element, SourceDamage kind, bool isDOT = false) const {
    Damage hit(10, element, hero, enemy, kind);
    hit.IsDOT = isDOT;
    float bonus = 0;
    // Calling the hooks by hand gives their answer without dealing damage. Two of the sums are
    // already percentages, while `bonus` is a share: 0.15 counts as 15.
    hero->vitals->OnBeforeDealDamageOther(hit);
    hero->vitals->OnBeforeApplyDamage(hit, bonus);
    return hit.BonusBoonDamage + hit.BonusCritDamage + bonus * 100;
  }
  float OrbBonus() const { return BonusOn(DamageType::Kinetic, {SourceDamageType::RunePassive, 6}); }
  float Taken(SourceDamageType type) const { return CountHits(taken, type); }
  template <class Runtime>
  Runtime& Perk() const {
    // Casting to a reference throws when the weapon in hand carries another perk, so a wrong
    // weapon can't pass for a zero reading.
    return dynamic_cast<Runtime&>(*hero->GetComponentInChildren<MeleeWeapon>()->PerkRuntime());
  }
  int Orbs() const { return hero->orbController->GetOrbCount(OrbType::Basic); }

  Ref<BaseEnemy> enemy;
  Ref<AffixPassive> worn;
  std::vector<Damage> taken;
};

using Step = std::function<void(WornTest&)>;
using Reading = std::function<float(WornTest&)>;

/// Once the passive is worn and `start` has happened, the reading has risen by one of its values. `end` undoes that.
struct Case {
  int id;
  std::string value;
  Reading read;
  Step start{};
  Step end{};
  // Runs before the first reading, for changes that would otherwise count as the passive's doing,
  // such as a new weapon.
  Step prepare{};
};

Reading Of(AttributeType type) {
  // The hero is looked up at the time of reading, because Arm may have replaced him by then.
  return [type](WornTest& t) { return t.Stat(t.hero, type); };
}
Step Wait(double seconds) {
  return [seconds](WornTest& t) { t.Run(seconds); };
}
Step Weapon(int key) {
  return [key](WornTest& t) { t.Arm(key); };
}
Step Sure(int id) {
  return [id](WornTest&) { WornTest::Ensure(id, "rate"); };
}
Step Picks(int boonId) {
  return [boonId](WornTest& t) { t.Pick({boonId}); };
}
Step Afflicts(DamageType element) {
  return [element](WornTest& t) { Afflict(t.hero, t.enemy, element); };
}
template <class Runtime>
Reading OfPerk(float Runtime::* field) {
  return [field](WornTest& t) { return t.Perk<Runtime>().*field; };
}
Reading BonusOn(DamageType element, bool isDOT = false) {
  return [=](WornTest& t) { return t.BonusOn(element, SourceDamageType::Boon, isDOT); };
}
void Swing(WornTest& t) { t.PressAttack(1, 0.5); }
void Cast(WornTest& t) {
  t.hero->activeSkillManager->ResetRage(100);
  TapKey(Control::L);
  t.hero->characterStateController->EnqueueTransition(StateRole::ActiveSkill);
  t.Run(2);
}
// The enemy's maximum is 100000, so a threshold of 30 percent becomes 30 * 1000 = 30000. `worn`
// must be set already, which rules this out as a `prepare` step.
void Weaken(WornTest& t) { t.enemy->vitals->SetHealth(t.worn->GetValue("hp_thresold") * 1000); }
void Lapse(WornTest& t) { Bus::Publish(ComboEvent{0, t.hero}); }
void LongCombo(WornTest& t) { t.Combo(t.worn->GetValue("number_hit")); }
void Hurt(WornTest& t) { t.Hit(t.enemy, t.hero, 700); }

// A passive with several values has a row for each one tested, and id plus value must stay unique
// because they name the test. Readings are brought to the unit of the value: rune 16's orbit speed
// is read as a percentage of 120, so 132 gives 110.
const std::vector<Case> kCases = {
    {40001, "damage_bonus", OfPerk(&PerkDualDaggerRuntime::bonusAttack), {}, {}, Weapon(40001)},
    {40002, "bonus_attack", OfPerk(&PerkHeavyRuntime::bonusAttack), {}, {}, Weapon(40002)},
    {40003, "cirt_chance_bonus", OfPerk(&PerkKatanaRuntime::critChanceBonus), {}, {}, Weapon(40003)},
    {40004, "damage_bonus", OfPerk(&PerkSpearRuntime::spearTipBonusDamage), {}, {}, Weapon(40004)},
    {41012, "damage", Of(DamageBoonAffixPercent),
     [](WornTest&) {
       // Four rooms are entered, yet the expected rise is a single `damage`, so they don't all
       // count.
       for (const auto room : {RoomType::Start, RoomType::A, RoomType::Angel, RoomType::B}) Bus::Publish(NextMap{room});
     }},
    {41023, "damage_increase", Of(DamageBoonAffixPercent), Hurt, Wait(4.1)},
    {41023, "move_speed_bonus", Of(MovementSpeed), Hurt, Wait(4.1)},
    {42018, "damage_crit", BonusOn(DamageType::Kinetic), Weaken, [](WornTest& t) { t.enemy->vitals->AddHealth(1000); }},
    {42019, "damage", Of(MeleeDamageBonusPercent), [](WornTest& t) { t.hero->dash->OnDashEnd({1, 0, 0}); }, Swing},
    {42024, "damage_increase", Of(MeleeDamageBonusPercent), LongCombo, Swing},
    {43016, "damage_increase", Of(DamageBoonAffixPercent), [](WornTest& t) { t.Kill(t.hero, t.enemy); }, Wait(3.2)},
    {43020, "damage", Of(DamageSkillIncreasePercent), [](WornTest& t) { t.hero->vitals->OnLevelUp(7); }},
    {43025, "damage_increase", Of(DamageSkillIncreasePercent),
     [](WornTest& t) { Bus::Publish(OnBeforeActiveSkill{t.hero}); },
     [](WornTest& t) { Bus::Publish(OnFinishActiveSkill{t.hero}); }, Sure(43025)},
    {44022, "elementalbonus", Of(ElementalBonus)},
    {44024, "dmg_melee", Of(MeleeDamageBonusPercent)},
    {44024, "dmg_boss", Of(DamageAgainstBossPercent)},
    {44026, "damage_increase", Of(DamageBoonAffixPercent),
     [](WornTest& t) {
       LongCombo(t);
       // The enemy's broken combo must leave the hero's bonus alone; Lapse, which names the hero,
       // ends it.
       Bus::Publish(ComboEvent{0, t.enemy});
     },
     Lapse},
    {45002, "damage_increase", Of(MeleeDamageBonusPercent), &WornTest::Dodge,
     [](WornTest& t) { t.PressAttack(3, 0.5); }},
    {45005, "increase_crit_rate_1", Of(CriticalChance)},
    {45006, "damage", Of(DamageBoonAffixPercent), &WornTest::Dodge, Wait(3.1)},
    {2, "damage_increase", Of(MeleeDamageBonusPercent)},
    {3, "lightning_damage", Of(LightningDamagePercentage)},
    {3, "freeze", Of(FreezeAffectPercent)},
    {4,
     "damage_increase",
     [](WornTest& t) {
       // The value counts the whole damage and the hooks what goes beyond 100 percent, so an extra
       // 50 reads as 150. No bonus stays 0, or the reading before would already be 100.
       const float bonus = t.BonusOn(DamageType::Poison, SourceDamageType::StatusEffect, true);
       return bonus > 0 ? bonus + 100 : 0;
     },
     {},
     {},
     Sure(4)},
    {5, "damage_bonus", Of(ElementalBonus), Picks(BoonIds::_63FireColdDuo)},
    {6, "number", &WornTest::Orbs, Wait(0.5)},
    {7, "damage_bonus", &WornTest::OrbBonus, {}, {}, Sure(7)},
    {8, "damage_bonus", Of(DamageBoonAffixPercent), Cast, Wait(4.1), Weapon(40000)},
    {9, "damage_bonus", Of(DamageSkillIncreasePercent), [](WornTest& t) { t.hero->vitals->OnLevelUp(6); }},
    {10, "crit_dmg", Of(IncreaseCritDamageMelee)},
    {12, "damage_bonus", BonusOn(DamageType::Lightning), Afflicts(DamageType::Cold), Wait(10)},
    {13, "damage_bonus", BonusOn(DamageType::Fire, true), Afflicts(DamageType::Poison)},
    {14, "rate", Of(BonusBoonDuoSuper)},
    {15, "damage_bonus", &WornTest::OrbBonus, [](WornTest& t) { EXPECT_EQ(t.OrbBonus(), 0); },
     [](WornTest& t) { t.Kill(t.hero, t.enemy); }},
    {16, "damage_bonus", &WornTest::OrbBonus},
    {16, "move_speed", [](WornTest& t) { return t.hero->orbController->orbitSpeed / 120 * 100; }},
    {17, "damage_bonus", Of(DamageSkillIncreasePercent), Picks(BoonIds::_27_Fire_Strike_Boon)},
    {18, "damage_bonus", Of(DamageSkillIncreasePercent),
     [](WornTest& t) { t.Pick({BoonIds::_27_Fire_Strike_Boon, BoonIds::_63FireColdDuo}); }},
    {19, "dodge_rate", Of(DodgeChance)},
    {20, "def_percent", Of(DefensePercent)},
    {21, "heal_percent", Of(BonusHealRegen)},
    {22, "damage_boss", Of(DamageAgainstBossPercent)},
    {23, "damage_bonus", BonusOn(DamageType::Kinetic), Weaken},
    {24, "exp_bonus", Of(ExpBonusInGamePercent)},
};

class WornCatalogue : public WornTest, public testing::WithParamInterface<size_t> {};

TEST_P(WornCatalogue, ChangesWhatItSays) {
  const Case& one = kCases[GetParam()];
  if (one.prepare) one.prepare(*this);
  const float before = one.read(*this);
  Wear(one.id);
  if (one.start) one.start(*this);
  // Some effects need a moment: rune 15's start step still finds 0, and its bonus is there after
  // this tenth of a second.
  Run(0.1);
  // A value of zero would otherwise match a passive that does nothing.
  ASSERT_GT(worn->GetValue(one.value), 0);
  EXPECT_NEAR(one.read(*this) - before, worn->GetValue(one.value), 0.01);
  if (!one.end) return;
  one.end(*this);
  EXPECT_NEAR(one.read(*this), before, 0.01);
}
INSTANTIATE_TEST_SUITE_P(Shipped, WornCatalogue, testing::Range(size_t{0}, kCases.size()), [](const auto& info) {
  return std::to_string(kCases[info.param].id) + "_" + kCases[info.param].value;
});

TEST_F(WornTest, TheLastAffixInForceGivesTheValues) {
  EXPECT_THAT(PassiveFactory::GetHighestPassive(*ItemState::CreateItem(40000, ItemRarity::Common)), testing::IsEmpty());
  for (const auto rarity : {ItemRarity::Epic, ItemRarity::Legendary}) {
    Await(PassiveFactory::CreatePassives(&hero->HandlerPassive(), {ItemState::CreateItem(40000, rarity)}, scope));
  }
  // Both stay on the handler under different keys, each with its own rarity's value: 10 for Epic,
  // 15 for Legendary.
  const auto passives = hero->HandlerPassive().GetPassives<AffixPassive>();
  ASSERT_EQ(passives.size(), 2u);
  EXPECT_EQ(passives[0]->GetValue("chance_explode"), 10);
  EXPECT_EQ(passives[1]->GetValue("chance_explode"), 15);
  EXPECT_NE(passives[0]->Key, passives[1]->Key);
}

TEST_F(WornTest, AnotherWeaponsPassiveIsInert) {
  for (int id = 40001; id <= 40006; ++id) Wear(id);
  PressAttack(1, 0.5);
  EXPECT_EQ(taken.size(), 1u);
}

TEST_F(WornTest, ExplosionCatchesBystanders) {
  const Ref<BaseEnemy> bystander = SpawnEnemy(8);
  Ensure(40000, "chance_explode");
  Wear(40000);
  PressAttack(1, 0.5);
  // `taken` covers the enemy alone, so the bystander's share shows in its health.
  EXPECT_EQ(Taken(SourceDamageType::EquipmentPassive), 1);
  EXPECT_FALSE(bystander->vitals->IsFullHealth());
}

TEST_F(WornTest, LastPunchLandsTwice) {
  Arm(40005);
  Wear(40005);
  int blows = 0;
  // Blows are counted before they land, so the punch that hits twice shows up as one more hit than
  // blows. Presses go on until then, 30 at most, and more than two blows means that it wasn't the
  // first or second.
  hero->GetComponentInChildren<IOnBeforeHit>()->OnBeforeHit.Subscribe([&] { ++blows; });
  for (int press = 0; press < 30 && std::ssize(taken) == blows; ++press) PressAttack(1, 0.15);
  EXPECT_GT(blows, 2);
  EXPECT_EQ(std::ssize(taken), blows + 1);
}

TEST_F(WornTest, RecalledShurikensCauseBleeding) {
  Arm(40006);
  Wear(40006);
  PressAttack(5, 0.5);
  EXPECT_TRUE(StatusesOf(*enemy).HasStatus(StatusIdentifier::Bleed));
}

TEST_F(WornTest, PerfectShotLeavesAMarkForOneBlow) {
  Arm(40007);
  Wear(40007);
  const float plain = Hit(hero, enemy, 100).damage;
  const auto marks = [&] { return enemy->HandlerPassive().GetPassives<HitMarkDamageTakenModifier>().size(); };
  const auto& beat = Perk<PerkCannonRuntime>();
  // The wait ends midway between the two frame marks, so the second press falls inside that window
  // and leaves the mark; the first did not.
  PressAttack(1, (beat.attackFrameB + beat.attackFrameC) / 2);
  EXPECT_EQ(marks(), 0u);
  PressAttack(1, 0.7);
  ASSERT_EQ(marks(), 1u);
  // A boon's hit doesn't spend the mark. The plain hit after it does, and gains half the hero's
  // attack; the tolerance of 1 leaves room for rounding.
  Hit(hero, enemy, 100, DamageType::Kinetic, SourceDamageType::Boon);
  EXPECT_NEAR(Hit(hero, enemy, 100).damage - plain, hero->attributes->GetAttack() * 0.5f, 1);
  EXPECT_EQ(marks(), 0u);
}

TEST_F(WornTest, LastBreathSavesOnceInARun) {
  for (const auto& [id, left] : {std::pair{41010, 1}, {41011, 151}}) {
    Arm(40000);
    Wear(id);
    Damage tick(5000, DamageType::Fire, enemy, hero, SourceDamageType::StatusEffect);
    // The hook judges the running damage, not the tick's own 5000: 10 can't kill a hero with 1000
    // health, so it stays 10.
    float running = 10;
    hero->vitals->OnCalculateTakeDamage(running, tick);
    EXPECT_EQ(running, 10);

    // This blow starts the last breath, and another one inside it changes nothing. The hero is
    // left with 1 or 151 health, depending on the passive, and a second later he can die.
    Kill(enemy, hero);
    Run(1.5);
    EXPECT_TRUE(worn->GetComponentInChildren<HealthBarLastBreath>());
    Kill(enemy, hero);
    EXPECT_EQ(hero->vitals->GetHealth(), left);
    Run(1);
    Kill(enemy, hero);
    EXPECT_TRUE(hero->vitals->IsDead);

    Arm(40000);  // as a resumed run does
    // The game's progress remembers that the rescue is spent, although hero and passive are new;
    // the reset in the loop below makes it available again.
    Wear(id);
    Kill(enemy, hero);
    EXPECT_TRUE(hero->vitals->IsDead);

    for (int run = 0; run < 2; ++run) {
      battle->GameProgress->Reset();
      Arm(40000);
      Wear(id);
      Kill(enemy, hero);
      EXPECT_FALSE(hero->vitals->IsDead) << "in run " << run;
      battle->GameProgress->Reset();  // He wins it in that very moment.
      Run(3);
    }
  }
}

TEST_F(WornTest, TheRoomsBeforeAnInterruptionStillRaiseDamage) {
  battle->RunFromSaved = true;
  battle->RoomId = 3;
  Wear(41012);
  // A run resumed in room 3 gets two raises as soon as the passive is worn, without a NextMap.
  EXPECT_EQ(Stat(hero, DamageBoonAffixPercent), 2 * worn->GetValue("damage"));
}

TEST_F(WornTest, ShieldTakesOneHitOfAnyKindInEachRoom) {
  Wear(41023);
  for (const float dodge : {0, 101}) {
    // In the second round the first blow is dodged, yet the shield is spent all the same: the next
    // one hurts. The waits let the immunity after a hit pass, and NextMap renews the shield.
    SetStat(hero, DodgeChance, dodge);
    EXPECT_EQ(Hit(enemy, hero, 100).damage, 0);
    SetStat(hero, DodgeChance, 0);
    Run(1);
    EXPECT_GT(Hit(enemy, hero, 100).damage, 0);
    Run(1);
    Bus::Publish(NextMap{RoomType::A});
  }
}

TEST_F(WornTest, CriticalHitsEarnRageOncePerBlow) {
  Wear(43019);
  ActiveSkillManager& skills = *hero->activeSkillManager;
  const int before = skills.Rage();
  // With the critical chance at 0 this blow earns nothing. The same Damage then lands twice as a
  // critical one but pays once, 35 percent of the addend in whole numbers: an addend of 10 would
  // give 350 / 100 = 3.
  Damage hit(10, DamageType::Kinetic, hero, enemy, SourceDamageType::Boon, true);
  enemy->vitals->TakeDamage(hit);
  EXPECT_EQ(skills.Rage(), before);
  hit.CritChance = 100;
  enemy->vitals->TakeDamage(hit);
  enemy->vitals->TakeDamage(hit);
  EXPECT_GT(skills.Rage(), before);
  EXPECT_EQ(skills.Rage() - before, skills.WeaponRageAddend() * 35 / 100);
}

TEST_F(WornTest, LightningFieldStrikesAtItsIntervalWhileTheComboLasts) {
  Wear(45004);
  LongCombo(*this);
  Run(1.5);
  EXPECT_EQ(Taken(SourceDamageType::EquipmentPassive), 2);
  Lapse(*this);
  Run(2);
  EXPECT_EQ(Taken(SourceDamageType::EquipmentPassive), 2);
}

TEST_F(WornTest, LowHealthAddsCriticalChance) {
  Wear(45005);
  hero->vitals->AddHealth(-600);
  // At 400 of 1000 health the chance is 11, and at 410 just 3 remain, so the limit lies between
  // the two.
  EXPECT_EQ(Stat(hero, CriticalChance), 11);
  hero->vitals->AddHealth(10);
  EXPECT_EQ(Stat(hero, CriticalChance), 3);
}

TEST_F(WornTest, GearGrantsItsBoon) {
  Wear(49000);
  EXPECT_EQ(boons->GetBoons(BoonIncomeSource::Passive).size(), 1u);
  EXPECT_TRUE(boons->HasBoonId(11));
  // Picking the boon that the gear already grants lists it with one stack: the granted copy isn't
  // counted among the hero's choices.
  Pick({11});
  const auto picked = boons->GetBoonsViewFromSelectUser();
  ASSERT_EQ(picked.size(), 1u) << "an arena's round shows what it gave";
  EXPECT_EQ(picked[0].stack, 1);
}

TEST_F(WornTest, EveryWeaponsShadowRepeatsTheHitAndLeaves) {
  Ensure(1, "rate");
  for (int key = 40000; key <= 40007; ++key) {
    SCOPED_TRACE(key);
    Arm(key);
    Wear(1);
    taken.clear();
    int blows = 0;
    // Arm makes a new hero for each weapon, so the subscription is made anew. `taken` can outgrow
    // this count because the shadow's repeat lands on the enemy as well.
    hero->OnDealDamageSuccess.Subscribe([&] { ++blows; });
    const bool teleports = key == 40005;
    PressAttack(teleports ? 3 : 1, 0.3);
    Run(2);
    EXPECT_GT(std::ssize(taken), blows);
    // The pool proves that a shadow came, and the empty search that it has gone again.
    EXPECT_TRUE(PoolManager::FindPool("Visual_" + kWeapons[key - kFirstGearPassive]));
    EXPECT_FALSE(Scenes::FindComponent<ShadowPassiveRuneHero>());
  }
}

TEST_F(WornTest, AShadowWithoutItsClipLeavesAtOnce) {
  Ensure(1, "rate");
  Wear(1);
  Damage hit(10, DamageType::Kinetic, hero, enemy, {SourceDamageType::Weapon, static_cast<int>(WeaponType::Sword)});
  // A clip that doesn't exist can't play to its end, so the shadow has to leave without waiting
  // for it. The event is raised by hand, with no attack behind it.
  hit.AnimationCast = "no_such_clip";
  hero->OnDealDamageSuccess(hit);
  Run(0.2);
  EXPECT_TRUE(PoolManager::FindPool("Visual_Sword"));
  EXPECT_FALSE(Scenes::FindComponent<ShadowPassiveRuneHero>());
}

TEST_F(WornTest, PerksOnlyTopUpTheBasicOrbs) {
  Pick({BoonIds::_52AddDosage});
  Wear(6);
  for (int perk = 0; perk < 2; ++perk) Bus::Publish(BoonPerk{.BoonId = 11, .TeamId = -1});
  Run(3);
  EXPECT_EQ(Orbs(), FindAbility<AddDosage52Ability>(hero)->MaxOrbs);
  EXPECT_EQ(hero->orbController->GetPlaces()[0]->Orb.As<BasicOrb>()->DmgPercent, 20);
}

TEST_F(WornTest, OrbsThatAreThereBeforeTheirRuneGrowToo) {
  // Here the orb exists before the rune is worn, so its size of 1.1 must come from a change to
  // orbs already in place.
  hero->orbController->Initialize(OrbType::Basic, 1);
  Run(1);
  Wear(16);
  EXPECT_FLOAT_EQ(hero->orbController->GetPlaces().at(0)->Orb->GetTransform().LocalScale().x, 1.1f);
}

TEST_F(WornTest, ARivalsOrbsAndCombosAreNotTheWearers) {
  const Ref<Hero> rival = SpawnHero(-40);
  for (const int id : {6, 16, 44026}) Wear(id);
  // Read once the runes are worn, so that a later rise could be blamed on the rival's combo.
  const float usual = Stat(hero, DamageBoonAffixPercent);
  rival->orbController->Initialize(OrbType::Basic, 1);
  Bus::Publish(ComboEvent{1000, rival});
  Run(1);
  EXPECT_EQ(Stat(hero, DamageBoonAffixPercent), usual);
  const Ref<BasicOrb> orb = rival->orbController->GetPlaces().at(0)->Orb.As<BasicOrb>();
  EXPECT_EQ(orb->DmgPercent, 0);
  EXPECT_EQ(orb->GetTransform().LocalScale().x, 1);
}

TEST_F(WornTest, ANewRoundRestoresTheLastBreathAndTheShield) {
  for (const int id : {41010, 41011, 41023}) {
    Arm(40000);
    Wear(id);
    for (int round = 0; round < 2; ++round) {
      Kill(enemy, hero);
      ASSERT_FALSE(hero->vitals->IsDead) << id << " in round " << round;
      Run(4);
      // Without this the rescue would stay spent and the second round's blow would kill. The 4
      // seconds before it outlast the last breath.
      hero->HandlerPassive().ReInitialize();
    }
  }
}

TEST_F(WornTest, PetShootsAtEveryFifthHit) {
  Wear(11);
  for (int hit = 1; hit <= 5; ++hit) {
    // Four hits bring nothing extra; the fifth draws one shot, which has 1.2 seconds to land, so
    // there are six in the end.
    EXPECT_EQ(std::ssize(taken), hit - 1);
    Hit(hero, enemy, 1);
    Run(1.2);
  }
  EXPECT_EQ(taken.size(), 6u);
}

}  // namespace
