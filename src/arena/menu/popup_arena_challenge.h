#pragma once

#include <memory>
#include <vector>

#include "config/core/base_item.h"
#include "meta/leaderboards/leaderboard_data.h"
#include "platform/draw/painter.h"
#include "ui/framework/widgets/base_enhanced_scroller.h"
#include "ui/framework/windows/base_popup.h"

class ArenaModeController;
class BaseButton;
class Image;
class Label;
class UIListSkeletonHero;
class UserModelsServices;
struct ArenaSlotConfig;

/// An opponent on offer, or the player's own card, which has neither stakes nor buttons.
class UIArenaChallengeItem : public ListCell {
 public:
  /// Without a profile the card is blank, and nothing can be done with it.
  void Repaint(std::shared_ptr<const UserModels> profile, int64_t score, const ArenaSlotConfig* slot = nullptr,
               int slotIndex = 0, const ItemPtr& cost = {});

  void Inject(Scope& scope) override;
  void OnStart() override;

 private:
  void SetSlotData(const ArenaSlotConfig& slot);
  void OnClickChallengeButton();
  void OnShowInforPlayerActionHandler();

  Ref<Image> avatarImg;
  Ref<UIListSkeletonHero> figure;  // in place of the portrait
  Ref<Image> ground;               // behind it
  std::vector<Paint> grounds;      // by slot
  Ref<Label> nameTxt;
  Ref<Label> attackTxt;
  Ref<Label> defendTxt;  // his health
  Ref<Label> eloTxt;
  Ref<Label> eloWinChangeTxt;
  Ref<Label> eloDefeatChangeTxt;
  Ref<Label> challengeCostTxt;
  Ref<BaseButton> challengeButton;
  Ref<BaseButton> inforButton;
  FIELDS(UIArenaChallengeItem, avatarImg, figure, ground, grounds, nameTxt, attackTxt, defendTxt, eloTxt,
         eloWinChangeTxt, eloDefeatChangeTxt, challengeCostTxt, challengeButton, inforButton)

  Ref<ArenaModeController> arena;
  std::shared_ptr<const UserModels> userChosen;
  int _slotIndex = 0;
};

/// The row of opponents.
class UIArenaChallengeScroller : public BaseEnhancedScroller {
 public:
  void SetData(std::vector<LeaderboardScoreModel> opponents, const LeaderboardData& leaderboardData, ItemPtr cost);

  int CountData() const override { return static_cast<int>(_pickData.size()); }
  void SetDataItem(Ref<ListCell> item, int dataIndex) override;

 private:
  FIELDS(UIArenaChallengeScroller)

  std::vector<LeaderboardScoreModel> _pickData;
  std::vector<UserModels> profiles;
  ItemPtr _costChallenge;
};

/// The choice of an opponent from the player's group. Its argument is the `LeaderboardData`.
class PopupArenaChallenge : public BasePopup {
 public:
  using Entries = std::vector<LeaderboardScoreModel>;

  /// Draws an opponent for each slot, from the slot's band of the candidates, who are in the order of the board. Nobody
  /// is drawn twice. A slot that finds nobody is left out, and the next one's band begins where its own began.
  static Entries FindMatchOpponent(const Entries& candidates, const std::vector<ArenaSlotConfig>& slots);

  Task<> Initialize(Args args) override;

  void Inject(Scope& scope) override;
  void OnStart() override;

 private:
  void RefreshTotalCurrency() const;
  void RefreshMyChallenge() const;
  void RefreshChallengeScroller();

  Ref<UIArenaChallengeScroller> scroller;
  Ref<UIArenaChallengeItem> myChallengeItem;
  Ref<BaseButton> btnRefresh;
  Ref<Label> totalTicketTxt;
  Ref<BaseButton> btnAttackSelf;  // for developers
  Ref<SceneObject> empty;
  FIELDS(PopupArenaChallenge, scroller, myChallengeItem, btnRefresh, totalTicketTxt, btnAttackSelf, empty)

  Ref<ArenaModeController> arena;
  Ref<UserModelsServices> users;
  LeaderboardData _leaderboardData;
};
