#pragma once

#include "platform/core/task.h"

/// Asks the player for a `CloudChoice` that is due, and tells him of a damaged save. Ends once he has answered; it
/// gives true if the cloud's copy has taken the save's place.
Task<bool> RecoverSave();

/// Reminds a player who left the cloud's copy alone that it is still there.
void RemindOfCloudSave();
