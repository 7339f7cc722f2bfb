/*
 * Checks how items are read from text, cloned, compared and merged.
 */
#include "config/core/base_item.h"

#include <gmock/gmock.h>

namespace {

using testing::ElementsAre;

// Adds a field that BaseItem lacks, so a clone made through the base class shows whether the
// derived part was kept.
struct OwnedSword : BaseItem {
  int level = 0;
  FIELDS(OwnedSword, level)
};
REGISTER_TYPE(OwnedSword)

ItemPtr Gems(int64_t quantity) { return MakeItem(ItemType::Gem, quantity); }
ItemPtr Coins(int64_t quantity) { return MakeItem(ItemType::Coin, quantity); }

std::vector<std::string> Texts(const ItemList& items) {
  std::vector<std::string> texts;
  for (const ItemPtr& item : items) texts.push_back(fmt::format("{} {}", item->Quantity, item->ItemType));
  return texts;
}

TEST(BaseItem, ReadsItsTextForm) {
  // Spaces are trimmed, a fifth part is ignored and the quantity may exceed 32 bits. Fewer than
  // four parts, or one that is no number, throws.
  EXPECT_EQ(BaseItem("5; 10000000000 ;1;2;spare").ToString(), "5 Coin <color=green>10000000000</color> 2");
  for (const char* bad : {"", "5;100;1", "5;x;1;0", "5;;1;0"})
    EXPECT_THROW(BaseItem{bad}, std::invalid_argument) << bad;
}

TEST(BaseItem, AClonedOwnedItemKeepsItsClassAndIdentity) {
  OwnedSword sword;
  sword.uniqueKey = 3;
  sword.level = 9;
  sword.CustomPathIcon = "gilded";
  const auto copy = static_cast<const BaseItem&>(sword).Clone<OwnedSword>();
  EXPECT_EQ(copy->level, 9);
  EXPECT_EQ(copy->CustomPathIcon, "gilded");
  copy->Quantity = 2;
  EXPECT_TRUE(sword.IsSameItem(copy));
  copy->uniqueKey = 4;
  EXPECT_FALSE(sword.IsSameItem(copy));
  EXPECT_FALSE(sword.IsSameItem(nullptr));
}

TEST(BaseItem, CombineItemsMergesOnlyIntoAListThatHasSomething) {
  ItemList items;
  BaseItemExtensions::CombineItems(items, {Gems(1), Gems(2)});
  EXPECT_THAT(Texts(items), ElementsAre("1 Gem", "2 Gem"));
  const ItemPtr coins = Coins(5);
  BaseItemExtensions::CombineItems(items, {coins, Gems(10), Coins(6)});
  // The first Gem entry takes the 10 and the second stays as it was. The coins are appended as the
  // same object and then grow from 5 to 11, so the caller's item changes too.
  EXPECT_THAT(Texts(items), ElementsAre("11 Gem", "2 Gem", "11 Coin"));
  EXPECT_EQ(items.back(), coins);
}

TEST(BaseItem, CombineBaseItemCopiesFromTheEnd) {
  const ItemList items{Coins(2), Gems(1), Gems(3)};
  // Walking backwards meets 3 and 1 Gem before the Coin; the sums go into copies.
  EXPECT_THAT(Texts(BaseItemExtensions::CombineBaseItem(items)), ElementsAre("4 Gem", "2 Coin"));
  EXPECT_THAT(Texts(items), ElementsAre("2 Coin", "1 Gem", "3 Gem"));
}

}  // namespace
