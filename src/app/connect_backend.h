#pragma once

#include <string>

/// Points the server clients at the back end at this address or, if it is empty, at one inside the game, and binds them
/// to the cloud save and the windows. Nothing is sent until somebody signs in.
void ConnectBackend(std::string backendUrl);
