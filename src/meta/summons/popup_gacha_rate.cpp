/*
 * Shows the odds of a summon as a scrolling list of tables. The popup fetches the tables for its
 * box type, and the list then asks it for the size and the cell of each one. The table's class
 * decides the template, and the cell casts the table back to the class that it expects, so the two
 * choices must agree. A cell with pictures cuts its entries into lines, and each line hands them
 * on to single items, which finish loading on their own.
 */
#include "config/core/localize_utils.h"
#include "meta/summons/rate_rows.h"
#include "platform/ui/image.h"
#include "platform/ui/label.h"
#include "ui/framework/icons/sprites.h"
#include "ui/framework/items/item_slot.h"
#include "ui/framework/items/item_view.h"
#include "ui/framework/utils/text_utils.h"
#include "ui/framework/widgets/show.h"
#include "ui/framework/windows/base_popup.h"

/// A thing that may be drawn, and its chance.
class UIGachaRateItem : public Component {
 public:
  Task<> SetData(std::shared_ptr<IRateItem> item) {
    // Rates are fractions, so 0.05 is shown as 5 percent.
    m_RateTxt->SetText(Format("{0: 0.##}%", item->rate * 100));
    m_RateTxt->color = item->rateUp ? Color::kGreen : Color::kWhite;
    m_IsRateUp->SetActive(item->rateUp);
    // Fetched once and kept, because the test after the wait compares this very pointer with what
    // the slot holds by then.
    const ItemPtr shown = item->GetItem();
    co_await m_Equipment->SetData(shown);
    const Ref<IBaseItem> view = m_Equipment->CurrentItem();
    if (!view || m_Equipment->Data() != shown) co_return;  // it shows something else by now
    const std::string amount = AmountOf(shown->ItemType, item->rarity);
    view->SetActiveQuantity(!amount.empty());
    if (!amount.empty()) view->textQuantity->SetText(amount);
  }

 private:
  // These ranges are fixed texts, not read from the summon's tables, so they must be changed by
  // hand along with the pack sizes. An empty text makes SetData hide the quantity.
  static std::string AmountOf(ItemType type, ItemRarity rarity) {
    switch (type) {
      case ItemType::HeroShard:
        return rarity > ItemRarity::Uncommon ? "5 - 10" : "2 - 10";
      case ItemType::Rune:
        return "1 - 2";
      case ItemType::ArtifactShard:
        return "2";
      case ItemType::Artifact:
        return "1";
      default:
        return {};
    }
  }

  Ref<Label> m_RateTxt;
  Ref<UIBaseItem> m_Equipment;
  Ref<SceneObject> m_IsRateUp;
  FIELDS(UIGachaRateItem, m_RateTxt, m_Equipment, m_IsRateUp)
};

/// A line of them.
class UIListItemGachaRate : public Component {
 public:
  // There must be at least as many items in the template as entries, since the index is not
  // checked. UIGachaRateRowItem passes numberPerRow of them at most.
  void SetData(std::span<const std::shared_ptr<IRateItem>> entries) {
    ShowFirstParts(items, static_cast<int>(entries.size()));
    for (size_t i = 0; i < entries.size(); ++i) items[i]->SetData(entries[i]).Forget();
  }

 private:
  std::vector<Ref<UIGachaRateItem>> items;
  FIELDS(UIListItemGachaRate, items)
};

/// The odds of one rarity, tier or kind.
class UIGachaRateRowItem : public UIBaseTableItem {
 public:
  void SetData(std::shared_ptr<IDataTable> dataTable) override {
    UIBaseTableItem::SetData(dataTable);
    // The cast is unchecked and relies on TemplateOf: a table that reaches this cell must derive
    // from BaseRateDataTable.
    const auto& table = static_cast<const BaseRateDataTable&>(*dataTable);
    const ItemRarity look = table.Look();
    // The template must list a colour for every rarity that Look can return, in the order of the
    // enum.
    m_BgColor->color = colorRarityBG.at(static_cast<size_t>(look));
    Utils::ShowSprite(m_BannerImg, Utils::GetSpriteAtlasBackgroundRarityItem_PopupRate(look)).Forget();
    m_RarityTxt->SetText(table.Name());
    const std::string total = Utils::ChangeColorGreen(Format("{0:0.##}%", table.Total() * 100));
    m_RateTxt->SetText(table.ShowsTotal() ? LocalizeUtils::GetLocalize(m_RateRarityTextLocalized,
                                                                       {Utils::ChangeColor(table.Name(), look), total})
                                          : "");
    // Tables of other kinds can have a tier too, so the S mark also asks for the equipment class.
    ShowPart(m_StierDecor, table.tier == ItemTier::S && dynamic_cast<const EquipmentRateDataTable*>(&table));

    const std::span items(table.datas);
    for (size_t line = 0; line < m_AllPoolItems.size(); ++line) {
      const size_t first = std::min(line * BaseRateDataTable::numberPerRow, items.size());
      const size_t count = std::min<size_t>(BaseRateDataTable::numberPerRow, items.size() - first);
      // The first line stays on even for an empty table; the others go when they have nothing to
      // show.
      m_AllPoolItems[line]->Owner().SetActive(line == 0 || count > 0);
      m_AllPoolItems[line]->SetData(items.subspan(first, count));
    }
  }

 private:
  std::vector<Color> colorRarityBG;
  Ref<Image> m_BgColor;
  Ref<Image> m_BannerImg;
  Ref<Label> m_RarityTxt;
  Ref<Label> m_RateTxt;
  std::string m_RateRarityTextLocalized;
  std::vector<Ref<UIListItemGachaRate>> m_AllPoolItems;
  Ref<SceneObject> m_StierDecor;
  FIELDS(UIGachaRateRowItem, colorRarityBG, m_BgColor, m_BannerImg, m_RarityTxt, m_RateTxt, m_RateRarityTextLocalized,
         m_AllPoolItems, m_StierDecor)
};

/// Odds in words.
class UIRewardTableItemOnlyText : public UIBaseTableItem {
 public:
  void SetData(std::shared_ptr<IDataTable> dataTable) override {
    UIBaseTableItem::SetData(dataTable);
    // Reached through the fallback of TemplateOf, so a new table class without a branch there
    // would end up in this cast.
    const auto& row = static_cast<const RewardTableData&>(*dataTable);
    const bool isTitle = row.rewardTableType == RewardTableType::Title;
    const bool isDescription = row.rewardTableType == RewardTableType::Description;
    ShowText(textTitleGroup, isTitle, row.title);
    ShowText(textDesc, isDescription, row.title);
    goInfo->SetActive(!isDescription);
    // The first sprite is for titles, the second for all other rows.
    for (const Ref<Image>& ground : bgs) ground->sprite = spriteBG.at(isTitle ? 0 : 1);
    // Every row must carry three texts, even a title or a description: name, amount and chance.
    textName->SetText(row.datas[0]);
    textAmount->SetText(row.datas[1]);
    // The label's parent is switched, so that whatever surrounds the amount goes with it when the
    // text is empty.
    textAmount->GetTransform().Parent()->Owner().SetActive(!row.datas[1].empty());
    textChance->SetText(row.datas[2]);
  }

 private:
  static void ShowText(const Ref<Label>& label, bool shown, const std::string& text) {
    ShowPart(label, shown);
    if (shown) label->SetText(text);
  }

  Ref<Label> textTitleGroup;
  Ref<Label> textDesc;
  Ref<SceneObject> goInfo;
  std::vector<Ref<Image>> bgs;
  std::vector<Sprite> spriteBG;
  Ref<Label> textName;
  Ref<Label> textAmount;
  Ref<Label> textChance;
  FIELDS(UIRewardTableItemOnlyText, textTitleGroup, textDesc, goInfo, bgs, spriteBG, textName, textAmount, textChance)
};

/// The odds of a summon. Arguments: its `GachaBoxType` as a number, or one from 100 for the chest of the ad ladder, and
/// perhaps the set of an event's banner.
class PopupGachaRate : public BasePopup, public IListDelegate {
 public:
  Task<> Initialize(Args args) override {
    // Without a first argument the popup keeps the type it had before, which is 0 at first; the
    // season falls back to 0 each time.
    _gachaBoxType = args.GetOr<int>(0, _gachaBoxType);
    season = args.GetOr<int>(1, 0);
    PopupGachaRateData& odds = Utils::_rateData();
    // For example, 3 asks for the odds of that box type and season, while 100 and 102 both lead to
    // the one set of tables for the ad chests.
    datas = _gachaBoxType < kMegaChest ? odds.GetData(static_cast<GachaBoxType>(_gachaBoxType), season)
                                       : odds.GetDataMegaAds();
    // The tables must be in place by now, since the list reads them through the delegate. On the
    // first opening the popup becomes the delegate; later ones have to reload, or the list would
    // go on with the old tables.
    scrollRect->Delegate() ? scrollRect->ReloadData() : scrollRect->SetDelegate(this);
    return BasePopup::Initialize(args);
  }

  int GetNumberOfCells(RecyclingList&) override { return static_cast<int>(datas.size()); }
  float GetCellViewSize(RecyclingList&, int dataIndex) override {
    // A table may be null. It still takes up a cell, of a fixed size.
    return datas[dataIndex] ? datas[dataIndex]->GetSize(dataIndex) : kMissingSize;
  }
  Task<Ref<ListCell>> GetCellView(Ref<RecyclingList> list, int dataIndex) override {
    const std::shared_ptr<IDataTable>& table = datas[dataIndex];
    // The key picks the template, and with it the class whose SetData runs below. A null table
    // gets the cell of _prefab and no data.
    const auto cell = list->GetCellView<UIBaseTableItem>(TemplateOf(table.get()).key);
    if (table) cell->SetData(table);
    return Completed<Ref<ListCell>>(cell);
  }

 private:
  // Numbers from here on are not values of GachaBoxType and must not be cast to it.
  static constexpr int kMegaChest = 100;
  static constexpr float kMissingSize = 120;

  const AssetRef& TemplateOf(const IDataTable* table) const {
    // The null pointers passed in are not read; they merely carry the class to test for. A
    // dynamic_cast also accepts derived classes, so a class that derives from another one in this
    // list has to be tested before it.
    const auto is = [table]<class Table>(const Table*) { return dynamic_cast<const Table*>(table) != nullptr; };
    // Tested first, since a null pointer fails every cast and would otherwise get the template for
    // text.
    if (!table) return _prefab;
    if (is(static_cast<HeroRateDataTable*>(nullptr))) return m_prefabItem_Hero;
    if (is(static_cast<HeroElementalRateDataTable*>(nullptr))) return m_prefabItem_HeroElemental;
    if (is(static_cast<CurrencyRateDataTable*>(nullptr))) return m_prefabItem_Currency;
    if (is(static_cast<EquipmentRateDataTable*>(nullptr))) return m_prefabItem;
    if (is(static_cast<RuneRateDataTable*>(nullptr))) return m_prefabItem_Rune;
    if (is(static_cast<ArtifactRateDataTable*>(nullptr))) return m_prefabItem_Artifact;
    return m_prefabItem_OnlyText;
  }

  Ref<RecyclingList> scrollRect;
  AssetRef _prefab;
  AssetRef m_prefabItem;
  AssetRef m_prefabItem_Hero;
  AssetRef m_prefabItem_HeroElemental;
  AssetRef m_prefabItem_Currency;
  AssetRef m_prefabItem_Rune;
  AssetRef m_prefabItem_Artifact;
  AssetRef m_prefabItem_OnlyText;
  FIELDS(PopupGachaRate, scrollRect, _prefab, m_prefabItem, m_prefabItem_Hero, m_prefabItem_HeroElemental,
         m_prefabItem_Currency, m_prefabItem_Rune, m_prefabItem_Artifact, m_prefabItem_OnlyText)

  int _gachaBoxType = 0;
  int season = 0;
  PopupGachaRateData::Tables datas;
};

REGISTER_COMPONENT(UIGachaRateItem)
REGISTER_COMPONENT(UIListItemGachaRate)
REGISTER_COMPONENT(UIBaseTableItem)
REGISTER_COMPONENT(UIGachaRateRowItem)
REGISTER_COMPONENT(UIRewardTableItemOnlyText)
REGISTER_COMPONENT(PopupGachaRate)
