#pragma once

#include <cstdint>
#include <vector>

#include "platform/data/fields.h"
#include "platform/scene/component.h"

// Vitals and inventories are written as if they ran on a server and its clients. The game is played offline, so here
// one process is server, client, owner and local player of everything.

class NetworkBehaviour;

/// A link to another machine. There never is one.
class NetworkConnection : public Component {};

class NetworkClient : public Component {
 public:
  static constexpr bool active = true;
};

class NetworkServer : public Component {
 public:
  static constexpr bool active = true;
  static void Spawn(SceneObject& object) {}
};

/// Gives its object an id that is never used again.
class NetworkIdentity : public Component {
 public:
  static int NextObjectId();
  /// Throws for an id that no living identity has.
  static Ref<NetworkIdentity> Find(int netId);

  void OnCreate() override;
  void OnDestroy() override;
  void AssignClientAuthority(Ref<NetworkConnection> connection) {}
  void RemoveClientAuthority() {}

  int netId = 0;
  Ref<NetworkConnection> connectionToClient;
  std::vector<Ref<NetworkBehaviour>> Behaviours;
};

/// The base of a component that asks which role it plays. A class that overrides OnStart calls this one's.
class NetworkBehaviour : public Component {
 public:
  /// Throws when the object has no identity.
  int netId() const { return netIdentity->netId; }

  void OnStart() override;
  virtual void OnStartClient() {}
  virtual void OnStopClient() {}
  virtual void OnStartServer() {}
  virtual void OnStopServer() {}
  virtual void OnStartLocalPlayer() {}

  bool isServer = true;
  bool isClient = true;
  bool hasAuthority = true;
  bool isLocalPlayer = true;
  Ref<NetworkIdentity> netIdentity;
  Ref<NetworkConnection> connectionToClient;
};

/// Puts the player into a scene that has no battle flow to do it.
class NetworkManager : public Component {
 public:
  void OnStart() override;

  AssetRef PlayerPrefab;
  bool SpawnHeroAtStart = false;
  Ref<SceneObject> SpawnPoint;
  FIELDS(NetworkManager, PlayerPrefab, SpawnHeroAtStart, SpawnPoint)
};

/// The questions that networked code asks.
namespace NetworkPipeline {

inline uint32_t NetId(const NetworkIdentity& identity) { return static_cast<uint32_t>(identity.netId); }
inline uint32_t NetId(const NetworkBehaviour& behaviour) { return NetId(*behaviour.netIdentity); }
inline Ref<NetworkIdentity> NetIdentity(const NetworkBehaviour& behaviour) { return behaviour.netIdentity; }
inline Ref<NetworkConnection> Owner(const NetworkBehaviour& behaviour) { return behaviour.connectionToClient; }
inline Ref<NetworkConnection> Owner(const NetworkIdentity& identity) { return identity.connectionToClient; }

inline Ref<NetworkIdentity> GetNetworkIdentity(uint32_t objectId) {
  return NetworkIdentity::Find(static_cast<int>(objectId));
}
inline Ref<NetworkBehaviour> GetNetworkBehaviour(uint32_t objectId, int index) {
  return GetNetworkIdentity(objectId)->Behaviours.at(static_cast<size_t>(index));
}
inline const auto& GetNetworkBehaviours(const NetworkIdentity& identity) { return identity.Behaviours; }
inline const auto& GetNetworkBehaviours(const NetworkBehaviour& behaviour) { return behaviour.netIdentity->Behaviours; }

constexpr bool StaticIsServer() { return true; }
constexpr bool StaticIsClient() { return true; }
inline bool IsServer(const NetworkBehaviour& behaviour) { return behaviour.isServer; }
inline bool IsClient(const NetworkBehaviour& behaviour) { return behaviour.isClient; }
inline bool IsLocalPlayer(const NetworkBehaviour& behaviour) { return behaviour.isLocalPlayer; }
inline bool HasAuthority(const NetworkBehaviour& behaviour) { return behaviour.hasAuthority; }

inline void GiveAuthority(NetworkIdentity& identity, Ref<NetworkConnection> connection) {}
inline void RemoveAuthority(NetworkIdentity& identity) {}
/// The object is in the scene already.
inline void Spawn(SceneObject& object, Ref<NetworkConnection> owner = {}) {}

}  // namespace NetworkPipeline
