#pragma once

#include <functional>
#include <string>
#include <vector>

#include "platform/core/event.h"
#include "platform/data/fields.h"
#include "platform/scene/component.h"

class Figure;
class FigureRenderer;
class ImpulseSource;
class TrackEntry;
struct AnimationClip;
struct AnimationEvent;

/// Something with a second set of animations.
class IAnimationVariant {
 public:
  virtual ~IAnimationVariant() = default;
  virtual bool IsUsedVariant() const = 0;
  virtual void Switch() = 0;
};

/// Sits beside a character's figure and, while enabled, turns the named events of its clips into typed ones, by which
/// weapons and AI time their hits. Every handler of a figure hears every event of every track.
class AnimationHandler : public Component, public IAnimationVariant {
 public:
  bool IsUsedVariant() const override { return isUsedVariant; }
  void SetUsedVariant(bool used) { isUsedVariant = used; }
  void Switch() override {}

  virtual void HandleEvent(TrackEntry& trackEntry, const AnimationEvent& event);
  virtual void HandleAnimationCompleted(TrackEntry& trackEntry) {}
  virtual void PlayAnimation(int attackIndex) {}
  virtual void PlayAnimation() {}
  virtual const AnimationClip* GetAnimation(int attackIndex) const { return nullptr; }
  /// Whatever the figure's time scale.
  virtual float GetAnimationDurationFor(int index) const { return 0; }
  virtual int GetAnimationCount() const { return 0; }

  void OnBind() override;
  void OnEnable() override;

  Ref<FigureRenderer> skeletonAnimation;  // the first on or below its object, unless set

 protected:
  Figure& GetFigure() const;
  /// Has the reaction run on each clip event that is called as the field `eventName` then says, after those that were
  /// routed before it.
  void Route(const std::string& eventName, std::function<void(TrackEntry&)> reaction);
  void Route(const std::string& eventName, Event<>& notification);

 private:
  FIELDS(AnimationHandler, skeletonAnimation)

  std::vector<std::pair<const std::string*, std::function<void(TrackEntry&)>>> routes;
  bool isUsedVariant = false;
};

/// The moments of an enemy's attacks.
class EnemyAnimationHandler : public AnimationHandler {
 public:
  EnemyAnimationHandler();
  void OnBind() override;

  Event<> OnVibranium;  // after the camera has been shaken
  Event<> OnFall;
  Event<> OnMove;
  Event<> OnDash;
  Event<> OnJump;
  Event<> OnSlam;
  Event<> OnShoot;
  Event<> OnTeleport;

 private:
  std::string vibrationEventName = "vibranium";
  std::string fallEventName = "fall";
  std::string moveEventName = "move";
  std::string jumpEventName = "jump";
  std::string shootEventName = "shoot";
  std::string dashEventName = "dash";
  std::string slamEventName = "slam";
  std::string teleportEventName = "teleport";
  Ref<ImpulseSource> impulseSource;  // that of its own object, unless set
  FIELDS(EnemyAnimationHandler, vibrationEventName, fallEventName, moveEventName, jumpEventName, shootEventName,
         dashEventName, slamEventName, teleportEventName, impulseSource)
};

/// The moments at which a melee attacker steps or rushes forward.
class MeleeAnimationHandler : public AnimationHandler {
 public:
  MeleeAnimationHandler();
  void HandleAnimationCompleted(TrackEntry&) override { OnAnimationCompleted(); }

  Event<> OnMove;
  Event<> OnDash;
  Event<> OnAnimationCompleted;  // of any clip

 private:
  std::string moveEventName = "move";
  std::string dashEventName = "dash";
  FIELDS(MeleeAnimationHandler, moveEventName, dashEventName)
};

/// The moment at which a shot leaves.
class ShootAnimationHandler : public AnimationHandler {
 public:
  ShootAnimationHandler() { Route(shootEventName, OnShoot); }
  void HandleAnimationCompleted(TrackEntry&) override { OnAnimationCompleted(); }

  Event<> OnShoot;
  Event<> OnAnimationCompleted;  // of any clip

 private:
  std::string shootEventName = "shoot";
  FIELDS(ShootAnimationHandler, shootEventName)
};
