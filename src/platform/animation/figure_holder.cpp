/*
 * Sets a figure up from its component's fields, then starts its clips and its updates each time it
 * is run.
 */
#include "platform/animation/figure_holder.h"

#include "platform/animation/animation_loop.h"
#include "platform/core/clock.h"
#include "platform/scene/component.h"

void FigureHolder::SetUpFigure(Component& self) {
  figure.stage = stage ? stage : self.Owner();
  figure.timeScale = timeScale;
  if (flip) figure.scale.x = -1;
  if (rig) figure.SetRig(rig);
  // After the rig, which puts on its own skins.
  if (!skins.empty()) figure.SetSkins(skins);
  for (const std::string& clip : play) figure.GetRig().GetClip(clip);  // so that the asset checks find a wrong name
}

void FigureHolder::RunFigure(Component& self) {
  AnimationLoop::Join(AnimationLoop::Turn::Figures, self,
                      [this] { figure.Update(unscaledTime ? Clock::UnscaledDeltaTime() : Clock::DeltaTime()); });
  // Starts the list over: the first clip finds the track empty and plays at once, and the others
  // queue.
  if (!play.empty()) figure.ClearTrack(0);
  for (const std::string& name : play) {
    if (const AnimationClip* clip = figure.FindClip(name)) figure.AddAnimation(0, *clip, clip->loop);
  }
}
