/*
 * Grants blessings to a hero and checks the modifiers, healing and extra lives they give. Each
 * grant works on a record that the test keeps, so granting the same record again strengthens the
 * existing blessing. Valhala writes its gains and losses of lives into that record as a list, from
 * which a resumed run can restore them.
 */
#include "combat/valkyrie/base_valkyrie.h"
#include "config/stage_events/stage_event_table.h"
#include "domain/messages/battle_messages.h"
#include "domain/run/game_progress.h"
#include "support/battle_test.h"

namespace {

class BlessingsTest : public BattleTest {
 protected:
  // The rarity is that of the blessing's first configuration, so the pair of id and rarity is one
  // that the table contains.
  static std::shared_ptr<ValkyrieRuntime> Record(ValkyrieType type) {
    const int id = static_cast<int>(type);
    const ItemRarity rarity = Table<GameEventStageScriptableObject>().GetValkyrieBoonConfig(id)->configs.front().rarity;
    return std::make_shared<ValkyrieRuntime>(ValkyrieRuntime{.rarity = rarity, .id = id});
  }
  Ref<BaseValkyrie> Grant(const std::shared_ptr<ValkyrieRuntime>& record) {
    return Await(ValkyrieExtensions::GrantValkyrie(record, hero, scope));
  }
  // The result is read before the wait. The 2.1 s then outlast the protection that follows a
  // revival, so that the next blow counts.
  bool SurvivesAKillingBlow() {
    Kill(nullptr, hero);
    const bool survived = !hero->vitals->IsDead;
    Run(2.1);
    return survived;
  }

  const Ref<Hero> hero = SpawnHero();
};

TEST_F(BlessingsTest, StatBlessingsStackOnOneModifier) {
  using enum AttributeType;
  for (const auto& [type, stat] : {std::pair(ValkyrieType::Slash, MeleeDamageBonusPercent),
                                   {ValkyrieType::Flourish, DamageSkillIncreasePercent},
                                   {ValkyrieType::Soul, SpiritDamageBonus},
                                   {ValkyrieType::Mind, ElementalBonus},
                                   {ValkyrieType::Celerity, MovementSpeed}}) {
    const auto record = Record(type);
    const Ref<BaseValkyrie> blessing = Grant(record);
    // The second grant must return the same blessing, and its one modifier then carries twice the
    // configured value.
    EXPECT_EQ(Grant(record), blessing);
    const ModifierList& modifiers = hero->attributes->GetAttributeRuntime(stat).Modifiers();
    ASSERT_EQ(modifiers.size(), 1);
    EXPECT_EQ(modifiers[0]->Value(), 2 * blessing->Config().config.at(0).config_value);
  }
}

TEST_F(BlessingsTest, RevivalHealsInEachNewRoom) {
  const auto record = Record(ValkyrieType::Revival);
  const auto blessing = Await(ValkyrieExtensions::AttachValkyrie(record->id, record->rarity, hero, scope));
  // With 1 health left, a maximum of 200 and a value of 20 percent would give 41 after the next
  // room.
  hero->vitals->SetHealth(1);
  Bus::Publish(NextMap{});
  Run(0.4);
  const float percent = blessing.As<BaseValkyrie>()->GetValue("heal");
  EXPECT_NEAR(hero->vitals->Health, 1 + hero->vitals->GetHealthMax() * percent / 100, 1);
}

TEST_F(BlessingsTest, ValhalaGivesOneLifeForEachGrant) {
  const auto record = Record(ValkyrieType::Valhala);
  Grant(record);
  Kill(nullptr, hero);
  EXPECT_TRUE(hero->vitals->IsFullHealth());
  // The list records one life gained and one used.
  EXPECT_EQ(record->param, "1;-1;");
  // The protection still holds at 1.9 s and has passed at 2.1 s.
  Run(1.9);
  EXPECT_EQ(Hit(nullptr, hero, 10).damage, 0);
  Run(0.2);

  // The list now sums to 1 - 1 + 1, so one blow is survived and the next is not.
  Grant(record);
  EXPECT_TRUE(SurvivesAKillingBlow());
  EXPECT_FALSE(SurvivesAKillingBlow());
}

TEST_F(BlessingsTest, AResumedRunHasOnlyTheLivesThatWereLeft) {
  const auto record = Record(ValkyrieType::Valhala);
  Grant(record);
  // Two grants gave two lives, but the restored list replaces them: 1 - 1 + 1 leaves one. Its use
  // is appended as another -1.
  Grant(record)->OverwriteData("1;-1;1;");
  EXPECT_TRUE(SurvivesAKillingBlow());
  EXPECT_EQ(record->param, "1;-1;1;-1;");
  EXPECT_FALSE(SurvivesAKillingBlow());
}

TEST_F(BlessingsTest, ALegendaryValhalaIsRecordedWithBothItsLives) {
  const auto record = Record(ValkyrieType::Valhala);
  // Raised before the grant, because the number of lives is taken from the rarity at that moment.
  record->rarity = ItemRarity::Legendary;
  Grant(record);
  EXPECT_EQ(record->param, "2;");
}

}  // namespace
