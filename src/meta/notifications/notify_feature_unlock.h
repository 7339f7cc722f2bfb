#pragma once

#include "config/enums/feature.h"
#include "meta/notifications/notify_item.h"

class IMainMenuScreen;
class UIButtonFeature;

/// Announces a feature. It opens when the player closes the popup, and its icon then flies to its button in the menu.
class NotifyFeatureUnlock : public Object, public INotifyPopup {
 public:
  NotifyFeatureUnlock(EFeature feature, std::function<void()> callbackEnd)
      : featureUnlock(feature), callbackEnd(std::move(callbackEnd)) {}

  int Priority() const override;
  Task<> Action() override;

 private:
  Task<> Unlock();
  Task<> FlyIcon(Ref<IMainMenuScreen> menu, Ref<UIButtonFeature> button);

  EFeature featureUnlock;
  std::function<void()> callbackEnd;
};
