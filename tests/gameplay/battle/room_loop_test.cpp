/*
 * Plays battle rooms with a real controller and hero and checks what follows from kills: orbs,
 * rewards, experience, boon choices, boss intros and the offer of a revival. Tests set up gear or
 * bonuses, start a run, then spawn and kill enemies or publish bus messages, and let time pass
 * until the room settles. Several cases hinge on order, since popups, intros and collected rewards
 * have to wait for one another.
 */
#include "combat/boons/boon_ids.h"
#include "combat/boons/boon_manager.h"
#include "config/summons/summon_boxes.h"
#include "domain/messages/battle_messages.h"
#include "domain/messages/boon_messages.h"
#include "domain/records/inventory_record.h"
#include "domain/records/rune_inventory_record.h"
#include "domain/rewards/reward_draws.h"
#include "domain/rewards/reward_services.h"
#include "gameplay/battle/battle_services.h"
#include "gameplay/battle/enemy_spawn_listener.h"
#include "gameplay/run_test.h"
#include "map/objects/object_orb.h"
#include "platform/audio/audio.h"
#include "platform/core/bus.h"
#include "ui/framework/navigation/scene_loading.h"

namespace {

class RoomLoopTest : public RunTest {
 protected:
  /// An enemy that no wave waits for.
  Ref<BaseEnemy> Spawn(EnemyType type, std::string key = "TargetEnemy") {
    const auto enemy = Await(Units().SpawnEnemy(std::move(key), {10, 0, 0})).As<BaseEnemy>();
    enemy->enemyType = type;
    Run(0.3);
    return enemy;
  }
  // Deals a hit of a million through the normal damage path, so an enemy that takes no damage
  // survives it.
  void Kill(const Ref<BaseEnemy>& enemy) {
    enemy->vitals->TakeDamage(Damage(1e6f, DamageType::Kinetic, TheHero(), enemy, SourceDamageType::Weapon));
  }
  // Matches by prefix, so "VFX_item" counts orbs of every kind.
  static int Orbs(std::string_view name) {
    return std::ranges::count_if(Scenes::FindComponents<ObjectOrb>(),
                                 [&](const auto& orb) { return orb->Owner().name.starts_with(name); });
  }
  int Counter(const char* key) { return Controller().ShareValue()->GetShared<int>(key); }
};

TEST_F(RoomLoopTest, AKillDropsOrbsThatTheClearCollectsAndExperienceFollowsTheToast) {
  Start(GameMode::Campaign, 0, 1);
  Kill(Spawn(EnemyType::Bomb));
  Kill(Spawn(EnemyType::Boss | EnemyType::Elite));
  Settle();
  EXPECT_EQ(Orbs("VFX_item_coin"), 3);
  EXPECT_EQ(Orbs("VFX_item_exp"), 1);
  EXPECT_EQ(Counter(SharedValueKey::KillAnyEnemy), 1);
  // The types are flags: one enemy that is both boss and elite raises both counters, though only
  // one of the two kills enters the overall count.
  EXPECT_EQ(Counter(SharedValueKey::KillEnemyElite) + Counter(SharedValueKey::KillEnemyBoss), 2);
  EXPECT_EQ(Counter(SharedValueKey::KillEnemyNormal), 0);

  int learnt = 0;
  TheHero().vitals->OnLearned.Subscribe([&](int exp) { learnt += exp; });
  TheHero().attributes->OverrideBase(AttributeType::ExpBonusInGamePercent, 15.5f);
  ClearRoom();
  EXPECT_EQ(AmountOf(Controller().GetTotalRewards(), ItemType::Coin), run->TemporaryBattleRewardData.CurrentRewardCoin);
  // The experience arrives between 1.4 and 1.7 s after the room is cleared, not with the clear
  // itself.
  Run(1.4);
  EXPECT_EQ(learnt, 0);
  Run(0.3);
  // A bonus of 15.5 percent in whole numbers, rounded down: 100 would give 115.
  EXPECT_EQ(learnt, run->GetCampaignData()->rewardExp * 1155 / 1000);
  EXPECT_TRUE(RunUntil([] { return Orbs("VFX_item") == 0; }, 2));
  // One sound for each of the 3 coin orbs and the 1 experience orb.
  EXPECT_GE(std::ranges::count(Audio::RecentSounds(), "pick_up"), 4);
}

TEST_F(RoomLoopTest, EachLevelGivesOneChoiceAndNoneOpensWhileARoomLoads) {
  Start();
  Controller().LearnExp(700);
  const int levels = TheHero().attributes->GetLevel();
  ASSERT_GE(levels, 2);
  Run(0.3);
  EXPECT_FALSE(IsOpen("PopupBoon"));
  EXPECT_EQ(PickBoons(), levels);

  // The level is gained just before the exit, so its choice must still be owed when the next room
  // starts.
  Bus::Subscribe<OnRoomStarted>([&] { EXPECT_EQ(Controller().PopupBoonCount(), 1); });
  TheHero().attributes->AddLevel(1);
  TakeExit();
  EXPECT_EQ(run->RoomId, 1);
  EXPECT_EQ(PickBoons(), 1);
}

TEST_F(RoomLoopTest, TheCoinBonusRoundsHalvesToEven) {
  Start();
  TheHero().attributes->OverrideBase(AttributeType::CoinBonus, 50);
  // The bonus applies to the running sum, not to each gain: 3 * 1.5 = 4.5 gives 4, 5 * 1.5 = 7.5
  // gives 8, and 7 * 1.5 = 10.5 gives 10.
  for (const auto [added, total] : {std::pair(3, 4), {2, 8}, {2, 10}}) {
    Controller().AddReward(MakeItem(ItemType::Coin, added));
    EXPECT_EQ(AmountOf(Controller().GetTotalRewards(), ItemType::Coin), total);
  }
  // The saved items leave the bonus out: 3 + 2 + 2 = 7.
  EXPECT_EQ(AmountOf(Controller().GetTotalItemRewardSave(), ItemType::Coin), 7);
}

TEST_F(RoomLoopTest, AThousandShowAsAHeapAndCountInFull) {
  Start(GameMode::Campaign, 0, 1);
  Bus::Publish(SpawnRewardInGame{ItemType::Gem, {5, 3, 0}, 1000});
  Settle();
  // The number of orbs is capped for display, so each must carry a share that adds up to the full
  // 1000.
  EXPECT_THAT(Orbs("VFX_item_gem"), testing::AllOf(testing::Ge(10), testing::Le(50)));
  Controller().CollectFxReward();
  EXPECT_EQ(AmountOf(Controller().GetTotalRewards(), ItemType::Gem), 1000);
}

TEST_F(RoomLoopTest, DropsCountOnceTheyAreCollected) {
  // Replaces the random draws so that each gacha draw yields one key, which makes the drop
  // predictable.
  struct KeyDraws : Object, IRewardDraws {
    ItemPtr GetRandomGacha(const GachaTypeConfig&, GachaBoxType, int) override {
      return MakeItem(ItemType::GachaKey, 1, 1);
    }
    ItemPtr GetScenarioItemGacha(int) override { return nullptr; }
    void ClearDrawableEquipment() override {}
    void ClearRateTables() override {}
  } draws;
  // Set before Start so that the run already finds these draws in place.
  Global<RewardServices>().draws = draws;
  Start(GameMode::Campaign, 0, 1);
  Controller()._enemyDropItem = -1;
  Controller().forceDropItem = true;
  Kill(Spawn(EnemyType::Normal));
  Kill(Spawn(EnemyType::Normal));
  // The fraction is dropped: 2.9 becomes 2 orbs and 2 gems.
  Bus::Publish(SpawnRewardInGame{ItemType::Gem, {5, 3, 0}, 2.9f});
  Settle();
  EXPECT_EQ(Orbs("VFX_item_default"), 1);
  EXPECT_EQ(Orbs("VFX_item_gem"), 2);
  // Orbs on the ground are not rewards yet; CollectFxReward is what books them.
  EXPECT_EQ(AmountOf(Controller().GetTotalRewards(), ItemType::Gem), 0);

  Controller().CollectFxReward();
  EXPECT_EQ(AmountOf(Controller().GetTotalRewards(), ItemType::Gem), 2);
  EXPECT_EQ(AmountOf(Controller().GetTotalRewards(), ItemType::GachaKey), 1);
}

TEST_F(RoomLoopTest, TheHitMarkMovesOnWhenItsBearerDies) {
  Start();
  const auto first = Spawn(EnemyType::Normal);
  // Only the first enemy exists when the perk arrives, so it gets the mark; the second, spawned
  // later, can only inherit it.
  Bus::Publish(BoonPerk{.BoonId = BoonIds::_16_HitMark, .TeamId = TheHero().vitals->TeamId()});
  const auto second = Spawn(EnemyType::Normal);
  EXPECT_TRUE(first->IsBoonHitMark);
  EXPECT_FALSE(second->IsBoonHitMark);
  Kill(first);
  EXPECT_TRUE(second->IsBoonHitMark);
}

TEST_F(RoomLoopTest, ABossWaitsUnharmedForTheOwedChoiceBeforeItsIntro) {
  Start();
  // Stands for a boon choice that the player still has to make.
  Controller().SetPopupBoonCount(1);
  const auto boss = Spawn(EnemyType::Boss, "3001");
  Kill(boss);
  // The boss is immune as long as the choice is owed, so it outlives the hit and its intro stays
  // closed.
  EXPECT_FALSE(boss->vitals->IsDead);
  EXPECT_FALSE(windows->IsOpeningAModal());

  // With nothing owed any more the intro may open, and the immunity ends.
  Controller().SetPopupBoonCount(0);
  Settle();
  EXPECT_EQ(PopupArgs().Get<ActorBossIntro>(0).information.actorId, 3001);
  EXPECT_FALSE(boss->vitals->takeNoDamage);
}

TEST_F(RoomLoopTest, ABossIsNotIntroducedOverTheOfferOfARevival) {
  Start();
  KillHero();
  Spawn(EnemyType::Boss, "3001");
  Settle();
  EXPECT_TRUE(IsOpen("PopupRevive"));
  // Closing the popup is not enough to revive the hero; OnRevive follows, and only then may the
  // boss intro open.
  ClosePopup();
  Await(Controller().OnRevive());
  Settle();
  EXPECT_TRUE(IsOpen("ActorIntro"));
}

TEST_F(RoomLoopTest, TheHeroBringsHisWeaponHisPerkBoonAndOnlyTheRarestRuneOfAKind) {
  constexpr int kKatana = 40003, kOrbOfFirstAid = 44026;
  InventoryRoammingData& gear = *Player().InventoryRoammingData;
  for (const auto [type, id] : {std::pair(EquipmentType::Weapon, kKatana), {EquipmentType::Orb, kOrbOfFirstAid}}) {
    const auto item = gear.AddItem(id);
    item->slotIndex = gear.GetEmptySlot(type);
    // An item counts as equipped once its slot holds its unique key, so it has to be added to the
    // inventory first.
    gear.GetItemEquiped(item->slotIndex).value = item->uniqueKey;
  }
  constexpr int kWeaponRune = 2;
  constexpr int kCriticalRune = 10;
  // Kind 2 is worn twice, and only its Legendary copy may count towards the bonus checked below;
  // the two must not add up.
  const std::vector<std::pair<int, ItemRarity>> worn{
      {kWeaponRune, ItemRarity::Rare}, {kCriticalRune, ItemRarity::Rare}, {kWeaponRune, ItemRarity::Legendary}};
  RuneInventoryRoammingData& runes = *Player().RuneInventoryRoammingData;
  for (int slot = 0; const auto [kind, rarity] : worn) {
    const auto rune = runes.AddItem(kind);
    rune->SetData(rarity, 0);
    runes.GetItemEquiped(ERune::Hexagon, slot++)->value = rune->uniqueKey;
  }

  Start();
  EXPECT_EQ(TheHero().Owner().name, "Hero_Katana");
  EXPECT_EQ(TheHero().attributes->GetModifiedValue(AttributeType::MeleeDamageBonusPercent), 9);
  EXPECT_EQ(TheHero().attributes->GetModifiedValue(AttributeType::IncreaseCritDamageMelee), 12);
  // The boon from the orb is not there right after the start but comes within the next 2 s.
  EXPECT_FALSE(TheHero().boonManager->HasBoonId(BoonIds::_14_FirstAid));
  Run(2);
  EXPECT_TRUE(TheHero().boonManager->HasBoonId(BoonIds::_14_FirstAid));
}

TEST_F(RoomLoopTest, AModeWithoutAControllerIsReported) {
  // Announced before the load, since the error is expected while the battle scene looks for the
  // controller of this mode.
  ExpectError("GameMode/ArenaPvPGameController.prefab");
  run->Config(GameMode::ArenaPvP, 0, 0);
  Await(PopupUtility::LoadBattleScene());
  Run(2);
}

}  // namespace
