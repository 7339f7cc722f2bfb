/*
 * Awaits the request within a try block, so that a thrown exception and a null reply both end as
 * the same BadResponse.
 */
#include "arena/season/arena_reply.h"

#include "platform/core/log.h"
#include "server/auth/auto_ban.h"

Task<ResponsePtr> ArenaReply(Task<ResponsePtr> request) {
  try {
    const ResponsePtr reply = co_await request;
    if (ResponseExtensions::IsBanCommand(reply)) AutoBan::ForceBanFromServer();
    if (reply) co_return reply;
  } catch (const std::exception&) {
    Log::Exception("A request about the arena");
  }
  co_return SimpleResponse::BadResponse();
}
