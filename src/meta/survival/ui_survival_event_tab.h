#pragma once

#include <functional>
#include <vector>

#include "meta/events_hub/event_tab.h"

class BaseButton;
class BattleData;
class IGameData;
class Label;
class ProgressBar;
class SurvivalModeController;
class UIChallengeItem;
class UITimeRemain;

/// The survival event's page: the day's modifiers and best time, and the ways to play.
class UIEventSurvival : public Component {
 public:
  using HeroChoice = std::function<int()>;

  /// Turns the event's day, if need be, and pays for the best run of the last.
  void Refresh(HeroChoice getHero);

  void Inject(Scope& scope) override;
  void OnStart() override;

 private:
  void UpdateUI();
  void ShowModifiers() const;
  void ShowPlays() const;

  void PlayActionHandler();
  void PracticePlayActionHandler();
  void OnAcceptPlayPractice();
  void PlayAdsActionHandler();
  void HighscoreRewardActionHandler() const;
  void StartRun(bool isPractice);

  Ref<UITimeRemain> m_TimeRemain;
  Ref<SceneObject> m_YourBestScoreGO;
  Ref<Label> m_YourBestScoreTxt;
  Ref<BaseButton> m_HighscoreRewardButton;
  Ref<UITimeRemain> m_TimeRemainHighscore;
  Ref<BaseButton> m_PracticeButton;
  Ref<BaseButton> m_PlayButton;
  Ref<BaseButton> m_PlayAdsButton;
  Ref<UIChallengeItem> m_DebuffPlayer;
  std::vector<Ref<UIChallengeItem>> m_BuffPlayer;
  Ref<BaseButton> m_CheatDebuff;  // these two are for testers
  Ref<BaseButton> m_CheatBuff;
  Ref<Label> m_LimitTxt;
  Ref<ProgressBar> m_LimitImage;
  FIELDS(UIEventSurvival, m_TimeRemain, m_YourBestScoreGO, m_YourBestScoreTxt, m_HighscoreRewardButton,
         m_TimeRemainHighscore, m_PracticeButton, m_PlayButton, m_PlayAdsButton, m_DebuffPlayer, m_BuffPlayer,
         m_CheatDebuff, m_CheatBuff, m_LimitTxt, m_LimitImage)

  Ref<IGameData> gameData;
  Ref<BattleData> battleData;
  Ref<SurvivalModeController> mode;
  HeroChoice getHero;
};

/// The hub's third tab.
class UISurvivalEventTab : public EventTab {
 public:
  bool CanOpen() override;
  Task<TabOpenResult> Open() override;

 private:
  void OnActiveTab();

  Ref<UIEventSurvival> m_Content;
  FIELDS(UISurvivalEventTab, m_Content)
};
