#pragma once

#include <functional>
#include <string>

#include "platform/core/global.h"
#include "platform/net/network.h"

/// What the server clients ask of the windows. The app fills `Global<ServerHooks>()`.
struct ServerHooks {
  std::function<void(std::string message)> showToast = [](std::string) {};
  /// The id is shown if the account has none of its own yet.
  std::function<void(std::string id)> showBanNotice = [](std::string) {};
  /// Whether the network is reachable. Shows nothing, and starts the online services that are not running yet.
  std::function<bool()> connectInternet = Network::IsReachable;
};
