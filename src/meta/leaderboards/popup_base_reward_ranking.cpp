/*
 * Shows what each range of places in a tier earns, and what the player's own place earns. The
 * popup reads its data source, then acts as the list's delegate and turns each reward row into a
 * cell. The player's row is the same kind of item, but is filled piece by piece with the tier's
 * symbol, the place and the matching rewards.
 */
#include "meta/leaderboards/popup_base_reward_ranking.h"

#include <algorithm>

#include "domain/rewards/reward_lists.h"
#include "platform/ui/image.h"
#include "platform/ui/label.h"
#include "ui/framework/icons/sprites.h"
#include "ui/framework/items/item_lists.h"

REGISTER_COMPONENT(UIRewardRankingItem)
REGISTER_COMPONENT(PopupBaseRewardRanking)

void UIRewardRankingItem::SetData(const RankSeasonRewards& row, RankTier tier) {
  // A range of one place, such as 1 to 1, reads "1" and gets the tier's symbol. A range from 4 to
  // 10 reads "4-10" and has its symbol hidden, which matters when a cell is reused.
  const bool isOnePlace = row.rankFrom == row.rankTo;
  _borderRankImg->Owner().SetActive(isOnePlace);
  if (isOnePlace) LoadSymbol(tier).Forget();
  SetRank(isOnePlace ? std::to_string(row.rankFrom) : fmt::format("{}-{}", row.rankFrom, row.rankTo));
  SetRewards(row.rewards);
}

void UIRewardRankingItem::SetBorderRank(RankTier tier) {
  SetRank(EnumName(tier));
  LoadSymbol(tier).Forget();
}

Task<> UIRewardRankingItem::LoadSymbol(RankTier tier) {
  // The wait is tied to DisableToken, so a cancelled load does not assign its sprite.
  _borderRankImg->sprite = co_await Utils::GetSpriteAtlasRankingIconSymbol(tier).WithCancellation(DisableToken());
}

void UIRewardRankingItem::SetRewards(const std::vector<BaseItemConfig>& items) {
  _rewards->SetData(Utils::ConvertBaseItem(items));
}

void UIRewardRankingItem::SetRank(std::string text) { _rankingTxt->SetText(std::move(text)); }

Task<> PopupBaseRewardRanking::Initialize(Args args) {
  args.Read(_database);
  _titleTxt->SetText(_database.title);
  RefreshUI();
  return BasePopup::Initialize(args);
}

void PopupBaseRewardRanking::RefreshUI() {
  if (!_scroller->Delegate()) _scroller->SetDelegate(this);
  _scroller->ReloadData(0);

  const RankSeasonRewardsConfig& tier = *_database._database;
  const int place = _database.myRank;
  // The limit is looked up for Tower, whatever ladder the popup was opened from.
  const int max = RankTierExtensions::GetMaxLeaderboardCount(tier.rank, GameMode::Tower);
  _myRank->SetBorderRank(tier.rank);
  // Has to follow SetBorderRank, which writes the tier's name into the same label. With a limit of
  // 100, place 101 and beyond read "101++".
  _myRank->SetRank(place > max ? fmt::format("{}++", max + 1) : std::to_string(place));
  // Both ends count, so places 4 and 10 both fall into 4-10.
  const auto row = std::ranges::find_if(
      tier.rewards, [=](const RankSeasonRewards& each) { return each.rankFrom <= place && place <= each.rankTo; });
  // Without a matching range an empty list is set, in place of any rewards shown before.
  _myRank->SetRewards(row == tier.rewards.end() ? std::vector<BaseItemConfig>() : row->rewards);
}

Task<Ref<ListCell>> PopupBaseRewardRanking::GetCellView(Ref<RecyclingList> list, int dataIndex) {
  const auto cell = list->GetCellView<UIRewardRankingItem>(_rankRewardPrefab.key);
  cell->SetData(_database._database->rewards.at(dataIndex), _database._database->rank);
  co_return cell;
}
