/*
 * Lists what each survival time earns and sets apart the reward that the best run brings.
 * Initialize reads the argument, RefreshUI builds the list and the separate row from it, and a new
 * day clears that row and redraws. Only pointers to the treasures are held, so the table must
 * outlive the popup.
 */
#include "meta/survival/popup_highscore_reward.h"

#include "config/core/localize_utils.h"
#include "domain/messages/app_messages.h"
#include "domain/rewards/reward_lists.h"
#include "platform/core/bus.h"
#include "platform/ui/label.h"
#include "ui/battle/survival/survival_overlays.h"
#include "ui/framework/items/item_lists.h"

REGISTER_COMPONENT(UIHighscoreRewardItem)
REGISTER_COMPONENT(PopupHighscoreReward)

void UIHighscoreRewardItem::SetData(const HighscoreTreasureConfig& config) {
  // Chest ids count from 0, so id 0 is shown as 1.
  m_IndexTxt->SetText(std::to_string(config.chestId + 1));
  m_TimeSurvivalTxt->SetText(LocalizeUtils::GetLocalizeCommon(
      "reach_time_milestone", {UICampaignSurvivalGameplayView::FormatSecondsToMMSS(config.time)}));
  m_Rewards->SetData(Utils::ConvertBaseItem(config.rewards));
}

void PopupHighscoreReward::OnEnable() {
  BasePopup::OnEnable();
  const auto forget = [this] {
    m_Data.m_CurrentReward = nullptr;  // It has been paid.
    RefreshUI();
  };
  // The handler captures `this`, so the subscription must end when the popup is disabled.
  Bus::Subscribe<NewDay>(this, forget).Until(DisableToken());
}

Task<> PopupHighscoreReward::Initialize(Args args) {
  args.Read(m_Data);
  RefreshUI();
  return BasePopup::Initialize(args);
}

// `m_Database` must be set before this runs; only the current reward may be null, which hides its
// row.
void PopupHighscoreReward::RefreshUI() {
  std::vector<const HighscoreTreasureConfig*> rows;
  for (const HighscoreTreasureConfig& treasure : *m_Data.m_Database) rows.push_back(&treasure);
  // Only the pointers are turned round; the shared table keeps its order.
  std::ranges::reverse(rows);
  m_EnhancedScroller->Show<UIHighscoreRewardItem>(
      rows, [](UIHighscoreRewardItem& row, const HighscoreTreasureConfig* treasure) { row.SetData(*treasure); });
  ShowPart(m_CurrentReward, m_Data.m_CurrentReward != nullptr);
  if (m_Data.m_CurrentReward) m_CurrentReward->SetData(*m_Data.m_CurrentReward);
}
