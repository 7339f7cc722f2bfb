#pragma once

#include <array>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "config/core/base_item.h"
#include "config/enums/gacha_types.h"
#include "foundation/inventory/item_kinds.h"
#include "platform/core/global.h"
#include "platform/core/object.h"
#include "platform/data/enum.h"

class GachaScriptableObject;
struct EquipmentRarityConfig;
struct GachaBoxMenuConfig;

ENUM(RewardTableType, Description, Title, Info, Equipment, Hero)

/// A part of the list that the popup of the odds shows.
class IDataTable {
 public:
  virtual ~IDataTable() = default;
  /// Its height, as the entry `index` of the list.
  virtual float GetSize(int index) = 0;

  RewardTableType rewardTableType = RewardTableType::Description;
};

/// One thing that may be drawn.
struct IRateItem {
  IRateItem(int dbKey, ItemRarity rarity, float rate, bool rateUp = false)
      : dbKey(dbKey), rarity(rarity), rate(rate), rateUp(rateUp) {}
  virtual ~IRateItem() = default;
  /// A fresh one, for its icon.
  virtual ItemPtr GetItem() const = 0;

  int dbKey;
  ItemRarity rarity;
  float rate;   // of 1
  bool rateUp;  // featured at present
};

struct EquipmentRateItem : IRateItem {
  using IRateItem::IRateItem;
  ItemPtr GetItem() const override;
};

struct RuneRateItem : IRateItem {
  using IRateItem::IRateItem;
  ItemPtr GetItem() const override;
};

/// Anything that needs no more than a type and an id.
struct CurrencyRateItem : IRateItem {
  CurrencyRateItem(ItemType itemType, int dbKey, ItemRarity rarity, float rate, bool rateUp = false)
      : IRateItem(dbKey, rarity, rate, rateUp), itemType(itemType) {}
  ItemPtr GetItem() const override { return MakeItem(itemType, 1, dbKey); }

  ItemType itemType;
};

/// An artifact or its shards.
struct ArtifactRateDataItem : CurrencyRateItem {
  using CurrencyRateItem::CurrencyRateItem;
  ItemPtr GetItem() const override;
};

/// The odds of one rarity, or of one tier of heroes.
class BaseRateDataTable : public IDataTable {
 public:
  static constexpr int numberPerRow = 9;

  int Count() const { return static_cast<int>(datas.size()); }
  /// Of all its items.
  float Total() const;
  float GetSize(int index) override;
  /// As its head names it.
  virtual std::string Name() const;
  /// Whose ribbon and colours it wears.
  virtual ItemRarity Look() const { return rarity; }
  virtual bool ShowsTotal() const { return true; }

  ItemTier tier = ItemTier::Basic;
  ItemRarity rarity = ItemRarity::Common;
  float rateRarity = 0;
  std::vector<std::shared_ptr<IRateItem>> datas;
};

class EquipmentRateDataTable : public BaseRateDataTable {};
class RuneRateDataTable : public BaseRateDataTable {};
class ArtifactRateDataTable : public BaseRateDataTable {};

class HeroRateDataTable : public BaseRateDataTable {
 public:
  std::string Name() const override { return EnumName(tier); }
  ItemRarity Look() const override;
};

class CurrencyRateDataTable : public BaseRateDataTable {
 public:
  std::string Name() const override;
  bool ShowsTotal() const override { return false; }

  std::string Title;  // the key of its text, because the player may choose another language
};

class HeroElementalRateDataTable : public CurrencyRateDataTable {
 public:
  std::string Name() const override;
};

/// A line in words: a description, the head of a table, or an entry.
class RewardTableData : public IDataTable {
 public:
  using Texts = std::array<std::string, 3>;  // a name, an amount and a chance

  RewardTableData(Texts datas, std::string title, RewardTableType type);
  float GetSize(int index) override;

  std::string title;
  Texts datas;
};

/// Puts together the odds that the popup shows, from the same tables and pools that the summons draw from. It keeps the
/// lists until it is replaced, which happens whenever the game is set up.
class PopupGachaRateData : public Object {
 public:
  using Tables = std::vector<std::shared_ptr<IDataTable>>;

  const Tables& GetData(GachaBoxType gachaBoxType, int season = 0);
  /// The chest at the top of the ad ladder.
  Tables GetDataMegaAds() const;
  /// The chest at the top of the ad ladder, in words.
  const Tables& GetDataMegaAdsTexts();

  /// The weights of a pool as they stand in its table.
  static std::vector<EquipmentRateItem> GetEquipmentRateAllRaw(GachaBoxType box, ItemRarity rarity, ItemTier tier,
                                                               int season);

 private:
  std::map<std::pair<int, GachaBoxType>, Tables> _cached;
  std::optional<Tables> megaAdsTexts;
};

namespace Utils {
inline PopupGachaRateData& _rateData() { return Global<PopupGachaRateData>(); }
}  // namespace Utils
