#pragma once

#include "config/core/base_item.h"
#include "platform/assets/string_tables.h"
#include "platform/core/task.h"
#include "ui/framework/buttons/base_button.h"
#include "ui/framework/windows/ui_base_tab_content.h"

class BattleData;
class BossRaidModeController;
class IAdsRuntime;
class IGameData;
class UIListSkeletonEnemy;
class UITimeRemain;
enum class RankTier;
struct BossRaidTreasurePlayConfig;
struct RankServerUser;

/// False, and the window closes, while there is no connection.
bool IsOnlineOrLeaves(const Component& part);

/// A player's tier in the boss raid.
class UIBossRaidSeasonRankView : public Component {
 public:
  /// Hidden without a standing.
  void SetData(const RankServerUser* rankModels);
  void SetView(RankTier rank);

 private:
  Task<> LoadIcon(RankTier rank);

  Ref<Image> m_RankIconImg;
  Ref<Label> m_RankNameTxt;
  FIELDS(UIBossRaidSeasonRankView, m_RankIconImg, m_RankNameTxt)
};

/// Pays for a raid with a ticket or, when there is none, with an ad, and starts it. It shows which of the two it is.
class UIBossRaidButtonStart : public BaseButtonExtendAction {
 public:
  void Setup(ItemPtr cost, std::shared_ptr<IAdsRuntime> placement, int season);
  void RefreshUI();
  void OnClicked() override;

  void Inject(Scope& scope) override;
  void OnEnable() override;

 private:
  int64_t Tickets() const;
  void OnJoinBattle();

  Ref<Label> m_DescriptionTxt;
  Ref<SceneObject> m_ButtonKey;
  Ref<SceneObject> m_ButtonAds;
  Ref<SceneObject> m_ButtonUnavailable;
  LocalizedString m_CommingTomorrowLocalize;
  LocalizedString m_LeftPlayLocalize;
  FIELDS(UIBossRaidButtonStart, m_DescriptionTxt, m_ButtonKey, m_ButtonAds, m_ButtonUnavailable,
         m_CommingTomorrowLocalize, m_LeftPlayLocalize)

  Ref<BattleData> battleData;
  Ref<BossRaidModeController> controller;
  Ref<IGameData> gameData;
  ItemPtr costKey;
  std::shared_ptr<IAdsRuntime> ads;
  bool isJoining = false;
};

/// The treasure for having fought so many raids: the one to take now, or else the next.
class UIBossRaidTreasurePlayTimeView : public BaseButtonExtendAction {
 public:
  void Init(Ref<BossRaidModeController> raid);
  void RefreshUI();
  void OnClicked() override;
  bool HasRewards() const { return configTarget != nullptr; }

 private:
  Task<> Claim();

  Ref<Label> m_DescriptionTxt;
  Ref<SceneObject> m_EffectClaimable;
  LocalizedString m_DescriptionLocalize;
  LocalizedString m_DescriptionTapToRewardsLocalize;
  FIELDS(UIBossRaidTreasurePlayTimeView, m_DescriptionTxt, m_EffectClaimable, m_DescriptionLocalize,
         m_DescriptionTapToRewardsLocalize)

  const BossRaidTreasurePlayConfig* configTarget = nullptr;
  Ref<BossRaidModeController> controller;
  bool isClaiming = false;
};

/// The present boss, and how the season stands: the time until it changes, the player's damage and their tier.
class UIBossRaidSeasonView : public Component {
 public:
  /// `refresh` is told when the boss changes or the season rests.
  Task<> Init(Ref<BossRaidModeController> controller, Ref<IRefresh> refresh);

 private:
  Task<> AnnounceSeason();
  static Task<> RefreshSoon(Ref<UIBossRaidSeasonView> self, Ref<IRefresh> refresh);

  Ref<UIListSkeletonEnemy> m_SkeletonEnemy;
  Ref<UIBossRaidSeasonRankView> m_Rank;
  Ref<Label> m_BossNameTxt;
  Ref<UITimeRemain> m_BossRaidChangeRemainTxt;
  Ref<Label> m_DailyBossRaidDamageDealTxt;
  LocalizedString m_BossRemainRestLocalize;
  LocalizedString m_BossRemainChangelocalize;
  LocalizedString m_BossMantainceComeInLocalize;
  LocalizedString m_BossEndSeasonLocalizeTitle;
  LocalizedString m_BossEndSeasonLocalizeDescription;
  FIELDS(UIBossRaidSeasonView, m_SkeletonEnemy, m_Rank, m_BossNameTxt, m_BossRaidChangeRemainTxt,
         m_DailyBossRaidDamageDealTxt, m_BossRemainRestLocalize, m_BossRemainChangelocalize,
         m_BossMantainceComeInLocalize, m_BossEndSeasonLocalizeTitle, m_BossEndSeasonLocalizeDescription)

  CancelSource cts;
};
