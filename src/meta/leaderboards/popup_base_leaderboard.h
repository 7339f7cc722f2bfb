#pragma once

#include "meta/leaderboards/leaderboard_data.h"
#include "platform/data/asset_ref.h"
#include "platform/draw/sprite.h"
#include "platform/ui/recycling_list.h"
#include "ui/framework/windows/base_popup.h"

class Button;
class IUserServices;
class Image;
class Label;
class PlayerAvatar;
class UIListSkeletonHero;
class UserModelsServices;

/// An entry, and the profile that its opener already had of its player.
struct LeaderboardUserItemInfo {
  LeaderboardScoreModel _entry;
  std::shared_ptr<const UserModels> _fallback;
};

/// A row of a ladder. A tap shows that player's hero and gear.
class UIBaseLeaderboardItem : public ListCell {
 public:
  /// Without a profile the row has no name and the default portrait.
  void Repaint(std::shared_ptr<const UserModels> profile, LeaderboardUserItemInfo entry, int rank, int maxMember,
               RankTier rankTier);

  void Inject(Scope& scope) override;
  void OnStart() override;

 private:
  Task<> ShowPlayer();
  void CopyUserId();

  Ref<Label> rankText;
  Ref<Label> nameText;
  Ref<Label> scoreText;
  Ref<PlayerAvatar> playerAvatar;
  Ref<Image> rankIcon;
  Ref<Button> button;
  Ref<Button> buttonLiveOps;  // only operators see it
  std::vector<Sprite> rankIcons;
  FIELDS(UIBaseLeaderboardItem, rankText, nameText, scoreText, playerAvatar, rankIcon, button, buttonLiveOps, rankIcons)

  Ref<UserModelsServices> player;
  Ref<IUserServices> userService;
  std::shared_ptr<const UserModels> models;
  LeaderboardUserItemInfo _entry;
};

/// A place on the podium, with its player's hero.
class UIBaseTopLeaderboardItem : public Component {
 public:
  Task<> SetDataAsync(LeaderboardScoreModel user, std::shared_ptr<const UserModels> userModels);

  void Inject(Scope& scope) override;
  void OnStart() override;

 private:
  Ref<UIListSkeletonHero> skeletonHero;
  Ref<Label> nickName;
  Ref<Label> floor;
  Ref<Label> rank;
  Ref<Button> button;
  FIELDS(UIBaseTopLeaderboardItem, skeletonHero, nickName, floor, rank, button)

  Ref<IUserServices> userService;
  LeaderboardScoreModel _entry;
  std::shared_ptr<const UserModels> known;
};

/// The list of a ladder. Its first rows have templates of their own.
class UIBaseLeaderboardScrollerController : public Component, public IListDelegate {
 public:
  void Initialize(const LeaderboardData& board);

  int GetNumberOfCells(RecyclingList&) override { return static_cast<int>(data.Data.size()); }
  float GetCellViewSize(RecyclingList&, int) override { return viewSize; }
  Task<Ref<ListCell>> GetCellView(Ref<RecyclingList> list, int dataIndex) override;

  void Inject(Scope& scope) override;

 private:
  Ref<RecyclingList> scroller;
  std::vector<AssetRef> topItem;
  AssetRef commonItem;
  float viewSize = 120;
  FIELDS(UIBaseLeaderboardScrollerController, scroller, topItem, commonItem, viewSize)

  Ref<UserModelsServices> player;
  LeaderboardData data;
};

/// A ladder: the podium, everybody on it, and the player's own place.
class PopupBaseLeaderboard : public BasePopup {
 public:
  GameMode Mode() const { return data.GameMode; }

  Task<> Initialize(Args args) override;

  void Inject(Scope& scope) override;

 private:
  void Refresh();

  std::vector<Ref<UIBaseTopLeaderboardItem>> topPlayer;
  Ref<UIBaseLeaderboardItem> you;
  Ref<UIBaseLeaderboardScrollerController> scrollerController;
  Ref<Label> _leaderboardUID;
  FIELDS(PopupBaseLeaderboard, topPlayer, you, scrollerController, _leaderboardUID)

  Ref<UserModelsServices> player;
  LeaderboardData data;
};
