#include "boon_test.h"
#include "combat/boons/duo_abilities.h"
#include "combat/damage/character_damage_event_processor.h"
#include "movement/states/dash.h"
#include "platform/input/input.h"

namespace {

using namespace BoonIds;
using enum AttributeType;

class Fight;

/// A boon, what it changes, and by how much where its card says so.
struct Case {
  int id;
  float (Fight::*measure)();
  std::optional<float> change = {};  // any rise, if not given
  std::vector<int> with = {};        // boons that it builds on
};

/// Every measure meets fresh enemies with a hero of 100 attack and 600 health.
class Fight : public BoonTest, public testing::WithParamInterface<Case> {
 public:
  float Blow() { return Strike(Foe()); }
  float BlowOnTheMarked() { return Foe()->IsBoonHitMark = true, Blow(); }
  float BlowAtHalfHealth() { return hero->vitals->SetHealth(300), Blow(); }
  float BlowAfterAWound() { return Wound(), Blow(); }
  float CriticalBlow() {
    Damage blow(100, DamageType::Kinetic, hero, Foe(), SourceDamageType::Weapon, true, 100);
    return Foe()->vitals->TakeDamage(blow).damage;
  }
  float Wound() { return Hit(Foe(), hero, 100).damage; }
  float WoundFromTheSlowed() { return Blow(), Wound(); }
  float Immunity() {
    Wound();
    return hero->damageEventProcessor->invulnerabilityTime;
  }
  float MaxHealth() { return hero->attributes->GetMaxHealth(); }
  /// What he has gained since the last time, which left him at half.
  float Health() {
    const float gained = hero->vitals->IsFullHealth() ? 0 : hero->vitals->Health - 300;
    hero->vitals->SetHealth(300);
    return gained;
  }
  float Healed() {
    hero->vitals->SetHealth(60);
    Pick({_8_Heal});
    return hero->vitals->Health - 60;
  }
  float Experience() {
    hero->vitals->SetExperience(0);
    Await(hero->vitals->AddExperience(20));
    return static_cast<float>(hero->vitals->Experience);
  }
  template <AttributeType kStat>
  float Of() {
    return Stat(hero, kStat);
  }
  float SpeedAfterADash() {
    Tap(kDashKey);
    Run(0.5);
    return hero->attributes->GetMoveSpeed();
  }
  float AirDashes() {
    Tap(kDashKey);
    Run(1);
    return static_cast<float>(hero->dash->availableNotGroundedDashes);
  }
  float HealthFromKills() {
    hero->vitals->SetHealth(100);
    for (const auto& foe : foes) Kill(hero, foe);
    return hero->vitals->Health;
  }
  /// The battle's rewards read these two.
  float ShardChance() {
    const auto crafter = FindAbility<Crafter69Ability>(hero);
    return crafter ? crafter->DropChance : 0;
  }
  float GemsIn100Kills() {
    const auto hunter = FindAbility<TreasureHunter71Ability>(hero);
    return hunter ? hunter->GemDropChance * hunter->AmountOfGems : 0;
  }

  // What the enemies lose in all over the next seconds.
  float HarmOfWaiting() {
    return Harm([] {});
  }
  float HarmOfABlow() {
    return Harm([&] { Blow(); });
  }
  float HarmOfABlowOnTheWeak() {
    Foe()->vitals->SetHealth(kFoeHealth / 5);
    return HarmOfABlow();
  }
  float HarmOfBlows() {
    return Harm([&] {
      for (int i = 0; i < 8; ++i) Blow(), Run(0.1);
    });
  }
  float HarmOfAKill() {
    const Ref<BaseEnemy> victim = Foe();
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
    SetStat(hero, CriticalChance, 100);
    return HarmOfASwing();
  }
  float HarmOfADash() {
    return Harm([&] { Tap(kDashKey); });
  }
  /// Enough of them for a chance to come up.
  float HarmOfDashEnds() {
    return Harm([&] {
      for (int i = 0; i < 8; ++i) hero->dash->OnDashEnd(hero->MidPosition()), Run(0.4);
    });
  }
  float HarmOfWaitingAtADistance() {
    hero->characterActor->Teleport(Vec3(-11, 0, 0));
    return HarmOfWaiting();
  }

 protected:
  static constexpr float kFoeHealth = 100'000;
  static constexpr Control kDashKey = Control::K;

  Fight() { frameSeconds = 1.0 / 30; }

  float Measure() {
    hero->characterActor->Teleport(Vec3(0));
    for (int i = 0; i < 8; ++i) {
      foes.push_back(Await(units->SpawnEnemy("TargetEnemy", {3 + 2.5f * i, 0, 0})).As<BaseEnemy>());
      SetStat(foes.back(), HealthMax, kFoeHealth);
      foes.back()->vitals->SetHealth(kFoeHealth);
      foes.back()->canKnockBack = false;
    }
    Run(0.22);
    const float value = (this->*GetParam().measure)();
    for (const auto& foe : std::exchange(foes, {})) foe->Owner().SetActive(false);
    Run(1);  // For the hero to get over it.
    return value;
  }

 private:
  Ref<BaseEnemy> Foe() const { return foes.front(); }
  float Strike(const Ref<BaseEnemy>& foe) { return Hit(hero, foe, hero->attributes->GetAttack()).damage; }
  void Tap(Control key) {
    InputFeed::Press(key);
    InputFeed::Release(key);
    Step(2);
  }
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

const Case kCases[] = {
    {_1_DamageIncrement, &Fight::Blow, 20},
    {_2_CritChanceIncrease, &Fight::Of<CriticalChance>, 12},
    {_3_CritDamageIncrease, &Fight::CriticalBlow, 40},
    {_4_DamageHPIncrease, &Fight::Blow, 12},
    {_4_DamageHPIncrease, &Fight::MaxHealth, 72},
    {_5_DamageIncreaseSmall, &Fight::Blow, 10},
    {_6_CritChanceIncreaseSmall, &Fight::Of<CriticalChance>, 6},
    {_7_CritDamageIncreaseSmall, &Fight::CriticalBlow, 20},
    {_8_Heal, &Fight::Health, 240},
    {_9_HealIncrease, &Fight::Healed, 72},
    {_10_HPIncrease, &Fight::MaxHealth, 150},
    {_11_DodgeIncrease, &Fight::Of<DodgeChance>, 8},
    {_11_DodgeIncrease, &Fight::Of<MovementSpeed>},
    {_12_DefenseIncrease, &Fight::Wound, -10},
    {_13_FirstStrike, &Fight::Blow, 80},
    {_14_FirstAid, &Fight::Health, 30},
    {_15_DamageIncreaseOnLowHealth, &Fight::BlowAtHalfHealth, 30},
    {_16_HitMark, &Fight::BlowOnTheMarked, 50},
    {_17_DamageIncreaseOnFullHP, &Fight::Blow, 30},
    {_18_DealIncreaseDamageOnHeroHitBoon, &Fight::BlowAfterAWound, 40},
    {_24_Ice_Strike_Boon, &Fight::Blow, 25},
    {_25_PoisonStrike, &Fight::Blow, 10},
    {_27_Fire_Strike_Boon, &Fight::Blow, 15},
    {_28__XP_Increase, &Fight::Experience, 5},
    {_35FireHarvest, &Fight::Blow, 2},
    {_46FrozenArmor, &Fight::MaxHealth, 18},
    {_51HighTolerance, &Fight::Healed, 300},  // to full health
    {_68DemonContract, &Fight::Blow, 45},
    {_69Crafter, &Fight::ShardChance, 20},
    {_70Hoarder, &Fight::Of<CoinBonus>, 25},
    {_71TreasureHunter, &Fight::GemsIn100Kills, 10},
    {_73HolyShield, &Fight::Immunity},
};

TEST_P(Fight, TheBoonChangesWhatItsCardSays) {
  const Case& boon = GetParam();
  Pick(boon.with);
  const float before = Measure();
  Pick({boon.id});
  const float after = Measure();
  // Damage is rounded up.
  if (boon.change)
    EXPECT_NEAR(after - before, *boon.change, 1.01) << before;
  else
    EXPECT_GT(after, before);
}

INSTANTIATE_TEST_SUITE_P(Boons, Fight, testing::ValuesIn(kCases),
                         [](const auto& info) { return fmt::format("{}_id{}", info.index, info.param.id); });

}  // namespace
