#pragma once

/// The state of the connection, which tests and playtests set to see how the game copes.
struct NetworkConditions {
  bool offline = false;  // the network is unreachable and requests fail
  bool failing = false;  // the network seems reachable, but requests fail
  float latency = 0;     // seconds before a request arrives
};

namespace Network {

NetworkConditions& Conditions();

inline bool IsReachable() { return !Conditions().offline; }
inline void SetOffline(bool offline) { Conditions().offline = offline; }

}  // namespace Network
