#pragma once

#include <gmock/gmock.h>

#include "combat/actors/hero.h"
#include "movement/body/character_actor.h"
#include "movement/states/character_state_controller.h"
#include "platform/animation/figure_renderer.h"
#include "platform/assets/instantiate.h"
#include "platform/core/clock.h"
#include "platform/input/input.h"
#include "support/physics_test.h"
#include "support/tap_key.h"

/// The shipped sword hero on a floor, played by the keyboard.
class HeroTest : public PhysicsTest {
 protected:
  HeroTest() { Floor(); }

  /// `setUp` runs before any of his hooks but OnBind.
  void Spawn(Vec3 foot = Vec3(0), const std::function<void()>& setUp = {}) {
    hero = Instantiate<Hero>("Hero_Sword", {.position = foot, .active = false});
    body = hero->characterActor;
    machine = hero->characterStateController;
    if (setUp) setUp();
    hero->Owner().SetActive(true);
    hero->GetHeroDataConfiguration().HeroId = 1;
    hero->attributes->Initialize();
    hero->vitals->Initialize();
    Run(0.3);
  }

  void Hold(Control key, double seconds) {
    InputFeed::Press(key);
    Run(seconds);
    InputFeed::Release(key);
  }
  void Tap(Control key) {
    TapKey(key);
    Step(2);
  }

  template <class T>
  T& State() const {
    return *hero->GetComponentInChildren<T>(Inactive::Include);
  }
  StateRole Role() const { return machine->CurrentState->Role(); }
  std::string Clip() const { return hero->skeletonAnimation->figure.AnimationName(); }
  float X() const { return body->Position().x; }
  float Y() const { return body->Position().y; }

  /// Runs for so long and gives the greatest height reached.
  float HighestIn(double seconds) {
    float highest = Y();
    RunUntil([&] { return highest = std::max(highest, Y()), false; }, seconds);
    return highest;
  }
  /// How long he stays in his present state.
  float SecondsInState() {
    const double start = Clock::Time();
    RunUntil([&, role = Role()] { return Role() != role; }, 5);
    return Clock::Time() - start;
  }

  Ref<Hero> hero;
  Ref<CharacterActor> body;
  Ref<CharacterStateController> machine;
};
