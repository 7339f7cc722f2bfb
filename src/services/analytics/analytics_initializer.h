#pragma once

#include "platform/core/event.h"

/// Starts the clients of the analytics, remote-config, attribution and crash-reporting services.
namespace FirebaseInitializer {

/// Returns at once. The boot calls it once.
void ConnectFirebase();

bool IsInitialized();
/// Raised at the moment when the clients become ready. Whoever may come later asks `IsInitialized` first.
Event<>& callbackFirebaseInit();

}  // namespace FirebaseInitializer
