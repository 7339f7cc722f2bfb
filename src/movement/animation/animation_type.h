#pragma once

#include <string>

#include "platform/data/enum.h"

/// The kinds of animation that code asks for. Each is named like its clip in every rig, and data stores the numbers.
ENUM(AnimationType, air_attack_0, air_attack_1, air_attack_2, appear, attack_0, attack_1, attack_2, dash, dash_air, die,
     hurt, idle, jump_end, jump_middle, jump_start, jump_start_double, move, revive, walk, attack_0_1, attack_0_2,
     attack_1_1, attack_1_2, attack_1_0, active_skill, attack_2_1, attack_2_2, attack_3, air_attack_3, attack_0_0,
     attack_3_1, attack_3_2, attack_0_3, attack_3_3, attack_1_3, stun, attack_0_4)

namespace AnimationNameExtension {

/// The name of the kind's clip. Throws std::out_of_range for a value that is no kind.
std::string GetString(AnimationType animationType);

}  // namespace AnimationNameExtension
