#pragma once

#include "foundation/layers.h"
#include "platform/data/fields.h"
#include "platform/math/rect.h"
#include "platform/scene/component.h"

class Character;
class CharacterActor;

/// The base of the components that carry out an enemy's abilities. It measures the room at each spawn, and keeps points
/// inside it.
class EnemyActionBase : public Component {
 public:
  void OnBind() override;
  void OnStart() override;

  /// Without two walls and a floor it keeps the box that it had. Without a ceiling the box reaches as far above the
  /// enemy's middle as below.
  virtual void SetupBounds();
  /// Under a ceiling it leaves room for the upper half of the body; without one there is no upper limit.
  virtual Vec3 LimitedToMapBound(float xAxis, float yAxis) const;
  virtual Vec3 LimitedToMapBound(Vec3 targetPosition) const {
    return LimitedToMapBound(targetPosition.x, targetPosition.y);
  }
  /// On the floor.
  virtual Vec3 LimitedToMapBound(float xAxis) const;
  bool IsInBounds(Vec3 position) const { return _mapBound.Contains(position); }
  bool IsOnLeftSide(Vec3 target) const { return target.x <= _mapBound.center.x; }
  const Bounds& MapBound() const { return _mapBound; }

  /// Cancelled when the enemy dies, goes back to its pool or is destroyed.
  CancelToken AgentCancelToken() const;

  LayerMask mapBoundHitFilter = Layers::WallMask;
  float rayCheckBoundDistance = 500;
  FIELDS(EnemyActionBase, mapBoundHitFilter, rayCheckBoundDistance)

 protected:
  Ref<CharacterActor> _characterActor;
  Ref<Character> _character;
  Bounds _mapBound;
  int _topHitCount = 0;
};
