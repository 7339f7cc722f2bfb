#pragma once

#include "meta/daily_login/daily_login_runtime.h"
#include "platform/assets/string_tables.h"
#include "ui/framework/items/reward_item.h"
#include "ui/framework/windows/ui_base_tab_content.h"

class BaseButton;
class GameData;
class UITimeRemain;

/// A reward of the login calendar.
class UIDailyLoginReward : public UIRewardItem {
 public:
  using UIRewardItem::SetData;
  void SetData(ItemPtr item, bool canClaim) override;

 private:
  Ref<SceneObject> goCanClaim;
  FIELDS(UIDailyLoginReward, goCanClaim)
};

/// A day of the login calendar.
class UIDailyLoginItem : public Component {
 public:
  using ClickAction = std::function<void(const DailyLoginRuntime&)>;
  void SetData(const DailyLoginRuntime& runtime, ClickAction onClick);

  void OnStart() override;

 private:
  Ref<Label> textDay;
  Ref<Transform> items;
  std::vector<Ref<SceneObject>> goCanClaim;
  Ref<SceneObject> goClaimed;
  Ref<Button> buttonClick;
  FIELDS(UIDailyLoginItem, textDay, items, goCanClaim, goClaimed, buttonClick)

  DailyLoginRuntime day;
  ClickAction _onClick;
};

/// The seven days of the week's calendar. The first claim of a day is free, and each further one that is due costs an
/// ad. Leaving without the free one takes it, and so does the day's end.
class UIWeeklyLogin : public Component {
 public:
  void Refresh(std::function<void()> onRefresh);
  void HandleOnClickWeekly(const DailyLoginRuntime& day);
  void CheckAndClaimCurrenDay();

  void Inject(Scope& scope) override;
  void OnStart() override;
  void OnDisable() override;

 private:
  void ClaimByAd(const DailyLoginRuntime& day);

  std::vector<Ref<UIDailyLoginItem>> dailyLoginItems;
  Ref<BaseButton> buttonClaim;
  Ref<Label> hint;
  LocalizedString hintOfDay;
  LocalizedString hintOfMissedDays;
  FIELDS(UIWeeklyLogin, dailyLoginItems, buttonClaim, hint, hintOfDay, hintOfMissedDays)

  std::function<void()> _onRefresh;
  bool isFreeClaimDue = false;
  Ref<GameData> gameData;
};

/// The month's calendar, which the page keeps hidden.
class UIMonthlyLogin : public Component {
 public:
  void Refresh(std::function<void()> onRefresh);
  void HandleOnClickWeekly(const DailyLoginRuntime& day);

  void Inject(Scope& scope) override;

 private:
  std::vector<Ref<UIDailyLoginItem>> dailyLoginItems;
  FIELDS(UIMonthlyLogin, dailyLoginItems)

  std::function<void()> _onRefresh;
  Ref<GameData> gameData;
};

/// The page of the login calendar.
class UIDailyLogin : public UIBaseTabContent {
 public:
  Task<> Refresh() override;

 private:
  Ref<UITimeRemain> TimeRemain;
  Ref<UIWeeklyLogin> weekly;
  Ref<UIMonthlyLogin> monthly;
  FIELDS(UIDailyLogin, TimeRemain, weekly, monthly)
};
