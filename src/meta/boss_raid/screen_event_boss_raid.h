#pragma once

#include <memory>

#include "platform/assets/string_tables.h"
#include "server/sync/user_models_services.h"
#include "ui/framework/windows/base_menu.h"
#include "ui/framework/windows/ui_base_tab_content.h"

class BossRaidModeController;
class UIBaseMenuRanking;
class UIBossRaidButtonStart;
class UIBossRaidSeasonView;
class UIBossRaidTreasurePlayTimeView;

/// The raid's start screen. Its optional argument is the ladder, which it then need not fetch.
class ScreenEventBossRaid : public BaseMenu, public IRefresh {
 public:
  using Board = std::shared_ptr<UserModelsServices::BossRaidBoard>;

  Task<> Initialize(Args args) override;
  Task<> OnRefresh() override;
  void EnterByPopupAction() override;

  void Inject(Scope& scope) override;
  void OnStart() override;
  void OnEnable() override;

 private:
  Task<> RefreshUI();
  Task<> Fill();
  Task<> RefreshRanking();
  void RecordsButtonBossRaidHandler();
  void RankButtonBossRaidHandler();
  /// A sweep: the best raid so far counts once more.
  void SkipButtonBossRaidHandler();
  Task<> Sweep(BattleRecordItem best);
  void SetupStart();

  Ref<UIBossRaidButtonStart> m_ButtonStart;
  Ref<Button> m_ButtonRecords;
  Ref<Button> m_ButtonRank;
  Ref<Button> m_ButtonSkip;
  Ref<UIBossRaidSeasonView> m_SeasonView;
  Ref<UIBossRaidTreasurePlayTimeView> m_TreasurePlayView;
  Ref<UIBaseMenuRanking> m_RankView;
  Ref<Label> m_NoRanking;
  Ref<SceneObject> m_Resting;
  std::vector<Ref<SceneObject>> m_Facts;  // what the seasons tell, and so waits for them
  LocalizedString m_YouNeedCompleteABattleBefore;
  LocalizedString m_SkipSuccess;
  FIELDS(ScreenEventBossRaid, m_ButtonStart, m_ButtonRecords, m_ButtonRank, m_ButtonSkip, m_SeasonView,
         m_TreasurePlayView, m_RankView, m_NoRanking, m_Resting, m_Facts, m_YouNeedCompleteABattleBefore, m_SkipSuccess)

  Ref<BossRaidModeController> controller;
  Ref<UserModelsServices> users;
  Board data;  // none asks for a new one
};
