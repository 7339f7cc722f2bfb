/*
 * Plays a hero's entrance once on a banner and then loops his idle animation; a separate button
 * writes the hero openings to the log. The flag isPlayFinish decides between entrance and idle
 * each time the art is enabled.
 */
#include "meta/summons/hero_openings.h"
#include "platform/animation/figure_graphic.h"
#include "ui/framework/buttons/base_button.h"
#include "ui/framework/widgets/show.h"

/// The hero of a banner makes an entrance when he first shows, and then only stands there.
class CovernantOfEliteTimelineGacha : public Component {
 public:
  // Tracks are cleared first, so the chosen animation starts from an empty figure. The effects
  // accompany the entrance alone and are hidden when it completes.
  void OnEnable() override {
    _skeleton->figure.ClearTracks();
    ShowPart(_fx, !isPlayFinish);
    if (isPlayFinish) return Stand();
    _skeleton->figure.SetAnimation(0, _appear, false).completed.Subscribe(this, [this] {
      isPlayFinish = true;
      ShowPart(_fx, false);
      Stand();
    });
  }
  // An entrance cut short counts as played, so the next enable goes straight to the idle loop.
  void OnDisable() override { isPlayFinish = true; }

 private:
  void Stand() { _skeleton->figure.SetAnimation(0, _idle, true); }

  Ref<SceneObject> _fx;
  Ref<FigureGraphic> _skeleton;
  std::string _appear;
  std::string _idle;
  FIELDS(CovernantOfEliteTimelineGacha, _fx, _skeleton, _appear, _idle)
  bool isPlayFinish = false;
};

/// For developers. It hides itself.
class CheatLogBannerHero : public BaseButtonExtendAction {
 public:
  void OnCreate() override { Owner().SetActive(false); }
  void OnClicked() override { LogHeroOpenings(); }

 private:
  FIELDS(CheatLogBannerHero)
};

REGISTER_COMPONENT(CovernantOfEliteTimelineGacha)
REGISTER_COMPONENT(CheatLogBannerHero)
