#pragma once

#include <vector>

#include "arena/season/arena_mode_controller.h"
#include "config/enums/rank_tier.h"
#include "platform/draw/sprite.h"
#include "ui/framework/tabs/tab_manager.h"
#include "ui/framework/widgets/base_enhanced_scroller.h"
#include "ui/framework/windows/base_popup.h"

class Label;
class ProgressBar;
class Tabs;
class UIListBaseItem;
struct RankSeasonRewards;
struct RankSeasonRewardsConfig;

/// Chooses a tier. The chosen one keeps its pressed look.
class UIArenaRankButton : public TabButton {
 public:
  void ScaleUp() { Mark(scalePointerDown, true); }
  void ScaleDown() { Mark(1, false); }

  void OnPointerUp(const PointerEvent&) override {}

  RankTier rankTier = RankTier::Silver;

 private:
  void Mark(float scale, bool isChosen);

  Ease scaleEase = Ease::OutCubic;
  FIELDS(UIArenaRankButton, rankTier, scaleEase)
};

/// What a band of places earns.
class UIArenaRewardItem : public ListCell {
 public:
  void Reload(const RankSeasonRewards& band, int playerRank, bool hasPlayer);

 private:
  Ref<SceneObject> playerBg;
  Ref<SceneObject> commonBg;
  Ref<Image> rankBorderImg;
  Ref<Label> rankingTxt;
  std::vector<Sprite> rankBorders;  // of the first three places, and of all others
  Ref<UIListBaseItem> listRewards;
  FIELDS(UIArenaRewardItem, playerBg, commonBg, rankBorderImg, rankingTxt, rankBorders, listRewards)
};

/// The bands of one tier, of which the player's own is marked.
class UIArenaRewardContent : public BaseEnhancedScroller {
 public:
  void SetRewardsData(const ArenaModeController& arena, const RankSeasonRewardsConfig* table);

  int CountData() const override;
  void SetDataItem(Ref<ListCell> item, int dataIndex) override;

 private:
  FIELDS(UIArenaRewardContent)

  RankTier _playerTier = RankTier::Silver;
  int _playerRank = 0;
  const RankSeasonRewardsConfig* _rewardsSeason = nullptr;
};

/// What each place on the leaderboard earns, for the day and for the season. Its argument is the
/// `ArenaModeController`.
class PopupArenaRewards : public BasePopup {
 public:
  Task<> Initialize(Args args) override;

  void OnStart() override;

 private:
  void OnClickRewardButton(ERewardType kind);
  void RankButtonOnClick(UIArenaRankButton& button);
  void ReloadView();

  std::vector<Ref<UIArenaRankButton>> rankButtons;  // in the order of the tiers
  Ref<Tabs> kinds;                                  // in the order of `ERewardType`
  Ref<ProgressBar> filledRankProgress;
  Ref<UIArenaRewardContent> contentRewards;
  FIELDS(PopupArenaRewards, rankButtons, kinds, filledRankProgress, contentRewards)

  RankTier currentRankSelect = RankTier::Silver;
  Ref<ArenaModeController> _controller;
};
