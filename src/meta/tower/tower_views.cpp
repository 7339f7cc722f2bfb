/*
 * Fills three widgets of the tower: the floor numbers, the current world's rewards and the next
 * chest. Progress stays with the controller, so `Init` has to run again when the record has
 * changed elsewhere. The chest goes round in a cycle: a refresh picks the target, a press shows
 * its content or offers the claim, and a claim changes the record and refreshes.
 */
#include "meta/tower/tower_views.h"

#include <algorithm>

#include "config/modes/tower_table.h"
#include "domain/records/tower_record.h"
#include "domain/rewards/reward_lists.h"
#include "foundation/logging/debug.h"
#include "meta/tower/tower_mode_controller.h"
#include "platform/text/format.h"
#include "platform/ui/image.h"
#include "platform/ui/label.h"
#include "ui/framework/buttons/base_button.h"
#include "ui/framework/items/item_lists.h"
#include "ui/framework/popup_utility.h"

REGISTER_COMPONENT(UITowerFloorController)
REGISTER_COMPONENT(UITowerRewardController)
REGISTER_COMPONENT(UITowerChestRewardController)

namespace {

constexpr int FLOOR_GAP = TowerUserData::TOTAL_FLOOR_PER_WORLD;

}  // namespace

void UITowerFloorController::Init(const TowerModeController& controller) {
  // With ten floors to a world, 20 lie below world 2, so its title reads 21 - 30.
  const int below = controller.GetCurrentWorldId() * FLOOR_GAP;
  SetFloorTitle(below + 1, below + FLOOR_GAP);
}

void UITowerFloorController::SetFloorTitle(int start, int end) {
  floorTitleTxt->SetText(Format("{0} - {1}", start, end));
  for (int i = 0; i < std::ssize(floors); ++i) {
    // Counts down, as the list starts with the highest floor: for 21 - 30 the first entry gets 30
    // and the tenth 21.
    floors[i]->Find("Label")->GetComponent<Label>()->SetText(std::to_string(end - i));
  }
}

void UITowerFloorController::SetBackground(const Sprite& sprite) {
  // The picture shown before stays.
  if (!sprite) return Debug::LogWarning("Floor Background is null !");
  backGroundImage->sprite = sprite;
}

void UITowerFloorController::SetChallengeTitle(const std::string& text) {
  if (text.empty()) return Debug::LogWarning("Challenge title is null or empty!");
  challengeTitleTxt->SetText(text);
}

void UITowerRewardController::Init(Ref<TowerModeController> controller) {
  // The first controller stays; a later call just reads the rewards again.
  if (!_towerController) _towerController = controller;
  SetUIListItemData(_towerController->GetWorldReward(_towerController->GetCurrentWorldId()));
}

void UITowerRewardController::SetUIListItemData(ItemList items) { uiListBaseItem->SetData(std::move(items)); }

bool UITowerRewardController::CheckUserClaimReward(const std::vector<int>& lstWorldIdPass) const {
  for (const int world : lstWorldIdPass) {
    if (!_towerController->HasClaimedWorldReward(world))
      _towerController->ClaimReward(_towerController->GetWorldReward(world));
  }
  return !lstWorldIdPass.empty();
}

void UITowerChestRewardController::OnStart() {
  btnChest->AddListener(this, &UITowerChestRewardController::HandleOnClick);
}

void UITowerChestRewardController::Init(Ref<TowerModeController> controller) {
  if (!_towerModeController) _towerModeController = controller;
  RefeshUI();
}

void UITowerChestRewardController::RefeshUI() {
  _targetRewards = _towerModeController->GetTargetChestMilestone();
  // Without a target the whole widget hides, and its button with it, whose handler relies on a
  // target being there.
  Owner().SetActive(_targetRewards != nullptr);
  if (!_targetRewards) return;
  // Tells apart the two kinds of target. In world 2, with ten floors to a world, a chest at 20 can
  // be claimed, while one at 30 is still to be reached.
  _canClaim = _towerModeController->GetCurrentWorldId() * FLOOR_GAP >= _targetRewards->milestoneId;
  DisplayMilestoneID(_targetRewards->milestoneId);
  EnableCanClaimFx(_canClaim);
}

void UITowerChestRewardController::DisplayMilestoneID(int floorID) {
  // The label's first text is the pattern for the number. It has to be kept before the first
  // `SetText` overwrites it, or later numbers would have no place to go.
  if (_tempChestTitle.empty()) _tempChestTitle = passFloorNumberTxt->Text();
  passFloorNumberTxt->SetText(Format(_tempChestTitle, std::max(floorID, 0)));
}

void UITowerChestRewardController::HandleOnClick() {
  const ItemList rewards = Utils::ConvertBaseItem(_targetRewards->rewards);
  if (!_canClaim) return PopupUtility::ShowListItemToolTip(rewards, btnChest->GetTransform().Position()).Forget();
  // The popup may outlast this view, so the callback tests for it before claiming.
  const auto claim = [self = Ref(this)] {
    if (self) self->OnClickBtnClaim();
  };
  PopupUtility::ShowPopupUseItem(rewards, claim, chestTitle.Text());
}

void UITowerChestRewardController::OnClickBtnClaim() {
  // A second press on the popup comes when the next chest is shown already, which may still be closed.
  if (!_targetRewards || !_canClaim) return;
  _towerModeController->ClaimReward(Utils::ConvertBaseItem(_targetRewards->rewards));
  _towerModeController->MarkMilestone(_targetRewards->milestoneId);
  _towerModeController->SaveData();
  // Has to follow the marking, or the search would find the chest just claimed again.
  RefeshUI();
}
