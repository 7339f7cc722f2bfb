#pragma once

#include <string_view>

#include "combat/passives/passive.h"
#include "platform/data/fields.h"
#include "platform/scene/component.h"

/// A passive with an object of its own in the scene. It finds its owner, runs `OnInitialize`, waits a moment and runs
/// `OnApplyPassive`; when it is removed it returns to its pool.
///
/// One whose owner dies during that moment goes back without `OnRemoved`, so whatever `OnInitialize` subscribes to
/// should end with the `RentalToken()`.
class BaseGameplayPassive : public Component, public IPassive {
 public:
  Task<> Initialize(Ref<CharacterActor> actor) override;
  void CancelStart() override;
  void OnRemoved() override;
  void OverwriteStack() override { ++Stack; }
  Ref<Transform> PassiveTransform() const override { return GetTransform(); }

  /// One of its configured numbers.
  virtual float GetValue(std::string_view valueName) const { return 0; }
  /// Its creator calls this after handing over the configuration.
  virtual void OnLoadSuccess() {}

 protected:
  virtual void OnInitialize() {}
  virtual Task<> OnApplyPassive() { return {}; }

 private:
  std::optional<CancelSource> waiting;
};

/// A passive that removes itself when its time has run out.
class DuraionableGameplayPassive : public BaseGameplayPassive {
 public:
  void SetDuration(float seconds) { duration = seconds; }
  void OnUpdate() override;

 protected:
  float duration = 0;
  FIELDS(DuraionableGameplayPassive, duration)
};

ENUM(EPlacementPassive, Head, Center, Bot)

/// Pins a passive's object to the head, middle or feet of its owner.
class BasePassivePlacement : public Component {
 public:
  void Place(Transform& transform, const CharacterActor& actor) const;

  EPlacementPassive position = EPlacementPassive::Head;
  FIELDS(BasePassivePlacement, position)
};
