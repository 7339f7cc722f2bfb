#pragma once

#include <string>
#include <vector>

#include "config/core/base_item.h"

ENUM(ResponseCode, Success, InvalidRequest, GiftCodeInactive, GiftCodeUsageLimitReached, GiftCodeNotForUser,
     GiftCodeAlreadyRedeemed, GiftCodeAlreadyExist, GiftCodeNotFound, YouDontHavePermission, SpecialGiftCode)

/// One reward of a gift code.
struct ItemReward {
  // The ids by which a special code switches a hidden tool on.
  static constexpr int kCheatPanelId = 2024;
  static constexpr int kAdminId = 2025;

  ItemPtr GetBaseItem() const { return std::make_shared<BaseItem>(Id, Quantity, ItemType, BranchType, "", Promote); }

  int Id = 0;
  int Quantity = 0;
  ::ItemType ItemType = ItemType::Gem;
  int BranchType = 0;  // the rarity of equipment
  int Promote = 0;
  FIELDS(ItemReward, Id, Quantity, ItemType, BranchType, Promote)
};

/// The answer to redeeming a code, and to asking whether an account is an operator's.
struct RedeemGiftCodeResponse {
  ::ResponseCode ResponseCode() const { return static_cast<::ResponseCode>(error); }
  /// The rewards as items, without stars: a code gives none.
  ItemList Gift() const {
    ItemList items;
    for (const ItemReward& reward : Rewards) {
      items.push_back(reward.GetBaseItem());
      items.back()->Promote = 0;
    }
    return items;
  }

  int error = 0;
  std::string message;
  std::vector<ItemReward> Rewards;
  bool IsSuccess = false;
  FIELDS(RedeemGiftCodeResponse, error, message, Rewards, IsSuccess)

  // For the caller to fill in.
  std::string code;   // what was redeemed
  ItemList received;  // what the rewards came to: boxes have been opened
};
