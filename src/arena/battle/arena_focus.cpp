#include "arena/fighters/arena_agent_manager.h"
#include "combat/actors/hero.h"
#include "platform/scene/transform.h"

/// Stays halfway between the two heroes. On a screen too narrow for the whole arena, the camera follows it.
class ArenaFocus : public Component {
 public:
  void OnFrame() override {
    const Ref<Hero> player = manager->Player;
    const Ref<Hero> opponent = manager->Opponent;
    if (player && opponent) GetTransform().SetPosition((player->MidPosition() + opponent->MidPosition()) / 2.0f);
  }

 private:
  Ref<ArenaAgentManager> manager;
  FIELDS(ArenaFocus, manager)
};

REGISTER_COMPONENT(ArenaFocus)
