/*
 * Turns spreadsheet groups into unlock rows, flattens the groups into one list and indexes that
 * list by feature. `AfterLoad` has to fill `CacheFeatureUnlocks` before `Init` builds the index
 * from it, and `CheckRules` needs both done.
 */
#include "config/tables/feature_unlock_table.h"

#include <algorithm>

#include "config/core/localize_utils.h"
#include "config/core/row_queries.h"
#include "config/core/table_rules.h"
#include "platform/text/strings.h"

REGISTER_TYPE(FeatureUnlockScriptableObject)

namespace {

// A type other than the two named here must have no Params. For `Clear_Campaign`, "3" and "5"
// pass, while "3" alone fails on the count.
bool HasItsNumbers(const UnlockFunction& function) {
  size_t needed = 0;
  if (function.Type == EUnlockFunction::Level_Account) needed = 1;
  if (function.Type == EUnlockFunction::Clear_Campaign) needed = 2;
  return function.Params.size() == needed &&
         std::ranges::all_of(function.Params, [](const auto& text) { return TryParse<int>(text).has_value(); });
}

}  // namespace

std::string UnlockFunction::Localized() const {
  // The key contains the enumerator's name, so renaming one also changes the text that is looked
  // up.
  return LocalizeUtils::GetLocalizeCommon("feature_unlock_requirement_" + EnumLowerName(Type), Params);
}

std::string FeatureRequirementUnlock::Localized() const {
  return is_active ? unlockFunction.Localized() : LocalizeUtils::CommingSoon();
}

FeatureRequirementUnlock& FeatureUnlockGroup::GetOrCreate(EFeature feature) {
  return FindOrAddRow(Features, &FeatureRequirementUnlock::feature, feature);
}

FeatureUnlockGroup FeatureUnlockConfigCsv::ToGroup() const {
  FeatureUnlockGroup group{ParseEnum<EFeatureGroup>(feature_group).value()};
  for (size_t index = 0; index < features.size(); ++index) {
    // A feature listed twice gets one row, and its later entry overwrites the earlier one.
    FeatureRequirementUnlock& row = group.GetOrCreate(features[index]);
    row.unlockFunction = {unlock_type.at(index), Strings::SplitNonEmpty(params.at(index), ";")};
    // Any number but 1 counts as false in these flags.
    row.show_popup = show_popup.at(index) == 1;
    row.is_active = is_active.at(index) == 1;
    row.is_show_menu_not_unlock = is_show_menu_not_unlock.at(index) == 1;
    row.flyTo = flyTo.at(index);
  }
  return group;
}

void FeatureUnlockScriptableObject::AfterLoad() {
  // A list of the asset's own wins over the groups. The test also keeps a second call from
  // appending the rows again.
  if (!CacheFeatureUnlocks.empty()) return;
  for (const FeatureUnlockGroup& group : FeatureUnlocks) {
    // These are copies, so a later change to a group does not reach the index.
    CacheFeatureUnlocks.insert(CacheFeatureUnlocks.end(), group.Features.begin(), group.Features.end());
  }
}

void FeatureUnlockScriptableObject::Init() {
  _cacheFeature.Build(CacheFeatureUnlocks, &FeatureRequirementUnlock::feature);
}

void FeatureUnlockScriptableObject::CheckRules(TableRules& rules) const {
  for (const FeatureUnlockGroup& group : FeatureUnlocks) rules.Covers(EnumName(group.Group), group.Features, 1);
  for (const EFeature feature : EnumValues<EFeature>()) {
    // `None` and the values below it are exempt.
    rules.Require(feature <= EFeature::None || _cacheFeature.Contains(feature), "{} has no row", feature);
  }
  for (const FeatureRequirementUnlock& row : CacheFeatureUnlocks) {
    rules.Require(HasItsNumbers(row.unlockFunction), "the Params of {} do not fit its Type", row.feature);
  }
  // The size comes from the enum, so a new category raises what is asked of this list.
  rules.Covers("Tutorials", Tutorials, EnumValues<ETutorialCategory>().size());
  rules.Unique("Tutorials", Tutorials, &FeatureTutorialData::Feature);
  for (const FeatureTutorialData& tutorial : Tutorials) {
    rules.Covers(EnumName(tutorial.Feature), tutorial.Steps, 1);
    rules.Numbered(EnumName(tutorial.Feature), tutorial.Steps, &FeatureTutorialStep::Step);
  }
}
