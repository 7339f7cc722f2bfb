/*
 * Shows what each band of places earns, by tier and by day or season. The kind comes from the
 * toggles and the tier from currentRankSelect; a change of either ends in ReloadView, which picks
 * the table and hands it to the list. The list works out the player's tier and place, and each row
 * marks itself if its band holds him. Initialize must read the controller before it chooses a
 * tier, since that already loads the list.
 */
#include "arena/menu/popup_arena_rewards.h"

#include <algorithm>

#include "config/modes/arena_table.h"
#include "domain/rewards/reward_lists.h"
#include "foundation/logging/debug.h"
#include "platform/ui/image.h"
#include "platform/ui/label.h"
#include "platform/ui/progress_bar.h"
#include "platform/ui/toggle.h"
#include "services/analytics/analytics_service.h"
#include "services/analytics/button_click.h"
#include "ui/framework/items/item_lists.h"
#include "ui/framework/widgets/show.h"

REGISTER_COMPONENT(UIArenaRankButton)
REGISTER_COMPONENT(UIArenaRewardItem)
REGISTER_COMPONENT(UIArenaRewardContent)
REGISTER_COMPONENT(PopupArenaRewards)

namespace {

/// A band that reaches this far is open-ended.
constexpr int kOpenEnd = 300;

std::string NameOf(const RankSeasonRewards& band) {
  // Tested first, so a band of one place is a bare number even at the open end. Otherwise 4 to 10
  // reads 4-10, and 101 to 300 reads 101+.
  if (band.rankFrom == band.rankTo) return std::to_string(band.rankFrom);
  if (band.rankTo >= kOpenEnd) return fmt::format("{}+", band.rankFrom);
  return fmt::format("{}-{}", band.rankFrom, band.rankTo);
}

}  // namespace

void UIArenaRankButton::Mark(float scale, bool isChosen) {
  Scale(0, Vec3(scale), {}, scaleEase);
  ShowState(*this, "Chosen", isChosen);
}

// A band

void UIArenaRewardItem::Reload(const RankSeasonRewards& band, int playerRank, bool hasPlayer) {
  rankingTxt->SetText(NameOf(band));
  // Places count from 1. With four borders, places 1 to 3 take their own, and a band from 11 takes
  // the last, at index 3.
  rankBorderImg->sprite = rankBorders.at(std::min<size_t>(band.rankFrom, rankBorders.size()) - 1);
  const bool isPlayers = hasPlayer && band.Holds(playerRank);
  playerBg->SetActive(isPlayers);
  commonBg->SetActive(!isPlayers);
  if (!band.rewards.empty()) listRewards->SetData(Utils::ConvertBaseItem(band.rewards));
}

// The list

void UIArenaRewardContent::SetRewardsData(const ArenaModeController& arena, const RankSeasonRewardsConfig* table) {
  // Only the pointer is kept, so the table must outlive its use here. A null table gives an empty
  // list.
  _rewardsSeason = table;
  const auto record = arena.UserServerData();
  if (const RankServerUserData* rank = record ? record->GetUserRankData() : nullptr) {
    _playerTier = rank->Rank;
    // One is added because the bands count places from 1.
    _playerRank = arena.GetPredicateRankUserData() + 1;
  }
  Init();
  Debug::Log("##<color=green>--RELOADING ARENA REWARD CONTENT--</color>##");
  Debug::Log(fmt::format("##<color=green>--RANK TIER {} & REWARD TYPE {}--</color>##", arena.RewardOption.RankTier,
                         arena.RewardOption.RewardType));
}

int UIArenaRewardContent::CountData() const {
  return _rewardsSeason ? static_cast<int>(_rewardsSeason->rewards.size()) : 0;
}

void UIArenaRewardContent::SetDataItem(Ref<ListCell> item, int dataIndex) {
  // Every tier has its own places, so the player's place counts only in the table of his own tier.
  item.As<UIArenaRewardItem>()->Reload(_rewardsSeason->rewards.at(dataIndex), _playerRank,
                                       _playerTier == _rewardsSeason->rank);
}

// The popup

void PopupArenaRewards::OnStart() {
  BasePopup::OnStart();
  // The toggle's index is cast straight to the kind, so the toggles must keep the order of the
  // enum.
  kinds->onPressed.Subscribe(this, [this](int kind) { OnClickRewardButton(ERewardType(kind)); });
  for (const Ref<UIArenaRankButton>& button : rankButtons) {
    button->AddListener(this, [this, button] { RankButtonOnClick(*button); });
  }
}

Task<> PopupArenaRewards::Initialize(Args args) {
  args.Read(_controller);
  // Set silently, so that opening the popup does not count as a click in the analytics or load the
  // list an extra time.
  kinds->Toggles().front()->SetOnWithoutNotify(true);
  const auto record = _controller->UserServerData();
  const RankServerUserData* rank = record ? record->GetUserRankData() : nullptr;
  // A player without a rank starts at Silver.
  const int tier = static_cast<int>(rank ? rank->Rank : RankTier::Silver);
  constexpr float kHighest = static_cast<float>(RankTier::Challenger2);
  filledRankProgress->SetValue(static_cast<float>(tier) / kHighest);
  // A tier beyond the last button selects the last one: with five buttons, tier 7 gives index 4.
  RankButtonOnClick(*rankButtons.at(std::min<size_t>(tier, rankButtons.size() - 1)));
  return BasePopup::Initialize(args);
}

void PopupArenaRewards::OnClickRewardButton(ERewardType kind) {
  const bool isSeason = kind == ERewardType::Season;
  ZQAnalyticsService::button_click(ButtonClickCategory::arena,
                                   isSeason ? ButtonClick::arena_season_reward : ButtonClick::arena_today_reward, 0);
  ReloadView();
}

void PopupArenaRewards::RankButtonOnClick(UIArenaRankButton& button) {
  // All are reset before one is raised, so a single button stays marked whichever was chosen
  // before.
  for (const Ref<UIArenaRankButton>& each : rankButtons) each->ScaleDown();
  button.ScaleUp();
  currentRankSelect = button.rankTier;
  ReloadView();
}

void PopupArenaRewards::ReloadView() {
  const ArenaPvPConfig& table = *_controller->ArenaConfig;
  // Read from the toggles on each reload, so choosing another tier keeps the kind, and choosing
  // another kind keeps the tier.
  const bool isSeason = ERewardType(kinds->SelectedIndex()) == ERewardType::Season;
  contentRewards->SetRewardsData(*_controller, isSeason ? table.GetRankSeasonRewards(currentRankSelect)
                                                        : table.GetRankDailyRewards(currentRankSelect));
}
