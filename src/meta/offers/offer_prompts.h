#pragma once

#include "app/notifications/notify_item.h"
#include "config/core/config_constants.h"

class BundleRuntime;
class IAPController;
class IRemoteConfigService;
class MonthlyPackBundleRuntime;

/// How many offers have popped up since the menu came in. Two are enough.
struct BundleShareData {
  static constexpr int kMost = 2;
  int count = 0;
};

/// Opens an offer's popup, once in its life and only if its row asks for it.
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

/// Opens the popup of each trail that is on show, once in a season.
class NotifyPopupContinuousBundle : public Object, public INotifyPopup {
 public:
  int Priority() const override { return ConfigConstants::PriorityShowPopupContinuousBundle; }
  Task<> Action() override;
  void Inject(Scope& scope) override;

 private:
  Ref<IAPController> iapController;
  Ref<IRemoteConfigService> remoteConfig;
};

/// Opens the starter packs, at long intervals.
class NotifyPopupStarterPack : public Object, public INotifyPopup {
 public:
  int Priority() const override { return ConfigConstants::PriorityShow_Starter_Pack(); }
  Task<> Action() override;
};

/// Opens the monthly packs.
class NotifyPopupMonthlyPass : public Object, public INotifyPopup {
 public:
  NotifyPopupMonthlyPass(std::vector<std::shared_ptr<MonthlyPackBundleRuntime>> bundles,
                         std::shared_ptr<BundleShareData> data)
      : bundles(std::move(bundles)), data(std::move(data)) {}
  int Priority() const override;
  Task<> Action() override;

 private:
  std::vector<std::shared_ptr<MonthlyPackBundleRuntime>> bundles;
  std::shared_ptr<BundleShareData> data;
};

/// Opens the gift of the first purchase, at long intervals, until it was claimed.
class NotifyPopupFirstPurchase : public Object, public INotifyPopup {
 public:
  explicit NotifyPopupFirstPurchase(Ref<IRemoteConfigService> remoteConfig) : remoteConfig(std::move(remoteConfig)) {}
  int Priority() const override { return ConfigConstants::PriorityShow_First_Purchase(); }
  Task<> Action() override;

 private:
  Ref<IRemoteConfigService> remoteConfig;
};
