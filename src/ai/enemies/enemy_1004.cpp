#include "ai/abilities/death_blast.h"
#include "ai/enemies/enemy_1002.h"
#include "config/enemies/enemy_configs.h"

// The powder imp butts with its head, and blows up when it has died.

class AI1004MeleeAction : public AI1002MeleeAction {};
REGISTER_TYPE(AI1004MeleeAction)

class AI1004Death : public AIExplodingDeath {};
REGISTER_TYPE(AI1004Death)

class Enemy1004Explosion : public TunedDeathBlast<Enemy1004Config> {};
REGISTER_COMPONENT(Enemy1004Explosion)
