/*
 * Declares the popup for a tier's season rewards, its list row and its argument. The popup is its
 * own list delegate, and the size and cells it reports come straight from the config that the
 * argument points to.
 */
#pragma once

#include "config/rewards/rank_rewards.h"
#include "platform/ui/recycling_list.h"
#include "ui/framework/windows/base_popup.h"

class Image;
class Label;
class UIListBaseItem;

/// The argument of "PopupBaseRewardRanking".
struct PopupBaseRewardRankingDataSource {
  // A place meant to lie beyond the ladder's limit, so that an unset `myRank` is written as
  // outside it.
  static constexpr int kUnranked = 99999;

  // Not owned. It must be set before the popup opens and outlive it, since cells are read from it
  // while scrolling.
  const RankSeasonRewardsConfig* _database = nullptr;
  int myRank = kUnranked;
  std::string title;
};

/// What a range of places earns.
class UIRewardRankingItem : public ListCell {
 public:
  void SetData(const RankSeasonRewards& row, RankTier tier);
  /// Names the tier, under its symbol.
  void SetBorderRank(RankTier tier);
  void SetRewards(const std::vector<BaseItemConfig>& items);
  void SetRank(std::string text);

 private:
  Task<> LoadSymbol(RankTier tier);

  Ref<Label> _rankingTxt;
  Ref<UIListBaseItem> _rewards;
  // SetData switches it on or off, whereas SetBorderRank just gives it a sprite.
  Ref<Image> _borderRankImg;
  FIELDS(UIRewardRankingItem, _rankingTxt, _rewards, _borderRankImg)
};

/// The season's rewards of one tier, with the player's own below them.
class PopupBaseRewardRanking : public BasePopup, public IListDelegate {
 public:
  Task<> Initialize(Args args) override;

  // Dereferences the config, so the list may not be reloaded before Initialize has read the
  // argument.
  int GetNumberOfCells(RecyclingList&) override { return static_cast<int>(_database._database->rewards.size()); }
  float GetCellViewSize(RecyclingList&, int) override { return _cellSize; }
  Task<Ref<ListCell>> GetCellView(Ref<RecyclingList> list, int dataIndex) override;

 private:
  void RefreshUI();

  Ref<Label> _titleTxt;
  Ref<UIRewardRankingItem> _myRank;
  AssetRef _rankRewardPrefab;
  Ref<RecyclingList> _scroller;
  float _cellSize = 124;
  FIELDS(PopupBaseRewardRanking, _titleTxt, _myRank, _rankRewardPrefab, _scroller, _cellSize)

  PopupBaseRewardRankingDataSource _database;
};
