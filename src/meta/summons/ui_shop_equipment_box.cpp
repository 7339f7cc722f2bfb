/*
 * Runs the gold and silver chests of a combined panel, which differ from the general box in what
 * they count and how they draw. Both use a shortened rule, so an opening here triggers a single
 * quest. The gold chest draws through OpenBox, while the silver one rolls one rarity and applies
 * it to the equipment from its whole menu. The panel itself refreshes the two when the currency
 * changes.
 */
#include "meta/summons/ui_shop_equipment_box.h"

#include "config/core/config_utils.h"
#include "config/summons/summon_table.h"
#include "domain/items/item_state.h"
#include "domain/messages/economy_messages.h"
#include "foundation/logging/debug.h"
#include "meta/gacha/gacha_draws.h"
#include "platform/core/bus.h"
#include "platform/text/format.h"

namespace {

/// The summon's, without the quests that any summon counts for.
SummonRule OnlyOwnQuest(GachaBoxType summon) {
  // A copy is changed, since the row in the table is shared with the other boxes. For gold,
  // OpenEquipmentNormalBox stays and OpenAnyBox goes. Sources, ad, bundles and the counter of
  // openings remain. With countsKeys off, countsBoughtKeys no longer has any effect in Report.
  SummonRule rule = SummonRule::Of(summon);
  rule.quests.resize(1);
  rule.countsKeys = false;
  return rule;
}

}  // namespace

const SummonRule& UIPanelChestNormal::Rule() const {
  static const SummonRule kRule = OnlyOwnQuest(GachaBoxType::EquipmentNormal);
  return kRule;
}

ItemList UIPanelChestNormal::GachaItem1(const std::string& source) {
  const ItemList won = OpenBox(source, true, {});
  Debug::Log(Format("{0} QuantityPity:{1}", BannerType, PityCount(0)));
  return won;
}

const SummonRule& UIPanelChestSilver::Rule() const {
  static const SummonRule kRule = OnlyOwnQuest(GachaBoxType::EquipmentSilver);
  return kRule;
}

ItemList UIPanelChestSilver::GachaItem1(const std::string& source) {
  const int summon = static_cast<int>(BannerType);
  const auto table = ConfigUtils::GetDatabase<GachaScriptableObject>();
  // The rarity is rolled once, ahead of the items, so that the settle callback can give the same
  // one to each piece of equipment. Other kinds of item keep what they were drawn with.
  const ItemRarity rarity = table->GetRandomRarityId(summon, -1).itemRarity;
  ItemList drawn;
  for (const GachaBoxMenuConfig* box : table->GetBoxMenu(summon)) {
    drawn.push_back(Utils::GetRandomGacha(box->GetRandom(), BannerType));
  }
  const auto settle = [rarity](const ItemPtr& item) {
    if (item->ItemType == ItemType::Equipment) static_cast<ItemState&>(*item).rarity = rarity;
  };
  return Utils::AddRewards(drawn, source, {.showPopup = false, .setDataItem = settle});
}

void UIShopEquipmentBox::OnStart() {
  Bus::Subscribe<ChangeCurrency>(this, [this] {
    if (IsActiveAndEnabled()) Refresh().Forget();
  });
}

Task<> UIShopEquipmentBox::Refresh() {
  // The gold chest is started and left to itself, so whoever awaits this task waits for the silver
  // chest alone.
  normal->Refresh().Forget();
  return silver->Refresh();
}

REGISTER_COMPONENT(UIPanelChestNormal)
REGISTER_COMPONENT(UIPanelChestSilver)
REGISTER_COMPONENT(UIShopEquipmentBox)
