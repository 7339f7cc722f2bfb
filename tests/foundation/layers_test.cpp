/*
 * Checks that each layer number listed here carries the same name in the physics settings. The
 * constants and the settings are two separate tables, so they can drift apart without the compiler
 * noticing.
 */
#include "foundation/layers.h"

#include "platform/physics/physics_settings.h"
#include "support/engine_test.h"

using LayersTest = EngineTest;

TEST_F(LayersTest, TheCodeAndTheSettingsAgreeOnTheNumbers) {
  // The spelling has to match the settings to the letter, ObstacelEnemy included, so a rename must
  // reach the constants, the settings and this table together.
  const std::pair<int, const char*> layers[] = {{Layers::Default, "Default"},
                                                {Layers::TransparentFX, "TransparentFX"},
                                                {Layers::Ignore_Raycast, "Ignore_Raycast"},
                                                {Layers::Opponent, "Opponent"},
                                                {Layers::Water, "Water"},
                                                {Layers::UI, "UI"},
                                                {Layers::Player, "Player"},
                                                {Layers::Obstacle, "Obstacle"},
                                                {Layers::One_Way_Platform, "One_Way_Platform"},
                                                {Layers::Damage, "Damage"},
                                                {Layers::GroundEnemy, "GroundEnemy"},
                                                {Layers::ObstacelEnemy, "ObstacelEnemy"},
                                                {Layers::AirEnemy, "AirEnemy"},
                                                {Layers::Wall, "Wall"},
                                                {Layers::Effect, "Effect"},
                                                {Layers::ItemDrop, "ItemDrop"}};
  // The loop sees only the rows above: a new layer stays unchecked until it gets a row of its own.
  for (const auto& [number, name] : layers) EXPECT_EQ(PhysicsSettings::Get().LayerToName(number), name);
}
