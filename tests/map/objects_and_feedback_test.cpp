/*
 * Checks map objects and the feedback that accompanies a fight: orbs, the angel, music, slow
 * motion, hit pauses, boss framing, animation cues, outlines and collider bounds. A test triggers
 * one component by a message, a direct call or a change in the scene, lets time run and reads the
 * clock, the sounds heard or a transform. Where the game's time is slowed or held, `Run` still
 * counts its own seconds, and the gap between the two is what gets measured.
 */
#include "map/feedback/frame_cues.h"
#include "map/feedback/hit_pause.h"
#include "map/feedback/outline_text.h"
#include "map/feedback/slow_motion_manager.h"
#include "map/objects/boon_npcs.h"
#include "map/objects/bound_2d.h"
#include "map/objects/object_orb.h"
#include "platform/animation/figure_renderer.h"
#include "platform/draw/camera.h"
#include "platform/draw/world_text.h"
#include "platform/physics/rigidbody_2d.h"
#include "room_test.h"

TEST_F(RoomTest, AnOrbLandsAndThenFliesToItsTarget) {
  const auto orb = Instantiate<ObjectOrb>("VFX_item_coin", {.position = Vec3(0, 2, 0)});
  orb->Drop(0);
  Run(3);
  // A landed orb leaves the physics simulation and rests about 0.7 above the floor.
  EXPECT_FALSE(orb->GetComponent<Rigidbody2D>()->simulated);
  EXPECT_NEAR(orb->GetTransform().Position().y, 0.7, 0.1);

  const auto hero = SpawnHero(30);
  int arrivals = 0;
  orb->DoCollect(orb->GetTransform().Position(), hero->GetTransform(), [&](ObjectOrb&) { ++arrivals; });
  Run(1);
  // One `DoCollect` call reports more than one arrival, so its callback must not be taken for a
  // single signal of completion.
  EXPECT_GT(arrivals, 1);
  EXPECT_NEAR(orb->GetTransform().Position().x, 30, 5);
}

TEST_F(RoomTest, TheAngelOffersOnceUntilSheIsArmedAgain) {
  const auto& offers = Listen<ShowPopupAngleRoom>();
  const auto hero = SpawnHero(-20);
  const auto angel = Enter("Duskwood_Angel1")->GetComponentInChildren<RewardAngeRoom>();
  Kill(nullptr, hero);
  // A fallen hero who reaches the angel gets no offer from her, and this contact does not use up
  // the one she has.
  MoveTo(hero, 0);
  EXPECT_TRUE(offers.empty()) << "he is offered his revival";
  hero->vitals->Revive();
  // He walks in and out twice, yet only the first visit yields an offer.
  for (const float x : {0, -20, 0, -20}) MoveTo(hero, x);
  EXPECT_EQ(offers.size(), 1u);
  bool taken = false;
  angel->ActiveAndAssignCallback([&] { taken = true; });
  MoveTo(hero, 0);
  EXPECT_EQ(offers.size(), 2u);
  // The callback has already run although nothing here answers the second offer.
  EXPECT_TRUE(taken);
}

TEST_F(RoomTest, MusicFollowsTheKindOfRoom) {
  run->WorldId = 1;
  const auto music = Instantiate("BattleMusic", {.scope = scope.get()});
  Run(0.1);
  // World ids count from 0 and the pieces from 1, so world 1 plays number 2.
  EXPECT_EQ(Audio::CurrentMusic(), "BGM_World_2");
  // The difficulty outranks the type: an angel's room marked as a boss room gets the boss music. A
  // room that is neither falls back to the piece of its world.
  const std::tuple<RoomDifficulty, RoomType, const char*> rooms[] = {
      {RoomDifficulty::Free, RoomType::Angel, "BGM_WitchRoom"},
      {RoomDifficulty::Boss, RoomType::Angel, "BGM_BossRoom_Beasts"},
      {RoomDifficulty::Easy, RoomType::A, "BGM_World_2"}};
  for (const auto& [difficulty, type, piece] : rooms) {
    Bus::Publish(OnRoomStarted{3, 1, difficulty, type});
    EXPECT_EQ(Audio::CurrentMusic(), piece);
  }
  music->DestroyNow();
  EXPECT_EQ(Audio::CurrentMusic(), "");
}

TEST_F(RoomTest, OnlyAnEnemysDeathSlowsTheGameAndItRecoversFully) {
  const auto slow = Make<SlowMotionManager>();
  const auto enemy = SpawnEnemy();
  // The same hit is sent before and after the kill, so it is the enemy's state and not the damage
  // that decides.
  const Damage hit(1, DamageType::Kinetic, enemy, enemy, SourceDamageType::Weapon);
  slow->OnEnemyGetDamage(hit);
  Run(3);
  EXPECT_EQ(Clock::TimeScale(), 1);
  Kill(nullptr, enemy);
  slow->OnEnemyGetDamage(hit);
  Run(1);
  // The scale is near a half 1 s after the hit and exactly 1 again by 2.2 s.
  EXPECT_NEAR(Clock::TimeScale(), 0.5, 0.05);
  Run(1.2);
  EXPECT_EQ(Clock::TimeScale(), 1);
}

TEST_F(RoomTest, ABlowHoldsTheFightForAMomentAndQuickOnesDoNotSlowItDown) {
  const auto hero = SpawnHero(-5);
  const auto enemy = SpawnEnemy();
  // Returns how much game time a blow swallows. If the clock advances by only 0.066 during a run
  // of 0.1, the result is 0.034.
  const auto standstill = [&](SourceDamageType source, bool critical = false) {
    const double before = Clock::Time();
    Damage hit(1, DamageType::Kinetic, hero, enemy, source);
    hit.CanCirt = critical;
    Bus::Publish(hit);
    Run(0.1);
    return 0.1f - (Clock::Time() - before);
  };
  Make<HitPause>();
  EXPECT_NEAR(standstill(SourceDamageType::Weapon), 0.034, 0.002);
  EXPECT_NEAR(standstill(SourceDamageType::Weapon), 0, 0.002) << "too soon";
  // A critical blow gets through 0.2 s after the first pause and holds longer, while a second
  // critical right behind it is refused.
  EXPECT_NEAR(standstill(SourceDamageType::Weapon, true), 0.05, 0.002) << "it is stronger";
  EXPECT_NEAR(standstill(SourceDamageType::Weapon, true), 0, 0.002);
  // Leaves a gap after the last pause, so that the next zero comes from the kind of source and not
  // from following too soon.
  Run(0.2);
  EXPECT_NEAR(standstill(SourceDamageType::StatusEffect), 0, 0.002);
  EXPECT_EQ(Clock::TimeScale(), 1);

  AddTemplate("StandingBoss", R"({"base": "TargetEnemy", "BaseEnemy": {"enemyType": ["Boss"]}})");
  const auto boss = SpawnEnemy(5, "StandingBoss");
  // Damage over time from a status effect would not hold the fight by itself, but here it kills a
  // boss, and the clock stands still for nearly the whole 0.3 s.
  Damage poison(1e8f, DamageType::Poison, hero, boss, SourceDamageType::StatusEffect);
  poison.IsDOT = true;
  const double before = Clock::Time();
  boss->vitals->Damage(poison);
  Run(0.3);
  EXPECT_NEAR(Clock::Time(), before, 0.02) << "a boss falls with a bang, whatever felled him";
}

TEST_F(RoomTest, TheViewTurnsToABossUntilHeHasFallen) {
  units->hero = SpawnHero(-20);
  AddTemplate("StandingBoss", R"({"base": "TargetEnemy", "BaseEnemy": {"enemyType": ["Boss"]}})");
  const auto boss = Await(units->SpawnEnemy("StandingBoss", {20, 0, 0}));
  AddTemplate("Framing", R"({"base": "BattleCamera", "BossFraming": {"follow": "VirtualCamera"}})");
  const auto framed = Instantiate("Framing", {.scope = scope.get()})->GetComponentInChildren<CameraFollow>();
  Run(3);
  // The boss is 40 to the right of the hero, but the offset stops at 14. The heir further down is
  // only 20 to the left and gets -10, half the distance.
  EXPECT_NEAR(framed->offset.x, 14, 0.5);
  boss->characterActor->Teleport(Vec3(-1000, 0, 0));
  Run(3);
  EXPECT_NEAR(framed->offset.x, 0, 0.5) << "he hides";
  boss->characterActor->Teleport(Vec3(20, 0, 0));
  Run(3);
  // A dead boss keeps the view for as long as his object is active, though a living one takes it
  // from him. The offset returns to 0 once both objects are disabled.
  Kill(nullptr, boss);
  Run(3);
  EXPECT_NEAR(framed->offset.x, 14, 0.5) << "he falls within the picture";
  const auto heir = Await(units->SpawnEnemy("StandingBoss", {-40, 0, 0}));
  Run(3);
  EXPECT_NEAR(framed->offset.x, -10, 0.5) << "a living one comes first";
  heir->Owner().SetActive(false);
  boss->Owner().SetActive(false);
  Run(3);
  EXPECT_NEAR(framed->offset.x, 0, 0.5);
}

TEST_F(RoomTest, CuesPlayAtTheirFrameOncePerStartOfAClip) {
  AddTemplate("Runner", R"({"FigureRenderer": {"rig": "rigs/humanoid", "timeScale": 0.5},
    "PlaySoundEffectByFrame": {"soundEffects": [["move", [[6, "Hero_Move"]]]]},
    "PlayEffectByFrame": {"totalAnim": [["move", [
      {"startFrame": 6, "effectName": "Mark", "configPosition": true, "localPosition": [1, 2]}]]]}})");
  AddTemplate("Mark", R"({"tag": "Mark"})");
  const auto runner = Instantiate<FigureRenderer>("Runner", {.position = Vec3(5, 0, 0)});
  Run(0.1);
  // At half speed only 0.15 s of the clip have played after 0.3 s, which is short of frame 6. The
  // clip is set to loop, yet sound and effect each come once.
  runner->figure.SetAnimation(0, "move", true);
  Run(0.3);
  EXPECT_EQ(Heard("Hero_Move"), 0);
  EXPECT_FALSE(Scenes::FindWithTag("Mark"));
  Run(3);
  EXPECT_EQ(Heard("Hero_Move"), 1);
  ASSERT_EQ(Scenes::FindAllWithTag("Mark").size(), 1u);
  // The local position (1, 2) is added to the runner's place at x 5.
  EXPECT_EQ(Scenes::FindWithTag("Mark")->GetTransform().Position(), Vec3(6, 2, 0));
}

TEST_F(RoomTest, ALandingIsHeardOnlyAfterAFlight) {
  const auto hero = SpawnHero();
  // A drop of 0.2 does not count as a flight and stays silent, whereas one of 8 is heard once.
  const std::tuple<float, int> falls[] = {{0, 0}, {0.2f, 0}, {8, 1}};
  for (const auto& [height, heard] : falls) {
    hero->characterActor->Teleport({0, height, 0});
    Run(1.5);
    EXPECT_EQ(Heard("Hero_Jump_End"), heard) << "from " << height;
  }
}

TEST_F(RoomTest, AnOutlineReachesItsTextTwoFramesLater) {
  const auto outline = Make<OutlineWorldText>();
  outline->thickness = 0.2f;
  outline->SetData(Color::kRed);
  // A reference, so the checks below see the live style and not a copy made before the change.
  const TextStyle& style = outline->GetComponent<WorldText>()->style;
  EXPECT_NE(style.outline, Color::kRed);
  Run(0.1);
  EXPECT_EQ(style.outline, Color::kRed);
  // The thickness is relative: the final width is 0.2 times the size of the text.
  EXPECT_FLOAT_EQ(style.outlineWidth, 0.2f * style.size);
}

TEST_F(RoomTest, ABoundFollowsItsCollidersScaleAndIncludesItsEdges) {
  const auto box = AddWall({10, 0}, {4, 2});
  box->offset = {1, 0};
  box->GetTransform().SetLocalScale(Vec3(2));
  // Offset and size both scale by 2. The centre is 10 + 1 * 2 = 12 and the half extents are 4 and
  // 2, so x runs from 8 to 16 and y from -2 to 2. The point (16, 2) is a corner and counts as
  // inside, and its z plays no part.
  const Bound2D bound = ColliderExtensions::ToBound2D(box.Get());
  EXPECT_TRUE(bound.Contains({16, 2, 5}));
  EXPECT_FALSE(bound.Contains({7.9, 0, 0}));
  ExpectError("Collider is null");
  // A null collider logs an error and gives a bound without width instead of throwing.
  EXPECT_EQ(ColliderExtensions::ToBound2D(nullptr).Width(), 0);
}
