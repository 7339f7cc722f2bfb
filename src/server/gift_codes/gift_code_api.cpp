/*
 * Turns gift code operations into HTTP requests to the cloud functions and hands back the reply as
 * raw text. The public functions only shape their input, as a request body or as values for the
 * route's path, and pass it with a route to Send. Send builds the address, adds the route's access
 * key, awaits the reply and decides whether its text goes back. Parsing is left to the caller.
 */
#include "server/gift_codes/gift_code_api.h"

#include "server/cloud/cloud_call.h"
#include "server/cloud/cloud_transport.h"

namespace GiftCodeAPI {
namespace {

using namespace CloudRoutes::GiftCodes;

/// The base address as it was on first use.
struct GiftCodeServer {
  std::string url = AzureFunctionsUtility::EndPointUrl();
};

// Route and request are taken by value, so they live in the coroutine's frame across the await.
// The key is looked up by the path as the route declares it, not by the filled one; a route
// without a key goes out without the code parameter.
Task<std::string> Send(CloudRoute route, CloudRequest request) {
  std::string url = Global<GiftCodeServer>().url + AzureFunctionsUtility::FillRoute(route.path, request.values);
  const auto& accessKeys = AzureFunctionSettings::Instance().accessKeys;
  if (const auto key = accessKeys.find(route.path); key != accessKeys.end()) {
    url += "?code=" + (key->first == CREATE_GIFT_CODES.path ? key->second : Url::Escape(key->second));
  }
  const HttpResponse reply =
      co_await AzureFunctionAPI::Send(route.method, url, request.body, std::nullopt, /*isSecret=*/true);
  // A refusal counts as an answer, so its body passes through like that of a success. For other
  // statuses the body is dropped, so that no caller parses it as a decision.
  co_return reply.IsSuccess() || Cloud::IsRefusal(reply.status) ? reply.body : "";
}

Json CodeAndUser(const std::string& code, const std::string& userId) {
  return Json::Object({{"code", code}, {"userId", userId}});
}

}  // namespace

Task<std::string> CreateGiftCode(std::string owner, std::vector<std::string> codes, DateTime expirationDate,
                                 int usageLimit, std::vector<ItemReward> rewards, std::string userRestriction,
                                 int numberOfGiftCodes) {
  // The expiration text ends in Z, the ISO 8601 mark for UTC, and nothing here converts the time,
  // so the caller has to pass UTC.
  const Json body = Json::Object({{"userId", owner},
                                  {"codes", ToJson(codes)},
                                  {"rewards", ToJson(rewards)},
                                  {"expirationDate", expirationDate.ToString("yyyy-MM-ddTHH:mm:ssZ")},
                                  {"usageLimit", usageLimit},
                                  {"userRestriction", userRestriction},
                                  {"numberOfGiftCodes", numberOfGiftCodes}});
  return Send(CREATE_GIFT_CODES, {body.Dump()});
}

Task<std::string> GetGiftCode(std::string giftCode, std::string userId) {
  return Send(GET_GIFT_CODE, {CodeAndUser(giftCode, userId).Dump()});
}

Task<std::string> RedeemGiftCode(std::string giftCode, std::string userId, bool isTester) {
  Json body = CodeAndUser(giftCode, userId);
  body["isTester"] = isTester;
  return Send(REDEEM_GIFT_CODE, {body.Dump()});
}

Task<std::string> ActivateGiftCode(std::string giftCode, std::string userId) {
  return Send(ACTIVATE_GIFT_CODE, {CodeAndUser(giftCode, userId).Dump()});
}

Task<std::string> DeactivateGiftCode(std::string giftCode, std::string userId) {
  return Send(DEACTIVATE_GIFT_CODE, {CodeAndUser(giftCode, userId).Dump()});
}

Task<std::string> GetRedemptionHistory(std::string userId) {
  return Send(GET_REDEMPTION_HISTORY, {.values = {userId}});
}

Task<std::string> DeleteGiftCode(std::string giftCode, std::string userId) {
  return Send(DELETE_GIFT_CODE, {.values = {giftCode, userId}});
}

Task<std::string> Verify(std::string userId) { return Send(VERIFY, {.values = {userId}}); }

Task<std::string> GetCodeReceiver(std::string giftcode) { return Send(GIFT_CODE_RECEIVER, {giftcode}); }

}  // namespace GiftCodeAPI
