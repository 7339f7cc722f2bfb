#pragma once

#include "config/core/base_item.h"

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
