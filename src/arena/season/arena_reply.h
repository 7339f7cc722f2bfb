#pragma once

#include "platform/core/task.h"
#include "server/cloud/response.h"

/// The reply to a request, once a ban in it has been carried out. A request that fails counts as refused.
Task<ResponsePtr> ArenaReply(Task<ResponsePtr> request);
