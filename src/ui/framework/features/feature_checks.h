#pragma once

#include <string>

#include "config/enums/feature.h"
#include "config/enums/tutorial_types.h"

namespace Utils {

/// Whether the feature is in this build and the player has unlocked it. With `showNoti`, a toast says why not.
bool IsUnlockFeature(EFeature feature, bool showNoti = false);
/// Whether what a feature may open is open. With `EFeature::None` it always is.
inline bool IsOpen(EFeature feature, bool showNoti = false) {
  return feature == EFeature::None || IsUnlockFeature(feature, showNoti);
}
/// What it takes to unlock the feature, or that it is coming soon.
std::string LocalizeUnlockFeature(EFeature feature);

void TickDoneTut(ETutorialCategory tut);

}  // namespace Utils
