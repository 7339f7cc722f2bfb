#include "combat/boons/ability.h"

#include "platform/scene/transform.h"

// Searches from the agent's transform for the component that counts picks; the agent must not be
// null.
float BoonLevel(const Ref<IAgent>& agent, int boonId) {
  const Ref<IBoonLevels> boons = agent->MyTransform()->GetComponentInChildren<IBoonLevels>();
  return boons ? static_cast<float>(boons->GetActivationCount(boonId)) : 0;
}
