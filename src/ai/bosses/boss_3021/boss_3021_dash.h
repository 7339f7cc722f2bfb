#pragma once

#include <functional>
#include <memory>

#include "ai/abilities/action_parameters.h"
#include "config/enemies/boss_configs.h"
#include "platform/core/task.h"
#include "platform/data/asset_ref.h"
#include "platform/scene/component.h"

class BoundHelper;
class Character;
class CharacterActor;

/// Where the Blank Queen and her knight dash to, and how. Their actions call and await it.
class Enemy3021Dash : public Component {
 public:
  void OnBind() override;

  /// Has their hit boxes hurt by their attack with that bonus on top.
  void SetupDamage(float Enemy3021Config::* bonus) const;
  /// Slows down towards the end. Cancellation ends it quietly. `isInterrupted` is asked with the share of the time.
  Task<> ProcessDash(float duration, Vec3 dashPosition, CancelToken token,
                     std::function<bool(float)> isInterrupted = {}, std::function<void()> onInterrupted = {}) const;
  Task<> ProcessDashWithSpeed(float speed, Vec3 dashPosition, CancelToken token) const;
  float DistanceToDashPoint(Vec3 targetPosition) const;

  // Points on the floor.

  Vec3 CalculateGroundPoint() const;
  bool IsLeftBound(Vec3 targetPosition) const;
  /// Beside the wall that is away from the hero.
  Vec3 CalculateMapCorner(bool isHeroOnLeft, float distanceToWall) const;
  /// The point so far to the right of the target, or to its left if that lies outside the room. Negative for the
  /// reverse.
  Vec3 CalculateDistanceTarget(Vec3 targetPosition, float distanceToTarget) const;

  /// Announces where they will appear, and waits for that.
  Task<> SpawnAppearFx(Vec3 position, CancelToken token) const;

 private:
  Ref<CharacterActor> _characterActor;
  Ref<Character> _character;
  Ref<BoundHelper> _boundHelper;
  std::shared_ptr<const Enemy3021Config> config;
  bool isAppearBeforeDash = false;
  AssetRef appearFx;
  float delayForFx = 0;
  FIELDS(Enemy3021Dash, config, isAppearBeforeDash, appearFx, delayForFx)
};

/// Puts her where a `TeleportParameter` says.
class Enemy3021Teleport : public Component {
 public:
  void OnBind() override;
  /// It may end after this returns.
  void Process(const IActionParam& param, CancelToken cancellationToken);

 private:
  Task<> PerformTeleport(Vec3 resultParam);

  Ref<CharacterActor> _characterActor;
  Ref<BoundHelper> boundHelper;
  bool useAppearFx = false;
  AssetRef appearFx;
  float delayForFx = 0;
  FIELDS(Enemy3021Teleport, useAppearFx, appearFx, delayForFx)
};
