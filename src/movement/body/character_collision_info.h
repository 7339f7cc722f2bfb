/*
 * Keeps a character's latest ground, wall and head contacts as plain values. The three groups can
 * be cleared separately, so one can be found afresh while the others stand, or all together.
 * Ground details have both 2D and 3D references, and the edge fields are cleared with them.
 */
#pragma once

#include "movement/physics/contact.h"

class Rigidbody2D;
class Rigidbody3D;

/// What a character is standing on, and what it is pressed against.
struct CharacterCollisionInfo {
  void Reset() { *this = {}; }
  // Each ground field is listed by hand, so a new one must be added here too. `Reset` needs no
  // such care, as it takes every field's default.
  void ResetGroundInfo() {
    groundContactPoint = groundContactNormal = groundStableNormal = Vec3(0);
    groundSlopeAngle = edgeAngle = 0;
    isOnEdge = false;
    groundObject = nullptr;
    groundLayer = 0;
    groundCollider3D = nullptr;
    groundCollider2D = nullptr;
    groundRigidbody3D = nullptr;
    groundRigidbody2D = nullptr;
  }
  void ResetWallInfo() { std::tie(wallCollision, wallContact, wallAngle) = std::tuple(false, Contact(), 0.0f); }
  void ResetHeadInfo() { std::tie(headCollision, headContact, headAngle) = std::tuple(false, Contact(), 0.0f); }

  Vec3 groundContactPoint{0};
  Vec3 groundContactNormal{0};
  Vec3 groundStableNormal{0};  // at a rim, that of the face which can be stood on
  float groundSlopeAngle = 0;

  bool headCollision = false;
  Contact headContact;
  float headAngle = 0;

  bool wallCollision = false;
  Contact wallContact;
  float wallAngle = 0;

  bool isOnEdge = false;
  float edgeAngle = 0;

  Ref<SceneObject> groundObject;
  int groundLayer = 0;
  Ref<Collider3D> groundCollider3D;
  Ref<Collider2D> groundCollider2D;
  Ref<Rigidbody3D> groundRigidbody3D;
  Ref<Rigidbody2D> groundRigidbody2D;
};
