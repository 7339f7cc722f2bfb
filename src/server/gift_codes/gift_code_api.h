#pragma once

#include <string>
#include <vector>

#include "platform/core/task.h"
#include "platform/time/date_time.h"
#include "server/gift_codes/gift_code_models.h"

/// Gift codes on the server: players redeem them, and operators do the rest. Each call gives the reply's text, also
/// that of a refusal, or the empty text while nothing has been decided. Nothing that is sent or received is logged.
namespace GiftCodeAPI {

Task<std::string> CreateGiftCode(std::string owner, std::vector<std::string> codes, DateTime expirationDate,
                                 int usageLimit, std::vector<ItemReward> rewards, std::string userRestriction,
                                 int numberOfGiftCodes);
Task<std::string> GetGiftCode(std::string giftCode, std::string userId);
Task<std::string> RedeemGiftCode(std::string giftCode, std::string userId, bool isTester);
Task<std::string> ActivateGiftCode(std::string giftCode, std::string userId);
Task<std::string> DeactivateGiftCode(std::string giftCode, std::string userId);
Task<std::string> GetRedemptionHistory(std::string userId);
Task<std::string> DeleteGiftCode(std::string giftCode, std::string userId);
/// Whether the account may use the operator tools.
Task<std::string> Verify(std::string userId);
/// The ids of those who have redeemed it.
Task<std::string> GetCodeReceiver(std::string giftcode);

}  // namespace GiftCodeAPI
