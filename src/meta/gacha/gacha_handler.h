#pragma once

#include <memory>
#include <vector>

#include "config/core/base_item.h"
#include "config/enums/gacha_types.h"
#include "meta/gacha/gacha_context.h"

class GachaScriptableObject;
class IDataTable;
struct EquipmentRarityConfig;
struct GachaMenuItemConfig;
struct GachaPityWishlistUserData;

/// Draws the openings of one summon. The caller takes the price, grants the items and saves the gacha record.
class IGachaHandler {
 public:
  using RateTables = std::vector<std::shared_ptr<IDataTable>>;

  virtual ~IGachaHandler() = default;
  virtual ::GachaBoxType GachaBoxType() const = 0;
  /// The season of an event banner; 0 for any other summon.
  virtual int GachaId() const = 0;
  /// Its progress towards the wishlist's rewards.
  virtual GachaPityWishlistUserData& RollUser() const = 0;
  /// Counts an opening for the wishlist. `GetItems` does so by itself.
  virtual void OnRollGacha() = 0;
  virtual IGachaHandler& SetGachaWishlistUserData(GachaPityWishlistUserData& data) = 0;
  /// One opening.
  virtual ItemList GetItems(const GachaContext& gachaContext) = 0;
  /// The summon itself, without what was added to it.
  virtual IGachaHandler& Undecorated() { return *this; }
  /// None has any: the popup of the odds makes its own.
  virtual RateTables GetRateDataTables(const GachaContext&) { return {}; }
};

/// What all summons share. A subclass supplies the draw.
class BaseGachaHandler : public IGachaHandler {
 public:
  ::GachaBoxType GachaBoxType() const override { return boxType; }
  int GachaId() const override { return gachaId; }
  GachaPityWishlistUserData& RollUser() const override { return *rollUser; }
  void OnRollGacha() override;
  IGachaHandler& SetGachaWishlistUserData(GachaPityWishlistUserData& data) override;
  ItemList GetItems(const GachaContext& gachaContext) final;

 protected:
  BaseGachaHandler(::GachaBoxType boxType, int gachaId);

  virtual ItemList Draw(const GachaContext& gachaContext) = 0;

  static const GachaScriptableObject& Table();
  /// This summon's boxes.
  const GachaMenuItemConfig& Menu() const;
  /// From this summon's rarity table.
  const EquipmentRarityConfig& DrawRarity() const;

 private:
  ::GachaBoxType boxType;
  int gachaId;
  GachaPityWishlistUserData* rollUser;
};

/// The base of what adds something to a summon. It passes everything on.
class GachaHandlerDecorator : public IGachaHandler {
 public:
  ::GachaBoxType GachaBoxType() const final { return _source->GachaBoxType(); }
  int GachaId() const final { return _source->GachaId(); }
  GachaPityWishlistUserData& RollUser() const final { return _source->RollUser(); }
  void OnRollGacha() override { _source->OnRollGacha(); }
  ItemList GetItems(const GachaContext& gachaContext) override { return _source->GetItems(gachaContext); }
  IGachaHandler& Undecorated() final { return _source->Undecorated(); }
  IGachaHandler& SetGachaWishlistUserData(GachaPityWishlistUserData& data) final {
    _source->SetGachaWishlistUserData(data);
    return *this;
  }

 protected:
  explicit GachaHandlerDecorator(std::shared_ptr<IGachaHandler> source) : _source(std::move(source)) {}

  std::shared_ptr<IGachaHandler> _source;
};
