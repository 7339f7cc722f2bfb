/*
 * Drives a hero controller against the player's stored records and checks the attributes that come
 * out. A test edits a record such as level, gear, mastery, shop pack or artifacts, calls
 * SetData(0) so that the controller takes the change in, and then reads a value or counts
 * modifiers by their source. An attribute read without that call may still show the earlier state.
 * The artifact handler is also driven directly, for the player and for an opponent.
 */
#include "combat/heroes/hero_controller.h"

#include "combat/damage/hero_attributes.h"
#include "config/artifacts/artifact_table.h"
#include "config/shop/iap_product_ids.h"
#include "domain/records/currency_record.h"
#include "domain/records/hero_record.h"
#include "domain/records/inventory_record.h"
#include "domain/records/mastery_record.h"
#include "domain/records/shop_record.h"
#include "domain/records/user_models.h"
#include "domain/rewards/inventory_operations.h"
#include "domain/time/time_manager.h"
#include "platform/assets/instantiate.h"
#include "support/player_test.h"

namespace {

class HeroControllerTest : public PlayerTest {
 protected:
  HeroControllerTest() {
    controller->Initialize({});
    Run(0.1);
  }

  // Calls SetData first, so the result reflects the records as they are now and two calls around
  // an edit can be compared.
  float Attack() const {
    controller->SetData(0);
    return controller->GetHeroAttributes()->GetModifiedValue(AttributeType::Attack);
  }
  // Looks through the base modifiers of all attributes, so a bonus is counted whichever attribute
  // it lands on. Each match adds one.
  static int CountFrom(const IAgentAttributes& stats, const ModifierSource& source) {
    int count = 0;
    for (const auto& [type, stat] : stats.AllAttribute()) {
      for (const ModifierPtr& modifier : stat->ModifiersBase()) count += modifier->source == source;
    }
    return count;
  }

  Ref<HeroController> controller = Instantiate<HeroController>("HeroController");
};

TEST_F(HeroControllerTest, PromotionsStartAtLevelsNineAndNineteen) {
  // Both sides of each threshold are covered: level 8 gives no bonus and 9 gives one, 18 still
  // gives one and 19 gives two.
  for (const auto& [level, bonuses] : {std::pair(8, 0), {9, 1}, {18, 1}, {19, 2}}) {
    Player().HeroRoammingData->GetHeroUserData(0).Level = level;
    controller->SetData(0);
    EXPECT_EQ(CountFrom(*controller->GetHeroAttributes(), "Promote Stat Hero All"), bonuses) << level;
  }
}

TEST_F(HeroControllerTest, GearFollowsItsSlotAndAMasteryBoostNeedsALevel) {
  const float bare = Attack();
  Utils::CheckAndAddEquipment();
  const float armed = Attack();
  EXPECT_GT(armed, bare);
  // The level goes to the weapon slot, not to the item in it, yet the attack must still rise.
  Player().InventoryRoammingData->UpgradeSlot(EquipmentType::Weapon, 5);
  const float upgraded = Attack();
  EXPECT_GT(upgraded, armed);

  MasteryRoamingData& mastery = *Player().MasteryRoamingData;
  // The largest possible time keeps the boost from running out. With the mastery still at no level
  // the attack must stay exactly the same; level 1 then raises it.
  mastery.timeBoots = std::numeric_limits<int64_t>::max();
  EXPECT_EQ(Attack(), upgraded);
  mastery.GetMasteryItemUserData(MasteryType::WeaponATK).Level = 1;
  EXPECT_GT(Attack(), upgraded);
  // The table holds percents and the controller returns a fraction, so a table value of 5 would
  // come back as 0.05.
  EXPECT_FLOAT_EQ(HeroController::GetBonusMasteryEquipment(MasteryType::WeaponATK) * 100,
                  Table<MasteryScriptableObject>().GetStat(MasteryType::WeaponATK, 1));
}

TEST_F(HeroControllerTest, AMonthlyPackRaisesTheCoinsUntilItsLastDay) {
  const auto coinBonus = [this] {
    controller->SetData(0);
    return controller->GetHeroAttributes()->GetModifiedValue(AttributeType::CoinBonus);
  };
  const float usual = coinBonus();
  MonthlyBundleUserData& pack = Player().ShopRoammingData->GetMonthlyBundleData(IAPProductIds::SpecialMonthlyPack);
  pack.IsActive = true;
  // These 5 are seconds, while the 5 expected below is the size of the bonus. Running 6 seconds
  // passes the end time, and the test leaves IsActive alone, so the bonus has to go by time.
  pack.EndTime = TimeManager::Instance().NowInSeconds() + 5;
  EXPECT_EQ(coinBonus(), usual + 5);
  Run(6);
  EXPECT_EQ(coinBonus(), usual);
}

TEST_F(HeroControllerTest, ASetCountsItsWeakestArtifactButAnOpponentsItsStrongest) {
  const auto& table = Table<ArtifactScriptableObject>();
  const auto& set = table.ArtifactSynergyDefinitions.front();
  GameArtifactHandler& handler = controller->ArtifactRuntimes;
  std::vector<UserValueData> theirs;
  for (const ArtifactType type : set.artifactType) {
    Attack();
    // Checked before each piece is added, so even a set lacking just its last artifact must give
    // nothing.
    EXPECT_EQ(CountFrom(*handler.agent, &handler), 0);
    // The first artifact gets level 15 and the others 0, which sets the strongest and the weakest
    // of the set apart.
    theirs.push_back({static_cast<int>(type), theirs.empty() ? 15 : 0});
    Player().MasteryRoamingData->AddArtifactItem(ArtifactState::CreateItem(theirs.back().idKey, theirs.back().value));
  }
  const auto percentFrom = [](const IAgentAttributes& stats, const ModifierSource& source) {
    float sum = 0;
    for (const ModifierPtr& modifier : stats.GetAttributeRuntime(AttributeType::Attack).ModifiersBase()) {
      if (modifier->source == source) sum += modifier->Value();
    }
    return sum;
  };
  handler.Init();
  handler.InitAttribute();
  // The second call must replace the modifiers of the first. If they piled up, the sum below would
  // be double the table's buff.
  handler.InitAttribute();
  EXPECT_EQ(percentFrom(*handler.agent, &handler), table.GetAllSynergyBuff(set.synergyId, 0)[0]->atkBuff);
  DefaultAgentAttributes opponent(handler.agent->GetPreset());
  opponent.Initialize();
  // Modifiers given to an opponent carry an empty source, hence the {} in the lookup below. The
  // same pieces now count as level 15 instead of 0.
  GameArtifactHandler::InitAgent(opponent, theirs);
  EXPECT_EQ(percentFrom(opponent, {}), table.GetAllSynergyBuff(set.synergyId, 15)[0]->atkBuff);

  // Shards of an artifact at its top level light no badge, and can be decomposed.
  Player().CurrencyRoammingData->SetCurrency(ItemType::ArtifactShard, 9999, theirs[0].idKey);
  EXPECT_FALSE(handler.CanShowNotiArtifact());
  const ArtifactState& best = *GameArtifactHandler::artifactRuntimes().front();
  EXPECT_GE(GameArtifactHandler::GetDecompositionArtifactReward(best)->Quantity, 9999);
  // The first call has already used up the shards, so asking again for the same artifact yields no
  // reward.
  EXPECT_EQ(GameArtifactHandler::GetDecompositionArtifactReward(best), nullptr);
  // This artifact is still at level 0, so the same number of shards does light the badge.
  Player().CurrencyRoammingData->SetCurrency(ItemType::ArtifactShard, 9999, theirs[1].idKey);
  EXPECT_TRUE(handler.CanShowNotiArtifact());
}

}  // namespace
