/*
 * Keeps one rule per tutorial category, made of a feature and a due check, and tells whether that
 * tutorial should start now. Rules arrive through Register, which the TUTORIAL macro calls during
 * static initialization. IsTrigger then weighs a rule against the tutorial's table row and the
 * player's record.
 */
#include "ui/framework/tutorials/tutorial_rules.h"

#include <map>
#include <stdexcept>

#include "config/core/config_utils.h"
#include "config/tables/feature_unlock_table.h"
#include "domain/player/player_data.h"
#include "domain/records/feature_tutorial_record.h"
#include "ui/framework/features/feature_checks.h"

namespace {

struct Rule {
  EFeature feature = EFeature::None;
  bool (*isDue)() = nullptr;
};

// The map is a local static, so it is built on first use. Register runs from the static
// initializers of other files, whose order is not fixed, and could otherwise reach a map that is
// not yet constructed.
std::map<ETutorialCategory, Rule>& Rules() {
  static std::map<ETutorialCategory, Rule> rules;
  return rules;
}

const FeatureTutorialData* FindRowOf(ETutorialCategory category) {
  return FindRow(ConfigUtils::GetDatabase<FeatureUnlockScriptableObject>()->Tutorials, &FeatureTutorialData::Feature,
                 category);
}

}  // namespace

bool FeatureTutorialTrigger::Register(ETutorialCategory category, EFeature feature, bool (*isDue)()) {
  // emplace keeps the first rule of a category; a second registration changes nothing and returns
  // false.
  return Rules().emplace(category, Rule{feature, isDue}).second;
}

bool FeatureTutorialTrigger::IsTrigger(ETutorialCategory category) {
  const auto rule = Rules().find(category);
  if (rule == Rules().end() || FeatureTutorialExtension::IsDone(category)) return false;
  const auto& [feature, isDue] = rule->second;
  return Utils::IsOpen(feature) && isDue();
}

bool FeatureTutorialExtension::IsDone(ETutorialCategory category) {
  const FeatureTutorialData* row = FindRowOf(category);
  return !row || !row->Active || PlayerData::Manager().FeatureTutorialRoamingData->IsDone(category);
}

const FeatureTutorialData& FeatureTutorialExtension::RowOf(ETutorialCategory category) {
  const FeatureTutorialData* row = FindRowOf(category);
  if (!row) throw std::out_of_range("The tutorial " + EnumName(category) + " has no row");
  return *row;
}
