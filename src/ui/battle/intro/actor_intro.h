#pragma once

#include "gameplay/battle/enemy_spawn_listener.h"
#include "platform/math/color.h"
#include "ui/framework/windows/base_popup.h"

class Image;
class Label;

/// What an intro shows.
class IActorTimeline {
 public:
  virtual ~IActorTimeline() = default;

  virtual Task<> PlayTimeline() = 0;
  /// `data` is the kind of `ActorIntro` that the timeline is for.
  virtual Task<> SetUI(Arg data) = 0;
};

/// Shows nothing.
class NullTimeline : public IActorTimeline {
 public:
  Task<> PlayTimeline() override { return {}; }
  Task<> SetUI(Arg) override { return {}; }
};

/// Holds the game for a moment while the timeline on its object introduces someone. It cannot be skipped. Its argument
/// is an `ActorIntro`.
class PopupActorIntro : public BasePopup {
 public:
  Task<> Initialize(Args args) override;

 private:
  IActorTimeline& Timeline();
  Task<> DelayToClose();

  float duration = 0;
  FIELDS(PopupActorIntro, duration)

  NullTimeline NullIntro;
  ActorIntro data;
};

/// A boss's name and figure, on a banner in its colour.
class UIActorBossTimeline : public Component, public IActorTimeline {
 public:
  Task<> SetUI(Arg data) override;
  Task<> PlayTimeline() override { return {}; }

  void OnDisable() override;

 private:
  Ref<Label> m_NameTxt;
  Ref<Label> m_Name_Shadow;
  Ref<Label> m_Desc;
  Ref<Transform> m_Holder;
  std::string m_AppearAnimation;
  std::vector<Ref<Image>> replaceImages;
  // These three go by the boss's `colorId`.
  std::vector<Color> colorBackgrounds;
  std::vector<Ref<SceneObject>> backgrounds;
  std::vector<Ref<SceneObject>> backgrounds_mainSlide;
  std::string skeletonEnemy = "UISkeletonEnemy{0}";
  FIELDS(UIActorBossTimeline, m_NameTxt, m_Name_Shadow, m_Desc, m_Holder, m_AppearAnimation, replaceImages,
         colorBackgrounds, backgrounds, backgrounds_mainSlide, skeletonEnemy)

  Ref<SceneObject> skeleton;
};

/// Marks an enemy's figure in a window.
class UISkeletonEnemy : public Component {};
