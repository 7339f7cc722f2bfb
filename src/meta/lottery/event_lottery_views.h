/*
 * Holds the pieces that the lottery screen fills: a ring box with a prize and a light, and a bar
 * with a list of rewards for draw counts. Data comes down through `SetData`, where the controller
 * is a const reference to read from. A click on a reward is reported back up through the callback
 * it was given.
 */
#pragma once

#include "config/core/base_item.h"
#include "platform/scene/component.h"

class Button;
class ButtonShowToolTip;
class EventLotteryController;
class Image;
class Label;
class ProgressBar;
class UIBaseItem;

/// A prize on the lottery's ring.
class UIEventLotteryBox : public Component {
 public:
  void SetData(const ItemPtr& item);
  // Switches `goActive` rather than the box itself, so the component stays active when the light
  // moves on.
  void SetActive(bool isLit) { goActive->SetActive(isLit); }

 private:
  Ref<SceneObject> goActive;
  Ref<Image> background;
  Ref<Image> icon;
  Ref<Label> textAmount;
  Ref<ButtonShowToolTip> ShowToolTip;
  FIELDS(UIEventLotteryBox, goActive, background, icon, textAmount, ShowToolTip)
};

/// A reward for so many draws.
class UIEventLotteryContinousItem : public Component {
 public:
  void SetData(int index, const EventLotteryController& controller, std::function<void(int)> onClick);
  void OnStart() override;

 private:
  Ref<UIBaseItem> itemReward;
  Ref<Label> textCount;
  Ref<Button> buttonClick;
  Ref<SceneObject> goCanClaim;
  FIELDS(UIEventLotteryContinousItem, itemReward, textCount, buttonClick, goCanClaim)
  int _index = 0;
  std::function<void(int)> _onClick;
};

/// The bar of the rewards for so many draws.
class UIEventLotteryContinous : public Component {
 public:
  void SetData(const EventLotteryController& controller);

 private:
  Ref<ProgressBar> process;
  std::vector<Ref<UIEventLotteryContinousItem>> items;
  FIELDS(UIEventLotteryContinous, process, items)
};
