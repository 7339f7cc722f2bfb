#pragma once

#include <set>

#include "meta/unlocks/unlock_processors.h"
#include "platform/core/event.h"
#include "ui/framework/features/ui_button_feature.h"

class FeatureUnlockScriptableObject;

/// Tells whether the player meets an unlock rule.
class IUnlockFunctionService : public IFeatureRequirementCheck {
 public:
  virtual bool Validate(const UnlockFunction& function) = 0;
  using IFeatureRequirementCheck::Validate;
};

/// Opens the features of the menus as the player progresses. One that announces itself is only queued here, and opens
/// when the player has seen its popup.
class UnlockFunctionService : public Component, public IUnlockFunctionService {
 public:
  bool Validate(const UnlockFunction& function) override { return _container.Validate(function); }
  /// It is active, and both its owner's rule and its own hold. False until the table is loaded.
  bool Validate(const FeatureRequirementUnlock& rule) override;

  /// Opens or queues every feature that has become due.
  void OnNotifyFeatures();
  void EnQueue(EFeature feature);
  /// Locks the features whose rules no longer hold, and tells whether there were any. Those that purchases open stay.
  /// It does not save.
  bool LockUnmetFeatures();
  void Dispose() { disposable.Clear(); }

  void OnStart() override { SetUp().Forget(); }

 private:
  Task<> SetUp();
  void OnReloadData() { _queueFeatureUnlock.clear(); }
  bool IsRuleMet(EFeature feature);
  void OpenSilently(EFeature feature);

  FIELDS(UnlockFunctionService)

  UnlockFuntionProcessorContainer _container;
  std::set<EFeature> _queueFeatureUnlock;  // whose announcements have not finished
  Ref<FeatureUnlockScriptableObject> _data;
  Subscriptions disposable;
};
