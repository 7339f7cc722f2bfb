#pragma once

#include <string>
#include <vector>

#include "platform/core/event.h"
#include "platform/data/fields.h"
#include "platform/scene/component.h"

class BaseEnemy;
class BoxCollider2D;
class CameraController;
class Hero;

/// A scene in which to try a hero without a battle around him: his skill is always ready, and the dummies never fall.
class TrainingGround : public Component {
 public:
  static constexpr int kExecutionOrder = -1;  // the hero has his health before his bar first reads it

  /// A swing has met a dummy.
  Event<> hit;

  void OnStart() override;
  void OnPhysicsStep() override;

 private:
  Ref<Hero> hero;
  int heroId = 0;
  std::vector<Ref<BaseEnemy>> dummies;
  Ref<CameraController> camera;
  Ref<BoxCollider2D> bound;
  AssetRef hud;
  std::string music;
  std::shared_ptr<Scope> scope;  // the pools need one, though it has nothing to give
  FIELDS(TrainingGround, hero, heroId, dummies, camera, bound, hud, music)
};
