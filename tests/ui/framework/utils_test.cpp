/*
 * Checks the helper functions that the screens share: bar fills, texts, category mappings, quest
 * order, and work that is bound to the life of a view. Most are plain calls with an expected
 * result, while the last test runs the engine's clock.
 */
#include <gmock/gmock.h>

#include "config/attributes/preset_factories.h"
#include "config/core/base_item.h"
#include "config/core/localize_utils.h"
#include "support/engine_test.h"
#include "ui/framework/utils/item_rules.h"
#include "ui/framework/utils/layout_utils.h"
#include "ui/framework/utils/text_utils.h"
#include "ui/framework/utils/time_utils.h"
#include "ui/framework/utils/un_register.h"

namespace {

using testing::ElementsAre;
using testing::EndsWith;
using testing::IsEmpty;
using UiUtilsTest = EngineTest;

TEST_F(UiUtilsTest, MilestoneBarsGiveEachMilestoneAnEqualStretch) {
  // Two milestones get half the bar each, however far apart they are. For 20 points that is 0.5
  // for passing 10, plus half of the second stretch, (20 - 10) / (30 - 10) * 0.5 = 0.25.
  for (const auto& [points, fill] : std::map<float, float>{{5, 0.25}, {10, 0.5}, {20, 0.75}, {30, 1}}) {
    EXPECT_FLOAT_EQ(Utils::GetAmountFull(points, {10, 30}), fill);
  }
  EXPECT_FLOAT_EQ(Utils::GetAmountFullIgnoreFirst(20, {10, 30, 50}), 0.25);
  EXPECT_FLOAT_EQ(Utils::GetAmountFullIgnoreFirst(9, {10, 30, 50}), 0);
  // The stretch for index 1 runs between the midpoints to its neighbours, 5 and 20, with its own
  // 10 at half. So 8 gives (8 - 5) / 5 * 0.5 = 0.3, and values outside are clamped.
  for (const auto& [exp, fill] : std::map<int, float>{{5, 0}, {8, 0.3}, {15, 0.75}, {35, 1}}) {
    EXPECT_FLOAT_EQ(Utils::GetFillAmount(exp, 1, {0, 10, 30, 60}), fill);
  }
}

TEST_F(UiUtilsTest, StatTextsRoundHalvesToEven) {
  const auto preset = Utils::CreateAttributeModifierPreset(BaseItem(3, 25, ItemType::AttributeType));
  EXPECT_EQ(Utils::GetAttributePresetDescription(*preset),
            LocalizeUtils::GetAttribute(AttributeType::Attack) + " <color=#FFFFFF>+25</color>");
  // Clone replaces the 25 with the given value. The plus sign is fixed text, so a negative value
  // shows both signs.
  EXPECT_THAT(Utils::GetAttributePresetDescription(*preset->Clone(2.5f)), EndsWith("+2</color>"));
  EXPECT_THAT(Utils::GetAttributePresetDescription(*preset->Clone(-1.5f)), EndsWith("+-2</color>"));
  EXPECT_EQ(Utils::GetColor(ItemRarity{-1}), Utils::ColorCommon);
  // Numbers without a Roman form here, such as 11 and -1, come out as plain digits.
  EXPECT_EQ(Utils::GetLaMa(4) + Utils::GetLaMa(11) + Utils::GetLaMa(-1), "IV11-1");
  // An underscore goes in only where a capital follows a small letter, so a run of capitals stays
  // whole.
  EXPECT_EQ(Utils::ToSnakeCase("ArenaPvP") + Utils::ToSnakeCase("BOSS"), "arena_pv_pboss");
}

TEST_F(UiUtilsTest, KitsFitTheirOwnSlotOrAnyAccessory) {
  EXPECT_THAT(Utils::ParseCategoryToKitCategory(InventoryCategory::Shoe),
              ElementsAre(KitCategory::Shoe, KitCategory::Accessory));
  EXPECT_THAT(Utils::ParseCategoryToKitCategory(InventoryCategory::Rune), IsEmpty());
  EXPECT_THAT(Utils::ParseEquipmentCategoryToKitCategory(EquipmentType::All), ElementsAre(KitCategory::Accessory));
  EXPECT_THAT(Utils::ParseKitCategoryToEquipmentType(KitCategory::Glove), ElementsAre(EquipmentType::Glove));
  EXPECT_EQ(Utils::GetHeroWeaponKey(WeaponType::KatanaTavesh), "Hero_Sword");
  EXPECT_EQ(Utils::GetHeroWeaponKey(WeaponType::Cannon), "Hero_Cannon");
}

TEST_F(UiUtilsTest, ClaimableQuestsComeFirstAndClaimedOnesLast) {
  struct Quest {
    bool CanReceive() const { return state == 'c'; }
    bool Received() const { return state == 'd'; }
    char state;
  } done{'d'}, open{'o'}, claimable{'c'};
  std::vector quests{&done, &open, &claimable, &done, &claimable};
  EXPECT_THAT(Utils::SortQuest(quests), ElementsAre(&claimable, &claimable, &open, &done, &done));
}

TEST_F(UiUtilsTest, WorkTiedToAViewEndsWhenItIsHiddenOrDestroyed) {
  const Ref<Component> view = SceneObject::Create("View")->GetTransform();
  Event<> event;
  UnRegisterExtensions::UnRegister(event.Subscribe([] {}), view);
  int calls = 0;
  // The calls come at 0 and 1 seconds. A third would be due at 2, after the view is hidden.
  const Task<> loop = Utils::Loops(view, 1, [&] { ++calls; });
  Run(1.5);
  view->Owner().SetActive(false);
  Run(2);
  EXPECT_FALSE(event.HasHandlers());
  EXPECT_EQ(calls, 2);

  // The view is still hidden here. A token taken now must not start out cancelled, and only the
  // destruction below may end it.
  const CancelToken whileHidden = UnRegisterExtensions::UnRegisterCancellationToken(view);
  float progress = -1;
  Utils::RunUpdateForSecond(view, 1, [&](float value) { progress = value; });
  Run(0.5);
  EXPECT_FALSE(whileHidden.IsCancelled());
  view->Owner().DestroyNow();
  Run(1);
  EXPECT_TRUE(whileHidden.IsCancelled());
  // The update stops at half of its one second. Had it outlived the view, the last run would have
  // taken it to 1.
  EXPECT_NEAR(progress, 0.5, 0.05);
}

}  // namespace
