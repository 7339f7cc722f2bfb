#pragma once

#include "platform/data/fields.h"
#include "platform/draw/sprite.h"
#include "platform/math/vector.h"
#include "platform/scene/component.h"

class Collider2D;
class Rigidbody2D;
class SpriteRenderer;

/// A dropped reward. It is tossed, comes to rest, and flies to the hero when the room's rewards are collected.
class ObjectOrb : public Component {
 public:
  using Arrival = std::function<void(ObjectOrb&)>;

  /// An index that `sprites` lacks leaves the picture as it is.
  void Drop(int indexSprite);
  void Drop(const Sprite& picture);
  void DropComplete();
  /// `onArrived` runs in every frame from its arrival until it is switched off.
  void DoCollect(Vec3 from, Ref<Transform> flyTo, Arrival onArrived);

  void OnEnable() override;
  void OnFrame() override;
  void OnDisable() override;

 private:
  void Toss();
  void StopLandingCheck();

  Ref<SpriteRenderer> sprite;
  std::vector<Sprite> sprites;
  Ref<Rigidbody2D> rb;
  Ref<Collider2D> box;
  Vec2 force{0};  // the weakest and the strongest toss
  float speedCollect = 10;
  Vec3 fromScale{0.1f};
  FIELDS(ObjectOrb, sprite, sprites, rb, box, force, speedCollect, fromScale)

  Ref<Transform> target;
  Vec3 startPoint{0};
  Vec3 rd{0};  // bends the flight
  Arrival arrival;
  bool isStart = false;
  bool _canCheckDrop = false;
  CancelSource _cancellationCheckDrop;
  float t = 0;  // of the flight, from 0 to 1
  float a = 0;  // how much it has sped up
};
