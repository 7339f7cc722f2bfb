#pragma once

/// The state of the connection, which tests and playtests set to see how the game copes.
struct NetworkConditions {
  bool Delivers() const { return !offline && !failing; }

  bool offline = false;    // the network is unreachable and requests fail
  bool failing = false;    // the network seems reachable, but requests fail
  float latency = 0;       // seconds before a request arrives
  bool repeating = false;  // each request arrives twice
  bool forgetful = false;  // requests arrive, but their replies are lost
};

namespace Network {

NetworkConditions& Conditions();
/// The network's conditions together with those of one service.
inline NetworkConditions With(const NetworkConditions& own) {
  const NetworkConditions& shared = Conditions();
  return {own.offline || shared.offline, own.failing || shared.failing, own.latency + shared.latency,
          own.repeating || shared.repeating, own.forgetful || shared.forgetful};
}

inline bool IsReachable() { return !Conditions().offline; }
inline void SetOffline(bool offline) { Conditions().offline = offline; }

}  // namespace Network
