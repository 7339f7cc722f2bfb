/*
 * Draws the levels of an experience pass as a scrolling list and sends clicks to the group
 * controller. SetData binds the list to a controller; its OnRefresh, a purchase of its products or
 * a new day then redraws the list through Refresh. SetDataItem fills the cells and hands them a
 * callback to the list's OnClaim, so a click on one due reward claims for the whole group.
 */
#include "meta/passes/game_pass_views.h"

#include "domain/messages/app_messages.h"
#include "domain/messages/economy_messages.h"
#include "domain/records/game_pass_record.h"
#include "meta/passes/pass_reward_slot.h"
#include "platform/core/bus.h"
#include "platform/core/clock.h"
#include "platform/services/store_client.h"
#include "platform/text/format.h"
#include "platform/ui/label.h"
#include "platform/ui/progress_bar.h"
#include "ui/framework/buttons/base_button.h"
#include "ui/framework/items/item_slot.h"
#include "ui/framework/utils/service_utils.h"
#include "ui/framework/widgets/show.h"

REGISTER_COMPONENT(UIGamePassLevel)
REGISTER_COMPONENT(UIBattlePassNormalLevel)
REGISTER_COMPONENT(UIGamePassGroup)

void UIGamePassLevel::OnStart() {
  LetClaim(*rewardFree);
  LetClaim(*rewardPremium);
}

// The handler is set once and reads the slot's state at click time, so it still holds after the
// cell is filled with another level.
void UIGamePassLevel::LetClaim(UIBaseItem& slot) {
  slot.OnClick = [this](const Ref<UIBaseItem>& clicked) {
    if (!clicked->CanShowInfo) HandleOnButtonClaim();
  };
}

void UIGamePassLevel::SetData(const GamePassLevelController& level, std::function<void()> action) {
  onClick = std::move(action);
  // Config levels count from 0: in a group of 30, level 0 reads "1" and is flagged as the first,
  // level 29 reads "30" and is flagged as the last.
  const int number = level.Config->level;
  textLevel->SetText(ToText(number + 1));
  isActive->SetActive(level.IsPassed());
  ShowPassLine(*process, level.GroupController->GetFillAmount(number), number == 0,
               number + 1 == level.GroupController->Count());
  ShowReward(*rewardFree, level.Config->rewardsFree, level.UserData->IsClaimedFree, level.CanClaimFree(), false,
             level.CanClaimFree());
  // Unlike on the free lane, the last two marks can differ: on a lane not bought, a reached reward
  // cannot be claimed but still counts as reached.
  ShowReward(*rewardPremium, level.Config->rewardsPremium, level.UserData->IsClaimedPremium, level.CanClaimPremium(),
             !level.GroupController->UserData->IsActivePremium, level.CanShowFxCanClaim());
}

void UIGamePassLevel::ShowReward(UIBaseItem& slot, const ItemList& rewards, bool isClaimed, bool canClaim,
                                 bool isLocked, bool isReached) {
  // Only the first item of a lane's rewards is shown, and an empty lane passes null.
  ShowPassReward(slot, rewards.empty() ? nullptr : rewards.front(), {isClaimed, canClaim, isLocked, isReached},
                 !canClaim);
}

void UIBattlePassNormalLevel::OnStart() {
  UIGamePassLevel::OnStart();
  LetClaim(*rewardPremium2);
}

void UIBattlePassNormalLevel::SetData(const GamePassLevelController& level, std::function<void()> action) {
  UIGamePassLevel::SetData(level, std::move(action));
  ShowReward(*rewardPremium2, level.Config->rewardsPremium2, level.UserData->IsClaimedPremium2,
             level.CanClaimPremium2(), !level.GroupController->UserData->IsActivePremium2, level.CanShowFxCanClaim2());
}

void UIGamePassGroup::OnStart() {
  if (buttonIAP) buttonIAP->AddListener(this, &UIGamePassGroup::ButtonPremium_1_Handler);
  if (buttonIAP2) buttonIAP2->AddListener(this, &UIGamePassGroup::ButtonPremium_2_Handler);
  Bus::Subscribe<AfterBuyIAPComplete>(this, [this](const AfterBuyIAPComplete& bought) {
    const bool isOurs = group && (bought.productId == group->ProductId() || bought.productId == group->ProductId2());
    if (isOurs && IsActiveAndEnabled()) Refresh();
  });
  // The lottery's pass climbs with each day.
  Bus::Subscribe<NewDay>(this, [this] {
    if (group && IsActiveAndEnabled()) Refresh();
  });
}

void UIGamePassGroup::SetData(std::shared_ptr<GamePassGroupController> controller) {
  // Must come before group is replaced, or the former controller would go on refreshing this list.
  if (group) group->OnRefresh.Unsubscribe(this, &UIGamePassGroup::Refresh);
  group = std::move(controller);
  group->OnRefresh.Subscribe(this, &UIGamePassGroup::Refresh);
  Refresh();
}

void UIGamePassGroup::Refresh() {
  RefreshEnhancedScroller(group->GetJumpToDataIndex());
  const auto sell = [](const Ref<BaseButton>& button, const std::string& product, bool isOwned) {
    if (!button) return;
    // A lane without a product is not for sale: its button is hidden and no price is asked for.
    ShowPart(button, !product.empty() && !isOwned);
    if (!product.empty()) button->SetText(StoreClient().PriceText(product));
  };
  sell(buttonIAP, group->ProductId(), group->UserData->IsActivePremium);
  sell(buttonIAP2, group->ProductId2(), group->UserData->IsActivePremium2);
}

void UIGamePassGroup::ButtonPremium_1_Handler() { Utils::PurchaseWithId(group->ProductId()); }
void UIGamePassGroup::ButtonPremium_2_Handler() { Utils::PurchaseWithId(group->ProductId2()); }

void UIGamePassGroup::SetDataItem(Ref<ListCell> item, int dataIndex) {
  item.As<UIGamePassLevel>()->SetData(group->GetLevelIndexController(dataIndex), [this] { OnClaim(); });
}

void UIGamePassGroup::OnClaim() {
  // Drops clicks that follow a claim too closely: after one at 10.0 s, a click at 10.1 s does
  // nothing. The starting value of -1 lets the first through.
  if (Clock::UnscaledTime() < timeCanClaim) return;
  timeCanClaim = Clock::UnscaledTime() + kClaimInterval;
  group->OnClaim();
}
