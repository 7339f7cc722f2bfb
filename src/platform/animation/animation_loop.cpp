/*
 * Runs animation updates in turns: one in the physics phase, then animators and figures,
 * subscribed in that order, in the animation phase.
 */
#include "platform/animation/animation_loop.h"

#include "platform/core/frame_loop.h"
#include "platform/core/global.h"
#include "platform/core/log.h"
#include "platform/scene/component.h"

AnimationLoop::AnimationLoop() {
  for (const Turn turn : {Turn::AnimatorsInPhysics, Turn::Animators, Turn::Figures}) {
    FrameLoop::On(turn == Turn::AnimatorsInPhysics ? Phase::Physics : Phase::Animation).Subscribe(this, [this, turn] {
      turns[static_cast<size_t>(turn)]();
    });
  }
}

void AnimationLoop::Join(Turn turn, Component& component, std::function<void()> update) {
  // The subscription ends with the component's disable token, so a component has to join again
  // after being disabled.
  Global<AnimationLoop>()
      .turns[static_cast<size_t>(turn)]
      .Subscribe(&component, [update = std::move(update)] { Guarded("an animation", update); })
      .Until(component.DisableToken());
}
