/*
 * Lists the cloud functions as constants that pair a method and a path with the key to send and
 * whether a ban may come back. Cloud::Send takes a route from here, fills its placeholders, picks
 * the API key by its CloudKey and looks up its access key by its path. Routes are grouped by
 * feature, and the modes with leaderboards gather those routes in a BoardRoutes, so that code for
 * boards can work with whichever mode it is given.
 */
#pragma once

#include <optional>

#include "server/cloud/cloud_settings.h"

/// One cloud function. Its access key, if it has one, is in the settings under its path.
struct CloudRoute {
  const char* method;
  // Also the lookup key in the settings' accessKeys, so a changed path needs its entry there
  // changed as well.
  const char* path;  // below the base address; a segment in braces is filled in by the caller
  // With None no X-Api-Key header is sent; Arena does send one, with empty text.
  CloudKey key = CloudKey::None;
  // When false, a body of "Ban" gets no special treatment: with a success status it goes to the
  // reader, where a JSON one fails on it.
  bool mayBan = false;  // the reply "Ban" is understood
};

/// The leaderboard routes of one mode.
struct BoardRoutes {
  // The boards below are filled by position. All these fields have the same type, so two entries
  // in the wrong order would still compile and call the wrong function.
  CloudRoute URL_GetRank;
  CloudRoute URL_GetUserRank;
  CloudRoute URL_InsertScore;
  CloudRoute URL_Register;
  CloudRoute URL_RemoveLeaderboard;
  // Only a mode with seasons has these.
  std::optional<CloudRoute> URL_CheckAndResetRank;
  std::optional<CloudRoute> URL_UpdateRankModels;
};

/// Every cloud function, for the clients and for the local back end.
namespace CloudRoutes {

// Names the last field where a route sets it, in place of a bare true.
inline constexpr bool kMayBan = true;

namespace Users {
inline constexpr CloudRoute kCreate{"POST", "user/create", CloudKey::User};
inline constexpr CloudRoute kUpdate{"PUT", "user/update", CloudKey::User};
// Needs one value in the request. With no values at all the path is sent with its braces still in
// it.
inline constexpr CloudRoute kDelete{"DELETE", "user/delete/{0}", CloudKey::User};
inline constexpr CloudRoute kGet{"GET", "user/get/{0}", CloudKey::User};
inline constexpr CloudRoute kGetMany{"GET", "user/gets", CloudKey::User};
}  // namespace Users

namespace LiveOps {
inline constexpr CloudRoute url_ban{"POST", "liveops/ban", CloudKey::LiveOps};
inline constexpr CloudRoute url_unban{"POST", "liveops/unban", CloudKey::LiveOps};
// The routes here without a CloudKey send no API key, though the settings may still hold an access
// key for their path.
inline constexpr CloudRoute url_banInfo{"GET", "liveops/get-ban-info"};
inline constexpr CloudRoute url_getbans{"GET", "liveops/get-bans"};
inline constexpr CloudRoute url_get_bossraid{"GET", "liveops/get-boss-raid-leaderboard"};
inline constexpr CloudRoute url_get_arena{"GET", "liveops/get-arena-leaderboard"};
inline constexpr CloudRoute url_get_tower{"GET", "liveops/get-tower-leaderboard"};
inline constexpr CloudRoute url_get_hack_report{"GET", "liveops/get-hack-report", CloudKey::LiveOps};
inline constexpr CloudRoute url_send_hack_report{"POST", "liveops/hack-report", CloudKey::LiveOps};
inline constexpr CloudRoute url_delete_hack_report{"POST", "liveops/delete-hack-report", CloudKey::LiveOps};
inline constexpr CloudRoute url_clear_cache{"GET", "clear-cache-data"};
inline constexpr CloudRoute url_health{"GET", "health"};
}  // namespace LiveOps

namespace GiftCodes {
inline constexpr CloudRoute CREATE_GIFT_CODES{"POST", "createMultiple"};
inline constexpr CloudRoute REDEEM_GIFT_CODE{"POST", "redeem"};
inline constexpr CloudRoute GET_GIFT_CODE{"GET", "info"};
inline constexpr CloudRoute ACTIVATE_GIFT_CODE{"POST", "activate"};
inline constexpr CloudRoute DEACTIVATE_GIFT_CODE{"POST", "deactivate"};
inline constexpr CloudRoute GET_REDEMPTION_HISTORY{"GET", "history/{userId}"};
// Names in braces are not matched to anything; values are taken in order. The code must come first
// and the user id second: "AB" and "7" give "delete/AB/7".
inline constexpr CloudRoute DELETE_GIFT_CODE{"DELETE", "delete/{code}/{userId}"};
inline constexpr CloudRoute VERIFY{"GET", "verify/{userId}"};
inline constexpr CloudRoute GIFT_CODE_RECEIVER{"GET", "receiver"};
}  // namespace GiftCodes

namespace Arena {
// The last two entries spell out CloudRoute because an optional can't be built from a bare list of
// the route's fields.
inline constexpr BoardRoutes kBoard{
    {"GET", "arena/get_leaderboard", CloudKey::Arena},
    {"GET", "arena/get_rank", CloudKey::Arena},
    {"POST", "arena/submit_score", CloudKey::Arena},
    {"POST", "arena/register", CloudKey::Arena},
    {"DELETE", "arena/remove_leaderboard/{0}", CloudKey::Arena},
    CloudRoute{"POST", "arena/check_and_reset_rank", CloudKey::Arena},
    CloudRoute{"POST", "arena/update_rank_models_infor", CloudKey::Arena},
};
inline constexpr CloudRoute URL_GetConfig{"GET", "arena/get-config-server", CloudKey::Arena};
// A route marked this way can answer with a ban, for which GetData gives null just as for a
// failure. Callers tell the two apart with IsBanCommand.
inline constexpr CloudRoute URL_GetUserData{"GET", "arena/get-user-data", CloudKey::Arena, kMayBan};
inline constexpr CloudRoute URL_UpdateUserData{"POST", "arena/update-user-data", CloudKey::Arena, kMayBan};
// Not the board's URL_CheckAndResetRank: that path is "arena/check_and_reset_rank", with
// underscores, and the two are separate addresses.
inline constexpr CloudRoute URL_CheckAndResetRank{"POST", "arena/check-reset-rank", CloudKey::Arena, kMayBan};
inline constexpr CloudRoute URL_StartBattle{"POST", "arena/start-battle", CloudKey::Arena, kMayBan};
inline constexpr CloudRoute URL_EndBattle{"POST", "arena/end-battle", CloudKey::Arena, kMayBan};
inline constexpr CloudRoute URL_RequestCreateBot{"POST", "arena/add-bot-fake-leaderboard", CloudKey::Arena, kMayBan};
inline constexpr CloudRoute URL_RequestModifyBot{"POST", "arena/modify-bot-fake-leaderboard", CloudKey::Arena, kMayBan};
inline constexpr CloudRoute URL_BuyExchangeShop{"POST", "arena/buy-exchange-shop", CloudKey::Arena, kMayBan};
inline constexpr CloudRoute URL_ClaimExchangeShopCoin{"POST", "arena/add-exchange-shop-coin", CloudKey::Arena, kMayBan};
inline constexpr CloudRoute URL_AddTicket{"POST", "arena/add-ticket", CloudKey::Arena, kMayBan};
}  // namespace Arena

namespace BossRaid {
// Only the leaderboard and the sweep below are under "v1/"; the other paths have no version, so
// the prefix can't be added for the whole group.
inline constexpr BoardRoutes kBoard{
    {"GET", "v1/boss_raid/get_leaderboard", CloudKey::BossRaid},
    {"GET", "boss_raid/get_rank", CloudKey::BossRaid},
    {"POST", "boss_raid/submit_score", CloudKey::BossRaid},
    {"POST", "boss_raid/register", CloudKey::BossRaid},
    {"DELETE", "boss_raid/remove_leaderboard/{0}", CloudKey::BossRaid},
    CloudRoute{"POST", "boss_raid/check_and_reset_rank", CloudKey::BossRaid},
    CloudRoute{"POST", "boss_raid/update_rank_models_infor", CloudKey::BossRaid},
};
// Sends no API key, unlike the arena's config route.
inline constexpr CloudRoute URL_GetConfig{"GET", "boss_raid/get-config-server"};
inline constexpr CloudRoute URL_GetUserData{"GET", "boss_raid/get-user-data", CloudKey::BossRaid};
inline constexpr CloudRoute URL_UpdateUserData{"POST", "boss_raid/update-user-data", CloudKey::BossRaid, kMayBan};
// As in the arena, a different address from the board's route of the same name, which has
// underscores.
inline constexpr CloudRoute URL_CheckAndResetRank{"POST", "boss_raid/check-reset-rank", CloudKey::BossRaid};
// With URL_UpdateUserData, one of the two routes in this group whose reply may be the ban command.
inline constexpr CloudRoute URL_SweepBattle{"POST", "v1/boss_raid/sweep_battle", CloudKey::BossRaid, kMayBan};
}  // namespace BossRaid

namespace Tower {
// Five entries for seven fields: the two optional routes stay empty, so code that handles any
// board must test them before use.
inline constexpr BoardRoutes kBoard{
    {"GET", "v1/tower/get_leaderboard", CloudKey::Tower},
    {"GET", "tower/get_rank", CloudKey::Tower},
    {"POST", "tower/submit_score", CloudKey::Tower, kMayBan},  // all that the tower ever reports
    {"POST", "tower/register", CloudKey::Tower},
    {"DELETE", "tower/remove_leaderboard/{0}", CloudKey::Tower},
};
}  // namespace Tower

namespace Developer {
// No route in this group names a CloudKey, so Cloud::Send passes no API key for them.
inline constexpr CloudRoute kBringMeToRank{"POST", "boss-raid-bring-me-to-rank"};
inline constexpr CloudRoute kFillBossRaid{"POST", "fill-bot-bossraid"};
inline constexpr CloudRoute kFillArena{"POST", "fill-bot-arena"};
inline constexpr CloudRoute kClearExchangeShop{"POST", "liveops/clear-arena-exchangeshop"};
}  // namespace Developer

}  // namespace CloudRoutes
