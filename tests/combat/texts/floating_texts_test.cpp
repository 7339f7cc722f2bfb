/*
 * Spawns floating combat texts and checks their number, spacing, look and wording. Live texts are
 * shared through the damage text manager, which limits how many exist, while each text chooses its
 * own color, layout and icon every time it is applied. The running total is a separate kind of
 * text, built here from a small template.
 */
#include "combat/texts/other_floating_texts.h"
#include "platform/assets/instantiate.h"
#include "platform/draw/sprite_renderer.h"
#include "support/battle_test.h"

using FloatingTextsTest = BattleTest;

TEST_F(FloatingTextsTest, ABurstOfHitsLeavesOnlyTheNewestTwenty) {
  // Five more than the limit, so the texts for 1 to 5 must go and 6 becomes the oldest.
  for (int value = 1; value <= 25; ++value) {
    Await(DamageTextManager::Spawn({}))->Apply(static_cast<float>(value), {0, 0}, false, 0, false);
  }
  ASSERT_EQ(FloatingTexts().size(), 20);
  EXPECT_EQ(FloatingTexts().front(), "6");
  Run(2);
  EXPECT_TRUE(FloatingTexts().empty());
}

TEST_F(FloatingTextsTest, TextsOnOneSpotMoveApart) {
  for (int i = 0; i < 4; ++i) Await(DamageTextManager::Spawn({}))->ApplyBlock({0, 0});
  Run(0.25);
  std::vector<float> heights;
  for (const auto& text : DamageTextManager::LiveTexts())
    heights.push_back(text->valueText->GetTransform().Position().y);
  // Sorted because the list need not be in order of height. Neighbours should then lie between 1.1
  // and 2.1 apart.
  std::ranges::sort(heights);
  ASSERT_EQ(heights.size(), 4);
  for (int i = 1; i < 4; ++i) EXPECT_NEAR(heights[i] - heights[i - 1], 1.6f, 0.5f);
}

TEST_F(FloatingTextsTest, TheKindOfHitChoosesTheLook) {
  const auto text = Await(DamageTextManager::Spawn({}));
  text->Apply(12345, {0, 0}, true, 1, false);
  EXPECT_EQ(text->valueText->text, "12.3K");
  EXPECT_EQ(text->valueText->color, text->colorDamagePhysic);
  // Addresses are compared, so the text must use that very record and not merely an equal one.
  EXPECT_EQ(&text->TextDatadata(), &text->DamageCritData);
  EXPECT_TRUE(text->iconCrit->Owner().IsActive());

  // The same text is applied again without a critical hit, so the icon shown by the first call has
  // to be hidden.
  text->Apply(5, {0, 0}, false, 2, true);
  EXPECT_EQ(text->valueText->color, text->colorDamagePoison);
  EXPECT_EQ(&text->TextDatadata(), &text->DamageDOTData);
  EXPECT_FALSE(text->iconCrit->Owner().IsActive());

  text->ApplyRegenHealth(12.2f, {0, 0});
  // Healing is rounded up, from 12.2 to 13.
  EXPECT_EQ(text->valueText->text, "13");
}

TEST_F(FloatingTextsTest, ARunningTotalAddsUpUntilItFades) {
  // The template needs both children, because its icon list refers to them by name.
  AddTemplate("Total",
              R"({"DOTFloatingText": {"iconElements": ["A", "B"]}, "WorldText": {}, "children": {"A": {}, "B": {}}})");
  const auto total = Instantiate<DOTFloatingText>("Total");
  total->Apply(9000, 1);
  total->Apply(3000, 101);
  // The two amounts are summed and written in full, without the K that shortens a single hit.
  EXPECT_EQ(total->valueText->text, "12000");
  EXPECT_FALSE(total->iconElements[0]->IsActive());
  Run(1.2);
  EXPECT_FALSE(total->Owner().IsActive());
}
