/*
 * Carries an opening through the steps that the summons share: GetItems counts it for the wishlist
 * and then hands over to the subclass's Draw.
 */
#include "meta/gacha/gacha_handler.h"

#include "config/core/config_utils.h"
#include "config/summons/summon_table.h"
#include "domain/player/player_data.h"
#include "domain/records/gacha_record.h"

// The handler points into the gacha record and keeps no copy. It must not be used after that
// record is replaced, unless SetGachaWishlistUserData has given it new data.
BaseGachaHandler::BaseGachaHandler(::GachaBoxType boxType, int gachaId)
    : boxType(boxType),
      gachaId(gachaId),
      rollUser(&PlayerData::Manager().GachaRoammingData->GetPityWishlist(boxType, gachaId)) {}

void BaseGachaHandler::OnRollGacha() { ++rollUser->TotalGacha; }

IGachaHandler& BaseGachaHandler::SetGachaWishlistUserData(GachaPityWishlistUserData& data) {
  rollUser = &data;
  return *this;
}

ItemList BaseGachaHandler::GetItems(const GachaContext& gachaContext) {
  OnRollGacha();
  return Draw(gachaContext);
}

const GachaScriptableObject& BaseGachaHandler::Table() { return *ConfigUtils::GetDatabase<GachaScriptableObject>(); }

const GachaMenuItemConfig& BaseGachaHandler::Menu() const {
  return RequireRow(Table().gachaMenu, &GachaMenuItemConfig::id, static_cast<int>(boxType));
}

const EquipmentRarityConfig& BaseGachaHandler::DrawRarity() const {
  constexpr int kAnyDrop = -1;
  return Table().GetRandomRarityId(static_cast<int>(boxType), kAnyDrop);
}
