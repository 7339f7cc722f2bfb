#pragma once

#include <vector>

#include "config/core/base_item.h"
#include "config/enums/game_mode.h"
#include "platform/assets/string_tables.h"
#include "platform/core/task.h"
#include "platform/data/fields.h"
#include "platform/scene/component.h"
#include "server/title/schedules.h"

class BattleData;
class BaseButton;
class Button;
class HeroController;
class IGameData;
class Image;
class Label;
class PeriodBegun;
class ProgressBar;
class QuestManager;
class UIBaseItem;
class UIDifficulty;
class UIListBaseItem;
class UINoti;
class UITimeRemain;
struct WeeklyEventConfig;
struct WeeklyEventUserData;

/// A reward on the bar of cleared rooms.
class UIWeeklyEventAchievementReward : public Component {
 public:
  void SetData(int index, const ItemPtr& reward, bool canClaim, bool claimed, std::function<void(int)> onClaim);

  void OnStart() override;

 private:
  Ref<UIBaseItem> BaseItem;
  Ref<SceneObject> goCanClaimed;
  Ref<SceneObject> goClaimed;
  Ref<Button> buttonClaim;
  FIELDS(UIWeeklyEventAchievementReward, BaseItem, goCanClaimed, goClaimed, buttonClaim)

  bool _canClaim = false;
  int _index = 0;
  std::function<void(int)> _onClaim;
};

/// A weekly dungeon that is open today: what it favours and pays, and the ways to play it.
class UIWeeklyEvent : public Component {
 public:
  void SetData(WeeklyEvent event, int heroId);

  void Inject(Scope& scope) override;
  void OnStart() override;

 protected:
  virtual void AfterRefresh() {}
  /// Above the pool of the dungeon. Equipment is not in this list, but for what is added.
  void UpdateItemPossibleReward(ItemList extraItems = {});
  void SetIconBonus(const ::BaseItem& item);
  WeeklyEventUserData& Record() const;

  const WeeklyEventConfig* _weeklyEventConfig = nullptr;
  WorldDifficultyType _difficultyType = WorldDifficultyType::Easy;
  int _eventId = 0;
  Ref<Image> iconBonus;

 private:
  void Refresh();
  void RefreshAchievements();
  void RefreshPlays();
  /// The card's plays go with it, also while they show.
  Task<> RefreshWhenCardEnds();
  int FindPlayLimit() const;
  // For a run, or for skipping one. The last two tell the player what he lacks.
  ItemPtr PlayCost() const;
  bool MayPlay() const;
  bool PayForPlay();
  /// Until the last of the days in a row on which it is open.
  int64_t SecondsLeft() const;
  float Progress() const;
  bool CanClaim(int index) const;
  void OnSelectDifficulty(WorldDifficultyType difficulty);
  void HandleOnClaimAchievement(int index);

  void OnClickButtonPlay();
  void HandleOnClickButtonPlayAds();
  void ShowAdsComplete(const PeriodBegun& day);
  void OnPlay();
  void MarkSeen() const;

  void HandleOnClickButtonSweep() { SweepTask(); }
  bool CheckSwipeCardAvailable() const;
  void SweepTask();
  ItemList GenerateSweepReward() const;

  Ref<UITimeRemain> timeRemain;
  Ref<Label> textTitle;
  Ref<Label> textBonus;  // none where the layout has a text of its own
  Ref<ProgressBar> AchievementProgression;
  std::vector<Ref<UIWeeklyEventAchievementReward>> AchievementRewards;
  Ref<UIListBaseItem> itemPossibleReward;
  Ref<UIDifficulty> Difficulty;
  Ref<Label> textLimit;
  Ref<ProgressBar> progressionLimit;
  std::vector<Ref<Label>> textSpent;  // the price on each button
  Ref<BaseButton> buttonPlay;
  Ref<BaseButton> buttonPlayAds;
  Ref<BaseButton> buttonSweep;
  Ref<UINoti> uiNoti;
  Ref<Transform> picture;  // the parent of the event's own
  LocalizedString sweepNotAvailableKey;
  LocalizedString winADifficultyToSweepKey;
  FIELDS(UIWeeklyEvent, timeRemain, textTitle, iconBonus, textBonus, AchievementProgression, AchievementRewards,
         itemPossibleReward, Difficulty, textLimit, progressionLimit, textSpent, buttonPlay, buttonPlayAds, buttonSweep,
         uiNoti, picture, sweepNotAvailableKey, winADifficultyToSweepKey)

  WeeklyEvent _weeklyEvent;
  int _heroId = 0;
  Ref<BattleData> battleData;
  Ref<IGameData> gameData;
  Ref<HeroController> heroController;
  Ref<QuestManager> questManager;
  CancelSource cardEnd;
};

/// Shows the picture of a weekly event in that place.
void ShowWeeklyEventArt(const Ref<Transform>& place, int eventId);
