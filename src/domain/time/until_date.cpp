/*
 * Rereads the clock at each test, and `>=` also accepts a jump past the second.
 */
#include "domain/time/until_date.h"

#include "domain/time/time_manager.h"
#include "platform/core/wait.h"

Task<> UntilDate(int64_t seconds, CancelToken token) {
  return WaitUntil([seconds] { return TimeManager::Instance().NowInSeconds() >= seconds; }, token);
}
