#include "meta/passes/pass_reward_slot.h"

#include "ui/framework/items/item_slot.h"
#include "ui/framework/widgets/show.h"

void ShowPassReward(UIBaseItem& slot, const ItemPtr& reward, const PassRewardState& state, bool canShowInfo) {
  slot.SetData(reward, slot.OnClick, {}, 0, 0, {}, canShowInfo).Forget();
  slot.SetActiveClaimAndBlack(state.isClaimed);
  ShowState(slot, "Chosen", state.isReached && !state.isClaimed);
  ShowState(slot, "Lock", state.isLocked);
  ShowState(slot, "Badge", state.canClaim);
}
