/*
 * Shows one group of a milestone pass as rows of rewards, with buttons that sell its premium
 * lanes. UIBasePassContent keeps only the pass type and group id and looks the controller up anew
 * whenever it needs it, so rows and buttons reflect the current records. A row decides whether a
 * click gives a hint or a claim; a claim goes back to the content, which takes all that is due in
 * the group and rebuilds the list.
 */
#include "meta/passes/milestone_pass_views.h"

#include "config/core/localize_utils.h"
#include "domain/messages/economy_messages.h"
#include "domain/records/milestone_pass_records.h"
#include "meta/passes/pass_reward_slot.h"
#include "platform/core/bus.h"
#include "platform/services/store_client.h"
#include "platform/ui/label.h"
#include "ui/framework/buttons/base_button.h"
#include "ui/framework/items/item_slot.h"
#include "ui/framework/popup_utility.h"
#include "ui/framework/utils/service_utils.h"
#include "ui/framework/widgets/show.h"

REGISTER_COMPONENT(UIAccountPassAccountLevel)
REGISTER_COMPONENT(UIBasePassRowItem)
REGISTER_COMPONENT(UIBasePassContent)

void UIAccountPassAccountLevel::SetData(std::string text, bool isCurrent) {
  levelText->SetText(std::move(text));
  bgLevelCurrent->SetActive(isCurrent);
  bgLevelNone->SetActive(!isCurrent);
}

void UIBasePassRowItem::OnStart() {
  for (int lane = 0; lane < std::ssize(rewards); ++lane) {
    // Captures the lane only; milestone and group are read from the row at click time, so a reused
    // cell acts for what it shows now.
    rewards[lane]->OnClick = [this, lane](const Ref<UIBaseItem>&) { HandleOnClick(lane); };
  }
}

void UIBasePassRowItem::SetData(BasePassType type, int group, int row, std::function<void()> action) {
  pass = BasePassController(type);
  groupId = group;
  onClaim = std::move(action);
  const BasePassGroupController controller = pass.GetGroupController(groupId);
  // Lane 0 gives the milestone for the whole row. The rewards below are read at the same index, so
  // the lanes must list their milestones in the same order.
  milestone = controller.Config.Datas.at(0).Milestone.at(row).Level;
  const bool isReached = milestone <= pass.Level();
  const bool isCurrent = controller.GetMaxLevelCanShowActive(pass.Level()) == milestone;
  level->SetData(pass.Label(milestone), isCurrent);
  level_Hl->SetActive(isCurrent);
  blackObject->SetActive(!isReached);
  const AccountPassMilestoneUserData& claims = controller.UserData.GetOrCreateLevel(milestone);
  // Indexed by lane: free, first premium, second premium. A row may therefore have at most three
  // reward slots.
  const bool claimed[] = {claims.IsClaimedFree, claims.IsClaimedPremium_1, claims.IsClaimedPremium_2};
  for (int lane = 0; lane < std::ssize(rewards); ++lane) {
    ShowPart(rewards[lane], lane < std::ssize(controller.Config.Datas));
    if (lane >= std::ssize(controller.Config.Datas)) continue;
    // Serves as both the claimable and the reached mark, so a reached reward on a closed lane gets
    // neither.
    const bool isDue = isReached && IsOpen(lane) && !claimed[lane];
    ShowPassReward(*rewards[lane], controller.Config.Datas.at(lane).Milestone.at(row).Reward.GetBaseItem(),
                   {claimed[lane], isDue, !IsOpen(lane), isDue}, claimed[lane]);
  }
}

bool UIBasePassRowItem::IsOpen(int lane) const {
  // IsActivePremiums has no entry for the free lane, so lane 1 is found at index 0.
  return lane == 0 || pass.GetGroupController(groupId).UserData.IsActivePremiums.at(lane - 1);
}

void UIBasePassRowItem::HandleOnClick(int lane) {
  const auto tell = [](const std::string& hint) { PopupUtility::ShowToastMessage(hint).Forget(); };
  // Progress is checked before purchase: an unreached reward on a closed lane tells how to get
  // there, not to buy.
  if (milestone > pass.Level()) return tell(pass.Hint(milestone));
  if (!IsOpen(lane)) return tell(LocalizeUtils::GetLocalizeCommon("need_purchase_premium"));
  // A copy, because the action binds the row anew.
  if (!rewards[lane]->IsClaimed()) std::function{onClaim}();
}

void UIBasePassContent::OnStart() {
  m_ButtonPremium_1->AddListener(this, &UIBasePassContent::ButtonPremium_1_Handler);
  m_ButtonPremium_1_Big->AddListener(this, &UIBasePassContent::ButtonPremium_1_Handler);
  m_ButtonPremium_2->AddListener(this, &UIBasePassContent::ButtonPremium_2_Handler);
  Bus::Subscribe<AfterBuyIAPComplete>(this, [this](const AfterBuyIAPComplete& bought) {
    const auto lanes = Group().Config.Datas;
    // The message comes for other products too; only one that belongs to a lane of this group
    // needs a redraw.
    if (std::ranges::none_of(lanes, [&](const auto& lane) { return lane.productId == bought.productId; })) return;
    RefillActiveCells();
    SetUI();
  });
}

void UIBasePassContent::SetData(BasePassType type, int group) {
  // The pass and group must be set before the refresh, since CountData and SetDataItem read them.
  pass = BasePassController(type);
  groupId = group;
  RefreshEnhancedScroller(Group().GetCurrentActiveCell(pass.Level()));
  SetUI();
}

void UIBasePassContent::SetUI() {
  const BasePassGroupController group = Group();
  // The campaign offers its premium through the big button alone, with lane 1's product. Elsewhere
  // the lanes are sold singly: with lane 1 bought and lane 2 not, only the second button remains.
  const bool sellsBoth = pass.basePassType == BasePassType::Campaign;
  const auto sell = [&](const Ref<BaseButton>& button, int lane, bool isForSale) {
    ShowPart(button, isForSale);
    // The lane is looked up only if it is for sale, so a campaign group needs no lane 2 here.
    if (isForSale) button->SetText(StoreClient().PriceText(group.Config.Datas.at(lane).productId));
  };
  sell(m_ButtonPremium_1, 1, !group.UserData.IsActivePremium_1() && !sellsBoth);
  sell(m_ButtonPremium_1_Big, 1, !group.UserData.IsActivePremium_1() && sellsBoth);
  sell(m_ButtonPremium_2, 2, !group.UserData.IsActivePremium_2() && !sellsBoth);
}

void UIBasePassContent::ButtonPremium_1_Handler() { Utils::PurchaseWithId(Group().Config.Datas.at(1).productId); }
void UIBasePassContent::ButtonPremium_2_Handler() { Utils::PurchaseWithId(Group().Config.Datas.at(2).productId); }

int UIBasePassContent::CountData() const { return static_cast<int>(Group().Config.Datas.at(0).Milestone.size()); }

void UIBasePassContent::SetDataItem(Ref<ListCell> item, int dataIndex) {
  item.As<UIBasePassRowItem>()->SetData(pass.basePassType, groupId, dataIndex, [this] { OnClaim(); });
}

void UIBasePassContent::OnClaim() {
  pass.OnClaimAll(groupId);
  // Binding again moves the list to the row that is now of interest, as the claim has changed what
  // is due.
  SetData(pass.basePassType, groupId);
}
