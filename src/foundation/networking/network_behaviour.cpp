/*
 * Gives each identity the next number from a shared counter, keeps a table from number to living
 * identity for lookups, and runs the start hooks of networked components.
 */
#include "foundation/networking/network_behaviour.h"

#include <unordered_map>

#include "platform/assets/instantiate.h"
#include "platform/core/global.h"
#include "platform/scene/transform.h"

REGISTER_COMPONENT(NetworkIdentity)
REGISTER_COMPONENT(NetworkManager)

namespace {

struct Identities {
  std::unordered_map<int, Ref<NetworkIdentity>> allNetworkIdentities;
  int idCounter = 0;
};

}  // namespace

int NetworkIdentity::NextObjectId() { return Global<Identities>().idCounter++; }

Ref<NetworkIdentity> NetworkIdentity::Find(int netId) { return Global<Identities>().allNetworkIdentities.at(netId); }

void NetworkIdentity::OnCreate() {
  Behaviours = GetComponents<NetworkBehaviour>();
  // The back link is what netId() reads, so a behaviour has no id before this runs.
  for (const auto& behaviour : Behaviours) behaviour->netIdentity = this;
  netId = NextObjectId();
  Global<Identities>().allNetworkIdentities[netId] = this;
}

// From here on Find throws for this id. The counter does not go back, so the id stays retired.
void NetworkIdentity::OnDestroy() { Global<Identities>().allNetworkIdentities.erase(netId); }

void NetworkBehaviour::OnStart() {
  // Subclasses can rely on this order: server, then local player, then client.
  OnStartServer();
  OnStartLocalPlayer();
  OnStartClient();
}

void NetworkManager::OnStart() {
  if (!SpawnHeroAtStart) return;
  const Transform& place = SpawnPoint->GetTransform();
  Instantiate(PlayerPrefab, {.position = place.Position(), .rotation = place.Rotation()});
}
