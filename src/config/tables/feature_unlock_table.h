#pragma once

#include <string>
#include <vector>

#include "config/core/table.h"
#include "config/enums/feature.h"
#include "config/enums/tutorial_types.h"
#include "platform/data/stable_list.h"

/// What the player must reach: an account level, a world (from 1) and a room, or nothing.
struct UnlockFunction {
  std::string Localized() const;

  EUnlockFunction Type = EUnlockFunction::Level_Account;
  std::vector<std::string> Params;
  FIELDS(UnlockFunction, Type, Params)
};

/// When one feature opens, and how that is announced.
struct FeatureRequirementUnlock {
  /// What a player who finds it locked is told.
  std::string Localized() const;

  EFeature ownGroupFeature = EFeature::None;  // a feature whose requirement must be met as well
  EFeature feature = EFeature::None;
  UnlockFunction unlockFunction;
  bool show_popup = false;
  bool is_active = false;  // otherwise it stays closed, as "coming soon"
  bool is_show_menu_not_unlock = false;
  EFeature flyTo = EFeature::None;  // whose menu button the announcement points to
  FIELDS(FeatureRequirementUnlock, ownGroupFeature, feature, unlockFunction, show_popup, is_active,
         is_show_menu_not_unlock, flyTo)
};

/// Features that open only once the first of them has.
struct FeatureUnlockGroup {
  /// Appends a row when the group has none for the feature.
  FeatureRequirementUnlock& GetOrCreate(EFeature feature);

  EFeatureGroup Group = EFeatureGroup::Campaign;
  StableList<FeatureRequirementUnlock> Features;
  FIELDS(FeatureUnlockGroup, Named("feature_group", Group), Named("features", Features))
};

/// A group as a spreadsheet holds it: parallel lists, with flags as 0 or 1 and a feature's values separated by ';'.
struct FeatureUnlockConfigCsv {
  /// Throws on an unknown name, or when a list is short.
  FeatureUnlockGroup ToGroup() const;

  std::string feature_group;
  std::vector<EFeature> features;
  std::vector<EUnlockFunction> unlock_type;
  std::vector<std::string> params;
  std::vector<int> show_popup;
  std::vector<int> is_active;
  std::vector<int> is_show_menu_not_unlock;
  std::vector<EFeature> flyTo;
  FIELDS(FeatureUnlockConfigCsv, feature_group, features, unlock_type, params, show_popup, is_active,
         is_show_menu_not_unlock, flyTo)
};

/// What a tutorial step waits for.
struct FeatureTutorialAction {
  ETutorialAction Type = ETutorialAction::Click;
  std::string Params;
  FIELDS(FeatureTutorialAction, Type, Params)
};

/// One thing that a tutorial points at.
struct FeatureTutorialStep {
  int Step = 0;
  std::string Target_GameObject;  // its name in the view that asks for the step
  FeatureTutorialAction Action;
  ETutorialType Type = ETutorialType::Soft;
  FIELDS(FeatureTutorialStep, Step, Target_GameObject, Action, Type)
};

/// A tutorial of the menus.
struct FeatureTutorialData {
  int Priority = 0;          // the lowest runs first
  bool Active_Menu = false;  // the main menu starts it
  bool Active = false;
  ETutorialCategory Feature = ETutorialCategory::Battle;
  std::vector<FeatureTutorialStep> Steps;
  FIELDS(FeatureTutorialData, Priority, Active_Menu, Active, Feature, Steps)
};

/// What opens each feature, and the tutorials that introduce them.
class FeatureUnlockScriptableObject : public BaseDatabaseScriptableObject {
 public:
  void Init() override;
  void CheckRules(TableRules& rules) const override;

  /// Null when the feature has no row.
  const FeatureRequirementUnlock* GetFeatureRequirement(EFeature featureUnlock) const {
    return _cacheFeature.Find(featureUnlock);
  }

  std::vector<FeatureUnlockGroup> FeatureUnlocks;
  std::vector<FeatureRequirementUnlock> CacheFeatureUnlocks;  // the groups' rows, unless the asset lists its own
  std::vector<FeatureTutorialData> Tutorials;

 private:
  void AfterLoad();

  RowIndex<EFeature, FeatureRequirementUnlock> _cacheFeature{Duplicates::Reject};
  FIELDS(FeatureUnlockScriptableObject, FeatureUnlocks, CacheFeatureUnlocks, Tutorials)
};
