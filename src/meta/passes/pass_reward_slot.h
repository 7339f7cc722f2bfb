#pragma once

#include "config/core/base_item.h"

class ProgressBar;
class UIBaseItem;

/// How a reward stands on the track of a pass.
struct PassRewardState {
  bool isClaimed = false;
  bool canClaim = false;
  bool isLocked = false;   // its lane is not bought
  bool isReached = false;  // whether or not its lane is bought
};

/// Shows a reward in a slot of the template "UIPassRewardSlot". With `canShowInfo` a click tells about it.
void ShowPassReward(UIBaseItem& slot, const ItemPtr& reward, const PassRewardState& state, bool canShowInfo);

/// Shows a level's piece of the line through all of them, with the level in its middle. `isFirst` and `isLast` cut off
/// what would lead to no other level.
void ShowPassLine(ProgressBar& line, float fill, bool isFirst, bool isLast);
