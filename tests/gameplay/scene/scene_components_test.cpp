/*
 * Puts small scene components into a simulated battle: health bars, a timed despawn, a mover, a
 * mirrored label, a breakable prop and a demo fight. Objects come from `Make` or from inline JSON
 * templates, game time advances through `Run` or `Step`, and then transforms, active flags and
 * slider values are read back. Several checks bracket a moment in time, so changing the length of
 * one run shifts the meaning of the checks after it.
 */
#include "foundation/layers.h"
#include "gameplay/health_bars/health_bars.h"
#include "gameplay/health_bars/sprite_renderer_slider.h"
#include "gameplay/scene/despawn_after.h"
#include "gameplay/scene/horizontal_mover.h"
#include "movement/camera/camera_controller.h"
#include "platform/assets/instantiate.h"
#include "platform/device/device.h"
#include "platform/scene/scenes.h"
#include "support/battle_test.h"

namespace {

using SceneComponentsTest = BattleTest;

TEST_F(SceneComponentsTest, AnEnemysBarAppearsWithItsFirstWoundTrailsAndIsFullInItsNextLife) {
  const Ref<BaseEnemy> enemy = SpawnEnemy();
  const auto bar = enemy->GetComponentInChildren<EnemyHealthBar>();
  // The first value is the bar that drops at once, the second the delayed one that trails behind
  // it.
  const auto shown = [&] {
    return std::pair(bar->healthBar->foreground->LocalScale().x, bar->healthBar->delayForeground->LocalScale().x);
  };
  EXPECT_FALSE(bar->goAllObject->IsActive());

  // The expected fill is read back from the vitals, not assumed to be 0.4. At 0.25 s the front bar
  // is there while the delayed one is still above 0.95, and by 0.85 s both agree.
  Hit(nullptr, enemy, enemy->vitals->Health * 0.6f);
  const float left = enemy->vitals->GetHealthPercent();
  Run(0.25);
  EXPECT_TRUE(bar->goAllObject->IsActive());
  EXPECT_FLOAT_EQ(shown().first, left);
  EXPECT_GT(shown().second, 0.95f);
  Run(0.6);
  EXPECT_FLOAT_EQ(shown().second, left);

  EXPECT_FALSE(bar->virtualHealthBar->Owner().IsActive());
  enemy->vitals->AddVirtualHealth(10);
  EXPECT_TRUE(bar->virtualHealthBar->Owner().IsActive());

  Kill(nullptr, enemy);
  EXPECT_FALSE(bar->goAllObject->IsActive());
  // Disabling and enabling the object stands for its next life, which must begin with both bars
  // full although the last one ended empty.
  enemy->Owner().SetActive(false);
  enemy->Owner().SetActive(true);
  Run(1);
  EXPECT_EQ(shown(), std::pair(1.0f, 1.0f));
}

TEST_F(SceneComponentsTest, TheHerosBarFollowsHitsAndHealingAndAHitBarClamps) {
  const Ref<Hero> hero = SpawnHero();
  const auto slider = hero->GetComponentInChildren<HeroHealthBar>()->healthBar;
  Hit(nullptr, hero, 30);
  EXPECT_LT(slider->CurrentValue.Value(), 1);
  // The heal is far larger than the hit, so an exact 1 also shows that a surplus does not overfill
  // the bar.
  hero->vitals->Heal({1000, nullptr, hero->attributes});
  EXPECT_EQ(slider->CurrentValue.Value(), 1);

  const Ref<HitBar> hits = Make<HitBar>();
  hits->sliderBar = slider;
  hits->UpdateBar(-3);
  EXPECT_EQ(hits->GetCurrentValue(), 0);
}

TEST_F(SceneComponentsTest, ADespawnCountsFromTheLatestEnablingOrOverwrite) {
  AddTemplate("Puff", R"({"DespawnAfter": {}})");
  const Ref<SceneObject> puff = Await(PoolManager::Spawn("Puff"));
  Run(0.3);
  puff->SetActive(false);
  puff->SetActive(true);
  Run(0.4);
  puff->GetComponent<DespawnAfter>()->OverwriteDuration(2);
  // The 2 s count from the overwrite: still there at 1.9, gone at 2.1. Counted from the enabling
  // 0.4 s earlier, they would have run out at 1.6.
  Run(1.9);
  EXPECT_TRUE(puff->IsActive());
  Run(0.2);
  EXPECT_FALSE(puff->IsActive());
}

TEST_F(SceneComponentsTest, AMoverBelowItsTargetRisesUntilItsRangeIsUsed) {
  const Ref<HorizontalMover> mover = Make<HorizontalMover>();
  const Ref<SceneObject> target = SceneObject::Create("Target");
  // At 50 up the target is out of range. The event therefore reports the end of the travel, near y
  // 4, and not contact with the target.
  target->GetTransform().SetPosition({0, 50, 0});
  int arrivals = 0;
  mover->OnDestinationReached.Subscribe([&] { ++arrivals; });
  mover->Move(target->GetTransform());
  Run(3);
  EXPECT_EQ(arrivals, 1);
  EXPECT_EQ(mover->GetTransform().Position().x, 0);
  EXPECT_NEAR(mover->GetTransform().Position().y, 4, 0.15);
}

TEST_F(SceneComponentsTest, ALabelStaysUprightAndMirrorsWithItsParent) {
  AddTemplate("Bearer", R"({"children": {"Label": {"RotateHandler": {"lockScale": false}}}})");
  Transform& bearer = Instantiate("Bearer")->GetTransform();
  Step();
  // A bearer that is not turned gives its label a scale of -1. Turned by 180 degrees about y it
  // gives 1, and the label's own right still points along the world's x.
  EXPECT_EQ(bearer.Child(0).LocalScale().x, -1);
  bearer.SetEulerAngles({0, 180, 0});
  Step();
  EXPECT_EQ(bearer.Child(0).LocalScale().x, 1);
  EXPECT_NEAR(bearer.Child(0).Right().x, 1, 1e-4);
}

TEST_F(SceneComponentsTest, OnlyAWeaponBreaksAProp) {
  AddTemplate("Pots", R"({"InteractableManager": {}, "position": [0, 20],
                          "children": {"Pot": {"BoxCollider2D": {"isTrigger": true}}}})");
  AddTemplate("Toucher", R"({"position": [0, 20], "BoxCollider2D": {}, "Rigidbody2D": {"gravityScale": 0}})");
  const SceneObject& pot = Instantiate("Pots")->GetTransform().Child(0).Owner();
  // Both touchers appear exactly on the pot and, without gravity, stay there. The player's layer
  // must come first, because the damage layer takes the pot away.
  for (const int layer : {Layers::Player, Layers::Damage}) {
    Instantiate("Toucher")->SetLayer(layer);
    Run(0.3);
    EXPECT_EQ(pot.IsActive(), layer == Layers::Player);
  }
}

TEST_F(SceneComponentsTest, ADemoFightPutsAllItsEnemiesAtOnePoint) {
  AddTemplate("Unit%2FEnemy%2FPost", R"({"base": "TargetEnemy"})");
  AddTemplate("Demo",
              R"({"DemoBattle": {"enemyNames": ["Post", "Post"], "whereToSpawnEnemy": "."}, "position": [7, 1]})");
  // The camera has to be in the scope before the demo is instantiated with that scope.
  scope->RegisterInstance(Instantiate<CameraController>("BattleCamera"));
  Instantiate("Demo", {.scope = scope.get()});
  EXPECT_TRUE(Scenes::FindComponent<Hero>());
  // The spawn point "." resolves to the demo object itself, so both enemies must be scene roots at
  // its x of 7.
  EXPECT_EQ(std::ranges::count_if(Scenes::Roots(),
                                  [](const auto& root) {
                                    return root->name.ends_with("Post") && root->GetTransform().Position().x == 7;
                                  }),
            2);
  EXPECT_EQ(Device::TargetFrameRate(), 60);
}

}  // namespace
