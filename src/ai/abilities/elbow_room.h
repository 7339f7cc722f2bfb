#pragma once

#include "platform/data/fields.h"
#include "platform/scene/component.h"

class BlackBoard;
class BoxCollider2D;
class Character;
class CharacterActor;

/// The body of an enemy on foot, which a hero cannot walk through and a dash passes. It also keeps the enemy from
/// standing in the hero or in its fellows: it walks and lunges no further than up to them, and steps aside if it ends
/// inside all the same.
class ElbowRoom : public Component {
 public:
  static constexpr int kExecutionOrder = 5;  // after the brain has set a velocity, before the body moves

  void OnBind() override;
  void OnCreate() override;
  void OnEnable() override;
  void OnPhysicsStep() override;
  void OnDisable() override;

 private:
  /// Finds everyone's place, once in a step.
  static void Arrange();
  /// It would sooner change places with the hero than be pressed into a wall.
  void KeepOff(const CharacterActor& hero);
  void KeepOffFellows(float towardsHero);
  /// Walks no further than so many units towards that side.
  void Halt(float side, float room) const;
  /// Slides a little to that side, unless a wall or a ledge is in the way.
  void StepAside(float side) const;

  float smallestWidth = 2.2f;
  float betweenFellows = 1.5f;
  float queueLength = 9;        // so near the hero, an enemy waits behind the one before it
  float speed = 7;              // at which it steps aside
  bool chargesThrough = false;  // its charge does not end at the hero
  bool yields = true;
  FIELDS(ElbowRoom, smallestWidth, betweenFellows, queueLength, speed, chargesThrough, yields)

  Ref<Character> character;
  Ref<CharacterActor> body;
  Ref<BoxCollider2D> solid;
  Ref<BlackBoard> blackBoard;
  float width = 0;
  size_t place = 0;  // among its fellows, from left to right
};
