/*
 * Measures each shipped boon in a small fight and compares the change with the number on its card.
 * A row of kCases names a boon, one of Fight's measures and, where the card gives one, the
 * promised number. The test calls Measure before and after picking the boon; Measure lines up
 * eight fresh enemies, runs the row's measure and clears them away, while the hero and his boons
 * carry over from one call to the next. Two further tests go through the shipped data, so that no
 * boon lacks a row and no mode leaves one out unnoticed.
 */
#include <gmock/gmock.h>

#include "boon_test.h"
#include "combat/boons/duo_and_utility_abilities.h"
#include "combat/damage/character_damage_event_processor.h"
#include "combat/status/chain_lightning_applier.h"
#include "config/attributes/hero_speed.h"
#include "config/core/config_utils.h"
#include "config/tables/game_config_table.h"
#include "movement/states/dash.h"
#include "platform/assets/assets.h"
#include "platform/text/strings.h"

namespace {

using namespace BoonIds;
using enum AttributeType;

// Case holds a pointer to a member of Fight, and Fight takes Case as its parameter, so one of them
// has to be declared ahead.
class Fight;

/// A number on a boon's card, by the boon's field that it shows, and what one of it is worth to the measure.
struct Promise {
  // A dotted path into the boon's JSON, such as "attributeModifierPresets.0.amount", which
  // NumberOf walks.
  std::string field;
  // Turns the card's number into the unit of the measure. One percent of 600 health is 6, and a
  // defence that lowers the damage taken has -1, because the measure falls.
  float worth = 1;
};

/// A boon, what it changes, and by how much where its card says so.
struct Case {
  int id;
  float (Fight::*measure)();
  std::optional<Promise> change = {};  // any rise, if not given
  std::vector<int> with = {};          // boons that it builds on
};

/// The cards of chain lightning have its numbers written out.
const Promise kChain{"chain"};

/// Every measure meets fresh enemies with a hero of 100 attack and 600 health, so that one percent is worth 1 and 6.
class Fight : public BoonTest, public testing::WithParamInterface<Case> {
 public:
  float Blow() { return Strike(Foe()); }
  float BlowOnTheMarked() { return Foe()->IsBoonHitMark = true, Blow(); }
  // Half of his 600 health.
  float BlowAtHalfHealth() { return hero->vitals->SetHealth(300), Blow(); }
  float BlowAfterAWound() { return Wound(), Blow(); }
  // Passes its own Damage of 100 straight to the enemy's vitals, so one percent of critical damage
  // shows as one point.
  float CriticalBlow() {
    Damage blow(100, DamageType::Kinetic, hero, Foe(), SourceDamageType::Weapon, true, 100);
    return Foe()->vitals->TakeDamage(blow).damage;
  }
  float Wound() { return Hit(Foe(), hero, 100).damage; }
  // The blow has to come first, since it is what slows the enemy who then strikes back.
  float WoundFromTheSlowed() { return Blow(), Wound(); }
  float Immunity() {
    Wound();
    return hero->damageEventProcessor->invulnerabilityTime;
  }
  float MaxHealth() { return hero->attributes->GetMaxHealth(); }
  /// What he has gained since the last time, which left him at half.
  float Health() {
    // The first call finds him full, returns 0 and leaves him at 300. If a boon then heals 20
    // percent, the second call finds 420 and returns 120, which is 20 times the worth of 6. A heal
    // that filled him up would read as no gain.
    const float gained = hero->vitals->IsFullHealth() ? 0 : hero->vitals->Health - 300;
    hero->vitals->SetHealth(300);
    return gained;
  }
  /// In percent of what First Aid gives by itself, to a hero who has a tenth of his health.
  float Healed() {
    // One percent of this maximum is 600. If First Aid gives 20 percent, health rises by 12,000,
    // and 12,000 / 6 / 20 comes to 100, so the result reads as a percentage. The maximum is set
    // before the health, which has to fit under it. He lacks 90 percent here, the same figure as
    // the worth in the row of _51HighTolerance.
    SetStat(hero, HealthMax, 60'000);
    hero->vitals->SetHealth(6'000);
    Pick({_14_FirstAid});
    return (hero->vitals->Health - 6'000) / 6 / NumberOf(_14_FirstAid, "healAmount");
  }
  float Experience() {
    hero->vitals->SetExperience(0);
    // One percent of 20 is 0.2, the worth given in the row of _28__XP_Increase.
    Await(hero->vitals->AddExperience(20));
    return static_cast<float>(hero->vitals->Experience);
  }
  template <AttributeType kStat>
  float Of() {
    return Stat(hero, kStat);
  }
  float SpeedAfterADash() {
    Tap(kDashKey);
    // The reading comes half a second after the key, so it relies on the boost lasting longer than
    // that.
    Run(0.5);
    return hero->attributes->GetMoveSpeed();
  }
  float AirDashes() {
    Tap(kDashKey);
    Run(1);
    return static_cast<float>(hero->dash->availableNotGroundedDashes);
  }
  float HealthFromKills() {
    // Low health leaves room for the healing, and eight kills give it eight occasions to happen.
    hero->vitals->SetHealth(100);
    for (const auto& foe : foes) Kill(hero, foe);
    return hero->vitals->Health;
  }
  /// The battle's rewards read these two.
  float ShardChance() {
    // Without the boon there is no ability and the chance counts as 0, so the rise equals the
    // whole promised number.
    const auto crafter = FindAbility<Crafter69Ability>(hero);
    return crafter ? crafter->DropChance : 0;
  }
  float GemChance() {
    const auto hunter = FindAbility<TreasureHunter71Ability>(hero);
    return hunter ? hunter->GemDropChance : 0;
  }
  float GemsOfADrop() {
    const auto hunter = FindAbility<TreasureHunter71Ability>(hero);
    return hunter ? hunter->AmountOfGems : 0;
  }

  // What the enemies lose in all over the next seconds.
  float HarmOfWaiting() {
    return Harm([] {});
  }
  float HarmOfABlow() {
    return Harm([&] { Blow(); });
  }
  float HarmOfABlowOnTheWeak() {
    // Health drops to 20,000 before Harm takes its first total, so the drop itself is not counted
    // as harm.
    Foe()->vitals->SetHealth(kFoeHealth / 5);
    return HarmOfABlow();
  }
  float HarmOfBlows() {
    return Harm([&] {
      // Spaced blows let an affliction build up stacks, which a single blow could not show.
      for (int i = 0; i < 8; ++i) Blow(), Run(0.1);
    });
  }
  float HarmOfAKill() {
    const Ref<BaseEnemy> victim = Foe();
    // The victim leaves the list before Harm adds up the health. Its own loss would otherwise
    // swamp what its death does to the seven others.
    foes.erase(foes.begin());
    return Harm([&] { Strike(victim), Kill(hero, victim); });
  }
  float HarmOfAWound() {
    return Harm([&] { Wound(); });
  }
  float HarmOfASwing() {
    return Harm([&] { Tap(Control::J); });
  }
  float HarmOfACriticalSwing() {
    // Makes the swing critical for certain, so the result does not hang on luck.
    SetStat(hero, CriticalChance, 100);
    return HarmOfASwing();
  }
  float HarmOfADash() {
    return Harm([&] { Tap(kDashKey); });
  }
  /// Enough of them for a chance to come up.
  float HarmOfDashEnds() {
    return Harm([&] {
      // Calls the end of a dash directly, so the hero stays where he is. Sixty calls 0.2 seconds
      // apart take 12 seconds, and Harm then waits its usual 8.
      for (int i = 0; i < 60; ++i) hero->dash->OnDashEnd(hero->MidPosition()), Run(0.2);
    });
  }
  float HarmOfWaitingAtADistance() {
    // The nearest enemy stands at 3, so it is now 14 away instead of 3.
    hero->characterActor->Teleport(Vec3(-11, 0, 0));
    return HarmOfWaiting();
  }

 protected:
  static constexpr float kFoeHealth = 100'000;
  static constexpr Control kDashKey = Control::K;

  // Thirty frames to the second, so the 8 seconds of Harm take about 240 steps.
  Fight() { frameSeconds = 1.0 / 30; }

  static float NumberOf(int boon, const std::string& field) {
    Json value = ToJson(DataLab::Require<Boon>(boon));
    for (const std::string& step : Strings::Split(field, ".")) {
      // A step into an array has to be a number. For "attributeModifierPresets.0.amount" the first
      // step gives the array, "0" its first element and "amount" the value.
      value = Json(value.IsArray() ? value.At(std::stoi(step)) : value[step]);
    }
    return value.AsFloat();
  }

  /// Also looks whether the card shows the number.
  static float Promised(int boon, const Promise& promise) {
    const auto isShown = [&](float number) {
      // The number has to follow a ">" directly, as it does after a markup tag, so 20 is not found
      // inside 120.
      EXPECT_THAT(FindBoon(boon)->LocalizedDescription(), testing::HasSubstr(fmt::format(">{}", number)));
    };
    if (promise.field != kChain.field) {
      const float number = NumberOf(boon, promise.field);
      // This card shows a percentage while the field holds a speed. The plain number is still what
      // is returned, because SpeedAfterADash measures speed.
      isShown(boon == _72Runaway ? PercentOfHeroSpeed(number) : number);
      return number * promise.worth;
    }
    const auto chain = Assets::Load<ChainLightningConfig>(ChainLightningConfig::kKey);
    isShown(chain->bonusDamage);
    isShown(static_cast<float>(chain->maxTargets));
    float sum = 0, hit = chain->bonusDamage;
    // Each further target takes less than the one before. With a damage of 50, a decrease of 20
    // percent and 3 targets the sum is 50 + 40 + 32 = 122.
    for (int target = 0; target < chain->maxTargets; ++target, hit *= 1 - chain->damageDecreasePercent / 100)
      sum += hit;
    return sum;
  }

  float Measure() {
    // Brings him back to the start, since a dash or HarmOfWaitingAtADistance moves him and the
    // measures rely on the same distances both times.
    hero->characterActor->Teleport(Vec3(0));
    for (int i = 0; i < 8; ++i) {
      // Eight enemies from 3 to 20.5, 2.5 apart, so the nearest is in front of the list and is the
      // one that Foe() returns.
      foes.push_back(Await(units->SpawnEnemy("TargetEnemy", {3 + 2.5f * i, 0, 0})).As<BaseEnemy>());
      SetStat(foes.back(), HealthMax, kFoeHealth);
      // Comes after the new maximum, so that the enemy starts full.
      foes.back()->vitals->SetHealth(kFoeHealth);
      foes.back()->canKnockBack = false;
    }
    Run(0.22);
    const float value = (this->*GetParam().measure)();
    // The exchange empties the list, so the next Measure starts with eight new enemies. The old
    // ones are switched off, or they would still be there to draw orbs and lightning.
    for (const auto& foe : std::exchange(foes, {})) foe->Owner().SetActive(false);
    Run(1);  // For the hero to get over it.
    return value;
  }

 private:
  Ref<BaseEnemy> Foe() const { return foes.front(); }
  float Strike(const Ref<BaseEnemy>& foe) { return Hit(hero, foe, hero->attributes->GetAttack()).damage; }
  void Tap(Control key) {
    TapKey(key);
    Step(2);
  }
  // Adds up the health of the listed enemies, acts, waits 8 seconds for burns, orbs and chains to
  // do their work, and returns the loss. The enemies have far more health than a measure takes,
  // which keeps death from capping the sum.
  float Harm(const std::function<void()>& action) {
    const auto total = [&] {
      double health = 0;
      for (const auto& foe : foes) health += foe->vitals->Health;
      return health;
    };
    const double before = total();
    action();
    Run(8);
    return static_cast<float>(before - total());
  }

  std::vector<Ref<BaseEnemy>> foes;
};

// Boons for the last column of the table: each brings the affliction, lightning or orbs that the
// boon of that row needs before it can do anything.
constexpr int kFire = _27_Fire_Strike_Boon, kCold = _24_Ice_Strike_Boon, kPoison = _25_PoisonStrike;
constexpr int kLightning = _21_LightningDash, kOrbs = _30_IceSpirit;

// A row without a promise passes on any rise, and an empty third column makes room for the boons
// that it builds on. A boon that changes two things has two rows, as _4_DamageHPIncrease does for
// attack and health.
const Case kCases[] = {
    {_1_DamageIncrement, &Fight::Blow, Promise{"bonusDamage"}},
    {_2_CritChanceIncrease, &Fight::Of<CriticalChance>, Promise{"attributeModifierPreset.amount"}},
    {_3_CritDamageIncrease, &Fight::CriticalBlow, Promise{"attributeModifierPreset.amount"}},
    {_4_DamageHPIncrease, &Fight::Blow, Promise{"bonusDamage"}},
    {_4_DamageHPIncrease, &Fight::MaxHealth, Promise{"bonusHP", 6}},
    {_5_DamageIncreaseSmall, &Fight::Blow, Promise{"bonusDamage"}},
    {_6_CritChanceIncreaseSmall, &Fight::Of<CriticalChance>, Promise{"attributeModifierPreset.amount"}},
    {_7_CritDamageIncreaseSmall, &Fight::CriticalBlow, Promise{"attributeModifierPreset.amount"}},
    {_8_Heal, &Fight::Health, Promise{"amount", 6}},
    {_9_HealIncrease, &Fight::Healed, Promise{"attributeModifierPreset.amount"}},
    {_10_HPIncrease, &Fight::MaxHealth, Promise{"bonusHP", 6}},
    {_11_DodgeIncrease, &Fight::Of<DodgeChance>, Promise{"attributeModifierPresets.0.amount"}},
    {_11_DodgeIncrease, &Fight::Of<MovementSpeed>},
    {_12_DefenseIncrease, &Fight::Wound, Promise{"bonusDefnse", -1}},
    {_13_FirstStrike, &Fight::Blow, Promise{"bonusDamage"}},
    {_14_FirstAid, &Fight::Health, Promise{"healAmount", 6}},
    {_15_DamageIncreaseOnLowHealth, &Fight::BlowAtHalfHealth, Promise{"lowHealthThreshold", 50}},
    {_16_HitMark, &Fight::BlowOnTheMarked, Promise{"bonusDamage"}},
    {_17_DamageIncreaseOnFullHP, &Fight::Blow, Promise{"bonusDamage"}},
    {_18_DealIncreaseDamageOnHeroHitBoon, &Fight::BlowAfterAWound, Promise{"bonusDamage"}},
    {_19_Tempest, &Fight::HarmOfACriticalSwing},
    {_20__FireDash, &Fight::HarmOfADash},
    {_21_LightningDash, &Fight::HarmOfADash, kChain},
    {_22_ColdDash, &Fight::HarmOfADash},
    {_23__PoisonDash, &Fight::HarmOfADash},
    {_24_Ice_Strike_Boon, &Fight::Blow, Promise{"bonusDamage"}},
    {_25_PoisonStrike, &Fight::Blow, Promise{"bonusDamage"}},
    {_26_Lightning_Strike, &Fight::HarmOfASwing, kChain},
    {_27_Fire_Strike_Boon, &Fight::Blow, Promise{"bonusDamage"}},
    {_28__XP_Increase, &Fight::Experience, Promise{"bonusExp", 0.2f}},
    {_29_FireSpirit, &Fight::HarmOfWaiting},
    {_30_IceSpirit, &Fight::HarmOfWaiting},
    {_31_LightningSpirit, &Fight::HarmOfWaiting},
    {_32PoisonSpirit, &Fight::HarmOfWaiting},
    {_33_FireExplode, &Fight::HarmOfAKill, {}, {kFire}},
    {_34_FinalFlame, &Fight::HarmOfABlowOnTheWeak, {}, {kFire}},
    {_35FireHarvest, &Fight::Blow, Promise{"attackIncreasePercentage"}},
    {_36BurningUp, &Fight::HarmOfABlow, {}, {kFire}},
    {_37FlammableCoating, &Fight::HarmOfAWound},
    {_38SolarGenesis, &Fight::HarmOfWaiting, {}, {kOrbs, _59ElectricGuides}},
    {_39FireTechnique, &Fight::HarmOfABlow, {}, {kFire}},
    {_40FrostBite, &Fight::HarmOfABlow, {}, {kCold}},
    {_41ChillWeaken, &Fight::WoundFromTheSlowed, Promise{"defenseIncrease", -1}, {kCold}},
    {_42IntenalWinter, &Fight::HarmOfABlow, {}, {kCold, _40FrostBite}},
    {_43DeepFreeze, &Fight::HarmOfABlowOnTheWeak, {}, {kCold}},
    {_44FrozenTouch, &Fight::HarmOfAWound, Promise{"counterDamage"}},
    {_45SnowStorm, &Fight::HarmOfWaiting, {}, {kOrbs, _59ElectricGuides}},
    {_46FrozenArmor, &Fight::MaxHealth, Promise{"maxHealthIncrease", 6}},
    {_47PoisonShock, &Fight::HarmOfBlows, Promise{"damage"}, {kPoison}},
    {_48PoisonExplosion, &Fight::HarmOfAKill, {}, {kPoison}},
    {_49PoisonLast, &Fight::HarmOfABlow, {}, {kPoison}},
    {_50Overdose, &Fight::HarmOfBlows, {}, {kPoison}},
    {_51HighTolerance, &Fight::Healed, Promise{"healIncrease", 90}},
    {_52AddDosage, &Fight::HarmOfWaiting, {}, {kOrbs, _59ElectricGuides}},
    {_53PoisonReflex, &Fight::HarmOfAWound},
    {_54Overcharge, &Fight::HarmOfDashEnds, {}, {kLightning}},
    {_55LightningReflex, &Fight::HarmOfAWound},
    {_56LightningSpeed, &Fight::Blow, Promise{"damageIncrease"}},
    {_57ThunderStrike, &Fight::HarmOfDashEnds, {}, {kLightning}},
    {_58DoubleThunder, &Fight::HarmOfDashEnds, {}, {kLightning, _57ThunderStrike}},
    {_59ElectricGuides, &Fight::HarmOfWaitingAtADistance, {}, {kOrbs}},
    {_60ShockingThunder, &Fight::HarmOfWaiting},
    {_61PoisonFireDuo, &Fight::HarmOfABlow, {}, {kPoison, kFire}},
    {_62FireLightningDuo, &Fight::HarmOfDashEnds, {}, {kLightning}},
    {_63FireColdDuo, &Fight::HarmOfABlow, {}, {kFire, kCold}},
    {_64PoisonColdDuo, &Fight::HealthFromKills},
    {_65PoisonLightningDuo, &Fight::HarmOfDashEnds, {}, {kLightning}},
    {_66ColdLightningDuo, &Fight::HarmOfWaiting, {}, {kOrbs, _59ElectricGuides}},
    {_67DoubleDash, &Fight::AirDashes},
    {_68DemonContract, &Fight::Blow, Promise{"damageIncrease"}},
    {_69Crafter, &Fight::ShardChance, Promise{"dropChance"}},
    {_70Hoarder, &Fight::Of<CoinBonus>, Promise{"attributeModifierPreset.amount"}},
    {_71TreasureHunter, &Fight::GemChance, Promise{"gemDropChance"}},
    {_71TreasureHunter, &Fight::GemsOfADrop, Promise{"amountOfGems"}},
    {_72Runaway, &Fight::SpeedAfterADash, Promise{"moveSpeedIncrease"}},
    {_73HolyShield, &Fight::Immunity},
};

TEST_P(Fight, TheBoonChangesWhatItsCardSays) {
  const Case& boon = GetParam();
  // Picked before the first measure, so that their effect is in both numbers and the difference
  // belongs to the tested boon alone.
  Pick(boon.with);
  const float before = Measure();
  Pick({boon.id});
  // Rounding can shift the result by a point: with 100 before and 20 promised, 121 still passes
  // and 122 does not.
  const float after = Measure();
  // Damage is rounded up.
  if (boon.change)
    EXPECT_NEAR(after - before, Promised(boon.id, *boon.change), 1.01) << before;
  else
    EXPECT_GT(after, before);
}

// Test names have to be unique, and several boons have two rows, so the index goes in front of the
// id.
INSTANTIATE_TEST_SUITE_P(Boons, Fight, testing::ValuesIn(kCases),
                         [](const auto& info) { return fmt::format("{}_id{}", info.index, info.param.id); });

// A boon added to the data without a row in kCases fails here by its title.
TEST_F(BoonTest, EveryShippedBoonHasACase) {
  for (const auto& boon : DataLab::GetAll<Boon>()) {
    EXPECT_GT(std::ranges::count(kCases, boon->DbKey(), &Case::id), 0) << boon->title;
  }
}

TEST_F(BoonTest, AModeHoldsBackNoBoonButTheIdle) {
  const std::vector<int> idleSomewhere{_13_FirstStrike,    _47PoisonShock,      _61PoisonFireDuo,  _14_FirstAid,
                                       _16_HitMark,        _33_FireExplode,     _34_FinalFlame,    _43DeepFreeze,
                                       _48PoisonExplosion, _54Overcharge,       _56LightningSpeed, _60ShockingThunder,
                                       _64PoisonColdDuo,   _66ColdLightningDuo, _70Hoarder,        _71TreasureHunter};
  const auto table = ConfigUtils::GetDatabase<GameConfigScriptableObject>();
  for (const GameMode mode : EnumValues<GameMode>()) {
    for (const auto& boon : DataLab::GetAll<Boon>()) {
      // These are passed over for each mode, not just for the one that holds them back. A boon
      // outside the list has to be available in all modes.
      if (std::ranges::count(idleSomewhere, boon->DbKey()) > 0) continue;
      EXPECT_TRUE(table->IsBoonAvaible(mode, boon->DbKey())) << EnumName(mode) << " has forgotten " << boon->title;
    }
  }
}

}  // namespace
