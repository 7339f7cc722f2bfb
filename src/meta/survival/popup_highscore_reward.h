#pragma once

#include <vector>

#include "config/rewards/timed_treasures.h"
#include "ui/framework/widgets/page_list.h"
#include "ui/framework/windows/base_popup.h"

class Label;
class UIListBaseItem;

/// The argument of "PopupHighscoreReward".
struct HighscoreRewardData {
  const std::vector<HighscoreTreasureConfig>* m_Database = nullptr;
  const HighscoreTreasureConfig* m_CurrentReward = nullptr;  // what the best run earns; null for nothing
};

/// What a time survived earns.
class UIHighscoreRewardItem : public ListCell {
 public:
  void SetData(const HighscoreTreasureConfig& config);

 private:
  Ref<Label> m_TimeSurvivalTxt;
  Ref<Label> m_IndexTxt;
  Ref<UIListBaseItem> m_Rewards;
  FIELDS(UIHighscoreRewardItem, m_TimeSurvivalTxt, m_IndexTxt, m_Rewards)
};

/// What each time earns once a day, the longest first, and what the player's best run will.
class PopupHighscoreReward : public BasePopup {
 public:
  void OnEnable() override;
  Task<> Initialize(Args args) override;

 private:
  void RefreshUI();

  Ref<UIHighscoreRewardItem> m_CurrentReward;
  Ref<PageList> m_EnhancedScroller;
  FIELDS(PopupHighscoreReward, m_CurrentReward, m_EnhancedScroller)

  HighscoreRewardData m_Data;
};
