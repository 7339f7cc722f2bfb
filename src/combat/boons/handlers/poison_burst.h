#pragma once

#include "combat/vitals/agent.h"
#include "platform/core/task.h"
#include "platform/physics/layer_mask.h"

class Character;
class PoisonCloudBoon;

/// Poison bursts from a body: it hurts everyone around on these layers but its source, and leaves a cloud.
Task<> BurstIntoPoison(Ref<Character> body, Ref<IAgent> source, std::shared_ptr<const PoisonCloudBoon> boon,
                       LayerMask layers);
