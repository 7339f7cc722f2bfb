/*
 * Draws the parts that the tracks of passes share: the marks on a reward's slot, and a level's
 * piece of the line.
 */
#include "meta/passes/pass_reward_slot.h"

#include "platform/ui/progress_bar.h"
#include "platform/ui/rect_transform.h"
#include "ui/framework/items/item_slot.h"
#include "ui/framework/widgets/show.h"

void ShowPassReward(UIBaseItem& slot, const ItemPtr& reward, const PassRewardState& state, bool canShowInfo) {
  slot.SetData(reward, slot.OnClick, {}, 0, 0, {}, canShowInfo).Forget();
  slot.SetActiveClaimAndBlack(state.isClaimed);
  // A reached reward stays marked until it is claimed, even in a locked lane.
  ShowState(slot, "Chosen", state.isReached && !state.isClaimed);
  ShowState(slot, "Lock", state.isLocked);
  ShowState(slot, "Badge", state.canClaim);
}

void ShowPassLine(ProgressBar& line, float fill, bool isFirst, bool isLast) {
  const float from = isFirst ? 0.5f : 0;
  const float to = isLast ? 0.5f : 1;
  RectTransform& place = RectTransform::Of(line.Owner());
  place.SetAnchors({{from, place.GetAnchors().min.y}, {to, place.GetAnchors().max.y}});
  // The fill is rescaled to the part that is left: a first piece runs from 0.5 to 1, so 0.75
  // becomes 0.5.
  line.SetValue((fill - from) / (to - from));
}
