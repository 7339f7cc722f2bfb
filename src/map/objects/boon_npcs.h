#pragma once

#include "platform/core/task.h"
#include "platform/data/fields.h"
#include "platform/scene/component.h"

class BoxCollider2D;

/// A figure with a gift. A room in which a run resumes hides it, because the gift has been taken.
class IBoonNPC {
 public:
  virtual ~IBoonNPC() = default;
  virtual SceneObject& BoonNPC() const = 0;
};

/// One that makes its offer at the hero's first touch.
class TouchNpc : public Component, public IBoonNPC {
 public:
  SceneObject& BoonNPC() const override { return Owner(); }
  void OnEnable() override;

 protected:
  virtual void Offer() = 0;

  bool canTriger = true;
};

/// The gold mine's wheel. It waits a moment after it appears, so that it is seen before it is touched.
class GoldMineLuckyTrigger : public TouchNpc {
 public:
  void OnEnable() override;

 private:
  void Offer() override;

  Ref<BoxCollider2D> collider2D;
  float delay = 1;
  FIELDS(GoldMineLuckyTrigger, collider2D, delay)
};

/// Offers a boon for watching an ad.
class LuckyBoon : public TouchNpc {
  void Offer() override;
};

/// The angel, who offers a boon or healing.
class RewardAngeRoom : public TouchNpc {
 public:
  /// Lets it make one more offer, after which the callback runs.
  void ActiveAndAssignCallback(std::function<void()> callback);

 private:
  void Offer() override;

  std::function<void()> Callback;
};
