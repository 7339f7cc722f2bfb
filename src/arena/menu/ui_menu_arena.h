#pragma once

#include <memory>
#include <optional>

#include "meta/events_hub/event_tab.h"
#include "meta/leaderboards/leaderboard_data.h"
#include "platform/assets/string_tables.h"

class ArenaLeaderboardRef;
class ArenaModeController;
class BaseButton;
class IRemoteConfigService;
class Image;
class Label;
class UILeaderboardView;
class UITimeRemain;
class UserModelsServices;

/// The arena's tab of the events hub: the season, the player's rank and leaderboard, and the ways into everything else.
class UIMenuArena : public EventTab {
 public:
  bool CanOpen() override;
  Task<TabOpenResult> Open() override;

  static std::string GetRankTitle(RankTier rankTier);

  void Inject(Scope& scope) override;
  void OnStart() override;

 private:
  /// False when the arena cannot be loaded.
  Task<bool> Enter();
  Task<bool> Refresh();
  void SetupTimeRemain();
  void SetCostPlay();
  void FetchLeaderboardUI();
  void OnHeroSelected() override;

  // What follows a countdown.
  Task<> OnPlayTimeEnd();
  Task<> OnRefreshTimeEnd();
  Task<> OnMaintenanceEnd();
  Task<> EnterNextSeason();
  /// Shows the arena with the player's latest record.
  Task<> Reopen();

  void HandleClickRule();
  void HandleClickRankReward();
  void HandleClickRecord();
  void HandleClickShop();
  void HandleClickPlay();

  Ref<UITimeRemain> uiTimeRemain;
  Ref<UITimeRemain> uiTimeRefreshLeaderboard;
  Ref<UILeaderboardView> leaderboardView;
  LocalizedString timeRefreshLeaderboardLocalize;
  Ref<Label> m_RankTitle;
  Ref<Image> m_RankImg;
  Ref<Label> m_Score;
  LocalizedString m_BossMantainceComeInLocalize;
  LocalizedString m_BossMaintanceEndLocalize;
  Ref<BaseButton> btnRule;
  Ref<BaseButton> btnRankReward;
  Ref<BaseButton> btnRecord;
  Ref<BaseButton> btnShop;
  Ref<BaseButton> btnPlay;
  Ref<Label> m_CostPlay;
  Ref<SceneObject> m_Resting;  // in place of the play button
  float delayBtnClick = 0.5f;  // between two clicks on a button
  FIELDS(UIMenuArena, uiTimeRemain, uiTimeRefreshLeaderboard, leaderboardView, timeRefreshLeaderboardLocalize,
         m_RankTitle, m_RankImg, m_Score, m_BossMantainceComeInLocalize, m_BossMaintanceEndLocalize, btnRule,
         btnRankReward, btnRecord, btnShop, btnPlay, m_CostPlay, m_Resting, delayBtnClick)

  Ref<ArenaModeController> controller;
  Ref<UserModelsServices> users;
  Ref<IRemoteConfigService> RemoteConfig;
  std::shared_ptr<ArenaLeaderboardRef> _leaderboardResponseModels;  // none asks for a new one
  std::optional<LeaderboardData> _leaderboardData;
};
