#pragma once

#include <string>

#include "platform/core/task.h"
#include "platform/data/asset_ref.h"
#include "platform/data/fields.h"
#include "platform/scene/transform.h"

class FigureRenderer;
class IAgent;
class TrackEntry;
class UnitManager;
struct AnimationEvent;

/// A rune's small flying companion. It keeps near its owner and, when told to, shoots at the nearest enemy.
class MiniPetRunePassive11 : public Component {
 public:
  /// Its shots deal `dmg` times the agent's attack.
  void Initialize(Ref<IAgent> agent, float dmg, Ref<Transform> followPoint);
  void Shot();
  /// The nearest living character of any team, for when the unit manager knows no enemy.
  Ref<IAgent> ScanNearestAgent(const Ref<IAgent>& source) const;

  void Inject(Scope& scope) override;
  void OnFrame() override;

 private:
  void State_Event(TrackEntry& trackEntry, const AnimationEvent& event);
  Task<> ReleaseProjectile();
  void OnCreateProjectile(const Ref<SceneObject>& bullet, const Ref<IAgent>& target);
  void OnComplete(Vec3 position) const;

  Ref<FigureRenderer> _skeleton;
  std::string animationIdle;
  std::string animationAttack;
  std::string attackEvent;
  AssetRef _bulletReference;
  AssetRef _impacReference;
  Ref<Transform> _shotPos;
  float _speedMove = 0;  // the share of the remaining way, per second
  float _speedBullet = 0;
  float detectDistance = 300;
  FIELDS(MiniPetRunePassive11, Named("skeleton", _skeleton), animationIdle, animationAttack, attackEvent,
         Named("bullet", _bulletReference), Named("impact", _impacReference), Named("shotPos", _shotPos),
         Named("speedMove", _speedMove), Named("speedBullet", _speedBullet), detectDistance)

  Ref<UnitManager> _unitManager;
  float _dmgPercent = 0;
  Ref<IAgent> _owner;
  Ref<Transform> _followPoint;
};
