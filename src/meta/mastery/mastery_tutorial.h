#pragma once

namespace FeatureTutorialTrigger {

/// Whether the account's level allows another upgrade, and the player can pay for it.
bool CanUpgradeMastery();

}  // namespace FeatureTutorialTrigger
