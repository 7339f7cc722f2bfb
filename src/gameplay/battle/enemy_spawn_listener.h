#pragma once

#include "config/tables/actor_information_table.h"
#include "platform/core/task.h"
#include "platform/scene/component.h"

class BaseEnemy;
class BattleData;
class BattleManager;
class IAgent;

/// The argument of an intro popup.
struct ActorIntro {
  std::function<void()> callback;  // when it closes; may be empty
};

struct ActorBossIntro : ActorIntro {
  ActorInformationData information;
};

/// Introduces a main boss of the campaign or of a raid, once nothing else holds the player's attention.
class EnemySpawnListener : public Component {
 public:
  void Inject(Scope& scope) override;
  void OnStart() override;

 private:
  void OnListenerEnemySpawn(const Ref<IAgent>& agent);
  Task<> DelayBoon(Ref<BaseEnemy> enemy, ActorInformationData data);

  Ref<BattleData> battleData;
  Ref<BattleManager> battleManager;
  std::string popup_intro = "ActorIntro/PopupActorIntro_Boss.prefab";
  FIELDS(EnemySpawnListener, popup_intro)
};
