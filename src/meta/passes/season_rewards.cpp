/*
 * Gathers the rewards of ended pass seasons in one global list and queues a popup that shows them
 * combined. The list is filled before the notice is queued, since the notice reads it only when it
 * runs.
 */
#include "meta/passes/season_rewards.h"

#include "config/core/config_constants.h"
#include "domain/rewards/reward_lists.h"
#include "meta/notifications/notify_item.h"
#include "platform/core/global.h"
#include "ui/framework/popup_utility.h"

namespace {

/// Several seasons may end at once, and are told of together.
struct Untold {
  ItemList rewards;
};

class NotifySeasonRewards : public Object, public INotifyPopup {
 public:
  int Priority() const override { return ConfigConstants::PriorityShowPopupDailyLogin; }
  Task<> Action() override {
    return ShowUntilFinished([](FinishNotify finish) {
      // Taking the rewards also empties the list, so the next announcement does not show them
      // again.
      const ItemList rewards = std::exchange(Global<Untold>().rewards, {});
      PopupUtility::ShowPopupReward(Utils::CombineBaseItem(rewards), std::move(finish));
      return Task<>();
    });
  }
};

}  // namespace

void AnnounceSeasonRewards(const ItemList& received) {
  if (received.empty()) return;
  ItemList& untold = Global<Untold>().rewards;
  untold.insert(untold.end(), received.begin(), received.end());
  QueueNotify<NotifySeasonRewards>();
}
