/*
 * Dresses the shared ladder popup for the raid. Setup stops the old countdown, starts a new one if
 * the popup shows the raid's ladder and a season is loaded, and passes the player's tier to the
 * rank view. A click on the reward button reads the record and the cached ladder page at that
 * moment, so it goes by what has been fetched since Setup.
 */
#include "config/core/localize_utils.h"
#include "config/modes/boss_raid_table.h"
#include "meta/boss_raid/boss_raid_mode_controller.h"
#include "meta/boss_raid/boss_raid_widgets.h"
#include "meta/leaderboards/popup_base_leaderboard.h"
#include "meta/leaderboards/popup_base_reward_ranking.h"
#include "platform/core/scope.h"
#include "ui/framework/navigation/screen_navigator.h"
#include "ui/framework/widgets/show.h"
#include "ui/framework/widgets/time_remain.h"
#include "ui/framework/windows/decorator.h"
#include "ui/framework/windows/seasonal_window.h"

/// Adds to the raid's ladder what the season brings: the player's tier, the time left and the rewards.
class UIBossRaidLeaderboardDecorator : public Component, public IDecorator {
 public:
  Task<> Setup(Ref<Component> window, CancelToken) override {
    const BossRaidModeController& raid = *_raid;
    _leaderboardTimeRemain->StopUpdateTimeRemain();
    // Operators also look at other modes' ladders here, and at those of a raid that they have not entered.
    const Ref<PopupBaseLeaderboard> ladder = window.As<PopupBaseLeaderboard>();
    // Without ConfigData the raid counts as resting with 0 s left, so a countdown started then
    // would be at its end at once.
    const bool hasSeason = raid.ConfigData && ladder && ladder->Mode() == GameMode::BossRaid;
    ShowPart(_leaderboardTimeRemain, hasSeason);
    if (hasSeason) CountDown(ladder, raid);
    const auto record = raid.UserServerData();
    // Null hides the view, be it for want of a record or of a rank in it.
    rankView->SetData(record && record->UserRankBossRaid ? &*record->UserRankBossRaid : nullptr);
    return {};
  }

  void Inject(Scope& scope) override {
    _raid = scope.Resolve<BossRaidModeController>();
    _users = scope.Resolve<UserModelsServices>();
  }
  void OnStart() override {
    _rewardRankingButton->onClick.Subscribe(this, &UIBossRaidLeaderboardDecorator::OnRewardRankButtonClick);
  }

 private:
  /// The ladder closes with the season.
  void CountDown(const Ref<PopupBaseLeaderboard>& ladder, const BossRaidModeController& raid) {
    CloseWithSeason(ladder, raid.GetTimeRemain()).Forget();
    // Time and sentence follow the same test: to the end of play while the season runs, to the
    // next season during the rest.
    _leaderboardTimeRemain->SetTimeRemain(raid.GetTimeRemain(),
                                          (raid.IsRestTime() ? _restTimeLcl : _remainTimeLcl).Text(),
                                          TimeRemainFormatType::AutoFull);
  }
  void OnRewardRankButtonClick() {
    const BossRaidModeController& raid = *_raid;
    const auto record = raid.UserServerData();
    // Without a record the popup lists the rewards of Silver.
    const RankTier tier = record ? record->RankCurrent() : RankTier::Silver;
    PopupBaseRewardRankingDataSource source{._database = raid.Database->GetRankSeasonRewards(tier),
                                            .title = LocalizeUtils::GetRankRewardTitle(tier)};
    if (raid._leaderboardCache) {
      // The cache is the last page that was read. If the player is not on it, `myRank` keeps its
      // default.
      if (const auto own = raid._leaderboardCache->EntryOf(_users->UID())) source.myRank = own->Rank;
    }
    ScreenNavigator::ContainerManager()->LoadModalAsync("PopupBaseRewardRanking", {source}).Forget();
  }

  Ref<UIBossRaidSeasonRankView> rankView;
  Ref<UITimeRemain> _leaderboardTimeRemain;
  Ref<Button> _rewardRankingButton;
  LocalizedString _restTimeLcl;
  LocalizedString _remainTimeLcl;
  FIELDS(UIBossRaidLeaderboardDecorator, rankView, _leaderboardTimeRemain, _rewardRankingButton, _restTimeLcl,
         _remainTimeLcl)

  Ref<BossRaidModeController> _raid;
  Ref<UserModelsServices> _users;
};

REGISTER_COMPONENT(UIBossRaidLeaderboardDecorator)
