#pragma once

#include "config/core/config_constants.h"
#include "meta/notifications/notify_item.h"

class BundleRuntime;
class IAPController;
class IRemoteConfigService;
class MonthlyPackBundleRuntime;

// The offers that open by themselves over the main menu. Each makes sure that it does not come back too soon.

/// How many offers one visit to the menu has shown.
struct BundleShareData {
  bool IsFull() const { return count >= 2; }

  int count = 0;
};

/// An offer that has just become available. It opens once at most.
class NotifyPopupBundle : public Object, public INotifyPopup {
 public:
  NotifyPopupBundle(std::shared_ptr<BundleRuntime> bundleRuntime, int index, std::shared_ptr<BundleShareData> data)
      : bundleRuntime(std::move(bundleRuntime)), index(index), data(std::move(data)) {}
  int Priority() const override { return ConfigConstants::PriorityShowPopupBundle() - index; }
  Task<> Action() override;

 private:
  std::shared_ptr<BundleRuntime> bundleRuntime;
  int index;
  std::shared_ptr<BundleShareData> data;
};

/// The trails of rewards, each once a season.
class NotifyPopupContinuousBundle : public Object, public INotifyPopup {
 public:
  void Inject(Scope& scope) override;
  int Priority() const override { return ConfigConstants::PriorityShowPopupContinuousBundle; }
  Task<> Action() override;

 private:
  Ref<IAPController> offers;
  Ref<IRemoteConfigService> remoteConfig;
};

class NotifyPopupStarterPack : public Object, public INotifyPopup {
 public:
  int Priority() const override { return ConfigConstants::PriorityShow_Starter_Pack(); }
  Task<> Action() override;
};

class NotifyPopupMonthlyPass : public Object, public INotifyPopup {
 public:
  using Bundles = std::vector<std::shared_ptr<MonthlyPackBundleRuntime>>;

  NotifyPopupMonthlyPass(Bundles bundles, std::shared_ptr<BundleShareData> data)
      : bundles(std::move(bundles)), data(std::move(data)) {}
  int Priority() const override;
  Task<> Action() override;

 private:
  Bundles bundles;
  std::shared_ptr<BundleShareData> data;
};

/// Introduces the premium cards, once.
class NotifyPopupCards : public Object, public INotifyPopup {
 public:
  int Priority() const override { return ConfigConstants::PriorityShowPopupCards; }
  Task<> Action() override;
};
