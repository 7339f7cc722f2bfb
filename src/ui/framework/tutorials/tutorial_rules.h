#pragma once

#include "config/enums/feature.h"
#include "config/enums/tutorial_types.h"

struct FeatureTutorialData;

/// In a .cpp file of the feature that the tutorial introduces: tells when it is due. It never is while it is done, or
/// `feature` is locked; `EFeature::None` is always open.
///
///     TUTORIAL(Hero_Gacha, EFeature::Shop) { return HeroKeys() > 0; }
#define TUTORIAL(Category, feature)                                                            \
  static bool IsDue##Category();                                                               \
  [[maybe_unused]] static const bool kTeaches##Category =                                      \
      FeatureTutorialTrigger::Register(ETutorialCategory::Category, feature, IsDue##Category); \
  static bool IsDue##Category()

namespace FeatureTutorialTrigger {

bool Register(ETutorialCategory category, EFeature feature, bool (*isDue)());
bool IsTrigger(ETutorialCategory category);

}  // namespace FeatureTutorialTrigger

namespace FeatureTutorialExtension {

/// Also true for a tutorial that this build lacks.
bool IsDone(ETutorialCategory category);
/// Throws for a tutorial that has no row.
const FeatureTutorialData& RowOf(ETutorialCategory category);

}  // namespace FeatureTutorialExtension
