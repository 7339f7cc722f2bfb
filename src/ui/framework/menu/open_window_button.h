#pragma once

#include <optional>
#include <string>

#include "config/enums/feature.h"
#include "config/quests/quest_types.h"
#include "platform/data/asset_ref.h"
#include "ui/framework/buttons/base_button.h"
#include "ui/framework/menu/menu_entry.h"
#include "ui/framework/windows/ui_base_tab_content.h"

/// How a button asks whether its feature is open: `Strict` toasts a refusal, `Quiet` does not, and `Listed` toasts too
/// but also lets a player in who unlocked the feature before it was switched off.
ENUM(FeatureLock, Strict, Quiet, Listed)

/// What a button needs beside that: the network, or a clock that is synced with the back end. A toast says what fails.
ENUM(ConnectionTest, None, Online, Synced, OnlineAndSynced)

/// Opens a window, or leads to a place, once its tests have passed. In the menu it also comes and goes with its rule.
/// A feature whose button does more derives its own.
class OpenWindowButton : public BaseButtonExtendAction, public IRefresh {
 public:
  void OnClicked() override;
  /// Shows or hides the parent, which is the entry's place.
  Task<> OnRefresh() override;
  void Inject(Scope& injected) override { scope = injected; }

 protected:
  /// Toasts a refusal itself, if it should.
  virtual bool IsUnlocked() const;
  virtual Task<> Open();

  Ref<Scope> scope;

 private:
  Task<> Enter();
  bool IsConnected() const;

  AssetRef screen;
  AssetRef modal;
  std::optional<GotoType> goTo;
  EFeature feature = EFeature::None;
  FeatureLock lock = FeatureLock::Strict;
  ConnectionTest connection = ConnectionTest::None;
  std::string rule;            // a `MenuEntryRule`
  std::string report;          // the name under which analytics hear of a click, if they do
  bool reportsRefused = true;  // also of one that a test stops
  FIELDS(OpenWindowButton, screen, modal, goTo, feature, lock, connection, rule, report, reportsRefused)
};
