#pragma once

#include <algorithm>
#include <array>
#include <memory>
#include <tuple>
#include <unordered_map>
#include <vector>

#include "platform/core/log.h"
#include "platform/core/ref.h"
#include "platform/physics/touch_events.h"
#include "platform/scene/scene_object.h"

/// Turns the pairs of colliders that touch in each step into enter, stay and exit events. A handler may switch off,
/// despawn or destroy anything: each side that heard an enter hears one exit, and a touch that is over before its turn
/// is never announced.
template <class ColliderType>
class TouchTracker {
 public:
  /// A trigger over another collider. `when` is the share of the step that had passed when they met.
  void AddOverlap(ColliderType& trigger, ColliderType& other, float when) {
    found.push_back({{&trigger, &other}, {trigger.Serial(), other.Serial()}, true, when});
  }

  /// Two solids. The contacts and the velocity are as the first sees them.
  void AddCollision(ColliderType& own, ColliderType& other, Vec3 relativeVelocity, std::vector<ContactPoint> contacts) {
    found.push_back({{&own, &other}, {own.Serial(), other.Serial()}, false, 0, relativeVelocity, std::move(contacts)});
  }

  /// Announces what was added since the last call: exits first, then the rest in the order in which they met.
  void Deliver() {
    std::ranges::sort(found, {}, &Touch::Key);
    const size_t count = found.size();
    for (Touch& old : touches) {
      if (old.ended) continue;
      const std::span<Touch> fresh(found.data(), count);
      const auto same = std::ranges::lower_bound(fresh, old.Key(), {}, &Touch::Key);
      if (same != fresh.end() && same->Key() == old.Key()) {
        same->heard = old.heard;
        same->when = 0;
      } else {
        old.when = kParted;
        found.push_back(std::move(old));
      }
    }
    touches.swap(found);
    found.clear();
    std::ranges::stable_sort(touches, {}, &Touch::when);
    for (Touch& touch : touches) touch.when == kParted ? End(touch) : Continue(touch);
  }

  /// For a collider that has just been switched off.
  void EndTouchesOf(uint64_t serial) {
    for (Touch& touch : touches) {
      if (touch.serials[0] == serial || touch.serials[1] == serial) End(touch);
    }
  }

  TouchEvents<ColliderType>& EventsOf(SceneObject& object) {
    const CancelToken destroyed = object.DestroyToken();
    if (destroyed.IsCancelled()) return unheard;
    Observed& entry = observed[&object];
    if (!entry.events) {
      entry = {std::make_shared<TouchEvents<ColliderType>>(),
               destroyed.OnCancel([this, &object] { observed.erase(&object); })};
    }
    return *entry.events;
  }

 private:
  enum class Stage { Enter, Stay, Exit };
  static constexpr float kParted = -1;

  struct Touch {
    std::array<Ref<ColliderType>, 2> colliders;
    std::array<uint64_t, 2> serials;
    bool isTrigger;
    float when;
    Vec3 relativeVelocity{0};
    std::vector<ContactPoint> contacts;
    std::array<bool, 2> heard{};
    bool ended = false;

    std::tuple<uint64_t, uint64_t, bool> Key() const { return {serials[0], serials[1], isTrigger}; }
  };

  struct Observed {
    std::shared_ptr<TouchEvents<ColliderType>> events;
    CancelRegistration forgetting;
  };

  void Continue(Touch& touch) {
    if (touch.ended) return;
    if (!touch.colliders[0]->CanTouch(*touch.colliders[1])) return End(touch);
    const Stage stage = touch.heard[0] ? Stage::Stay : Stage::Enter;
    const bool oneSided = touch.colliders[0]->listensOnly;
    touch.heard[0] = true;
    Tell(touch, 0, stage);

    // A shot that vanishes on impact has still hit what it met.
    const bool otherIsThere = touch.colliders[1] && touch.colliders[1]->Serial() == touch.serials[1];
    if (oneSided || !otherIsThere || (touch.ended && stage == Stage::Stay)) return;
    touch.heard[1] = true;
    Tell(touch, 1, stage);
    if (touch.ended) End(touch);
  }

  void End(Touch& touch) {
    touch.ended = true;
    for (const int side : {0, 1}) {
      if (std::exchange(touch.heard[side], false)) Tell(touch, side, Stage::Exit);
    }
  }

  void Tell(const Touch& touch, int side, Stage stage) {
    ColliderType* own = touch.colliders[side].Get();
    if (!own) return;
    const SceneObject* object = own->listensOnly ? nullptr : &own->Owner();
    const SceneObject* carrier = object && &own->Carrier() != object ? &own->Carrier() : nullptr;
    Raise(*own, touch, side, stage);
    for (const SceneObject* listener : {object, carrier}) {
      const auto entry = listener ? observed.find(listener) : observed.end();
      if (entry == observed.end()) continue;
      const auto events = entry->second.events;  // A handler may destroy the listener.
      Raise(*events, touch, side, stage);
    }
  }

  static void Raise(TouchEvents<ColliderType>& events, const Touch& touch, int side, Stage stage) {
    ColliderType* own = touch.colliders[side].Get();
    ColliderType* other = touch.colliders[1 - side].Get();
    if (!own || !other) return;
    const auto pick = [&](auto& enter, auto& stay, auto& exit) -> auto& {
      return stage == Stage::Enter ? enter : stage == Stage::Stay ? stay : exit;
    };
    if (touch.isTrigger) {
      auto& event = pick(events.OnTriggerEnter, events.OnTriggerStay, events.OnTriggerExit);
      return Guarded("a trigger's handler", [&] { event(*other); });
    }
    Collision<ColliderType> collision{*own, *other, side == 0 ? touch.relativeVelocity : -touch.relativeVelocity};
    if (stage != Stage::Exit) collision.contacts = touch.contacts;
    for (ContactPoint& contact : collision.contacts) {
      if (side == 1) contact.normal = -contact.normal;
      contact.pointVelocity = other->GetPointVelocity(contact.point);
    }
    auto& event = pick(events.OnCollisionEnter, events.OnCollisionStay, events.OnCollisionExit);
    Guarded("a collision's handler", [&] { event(collision); });
  }

  std::vector<Touch> touches;
  std::vector<Touch> found;
  std::unordered_map<const SceneObject*, Observed> observed;
  TouchEvents<ColliderType> unheard;  // of objects that are being destroyed
};
