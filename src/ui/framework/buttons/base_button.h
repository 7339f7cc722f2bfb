#pragma once

#include "config/core/base_item.h"
#include "platform/tween/tween.h"
#include "platform/ui/button.h"
#include "platform/ui/image.h"

class Label;

ENUM(UISoundType, NormalButton, None, CloseButton, CheckButton, TabButton, OpenPopup, GainBesource, LevelUpItem, Fuse,
     ConfirmButton, BuyButton)

/// The game's behaviour for a `Button`: a sound, a dip, a pause between clicks and an inactive look. The style "game"
/// adds one to any button of the theme.
class BaseButton : public Component, public IPressHandler {
 public:
  template <class Owner, class Action>
  Subscription AddListener(Owner* owner, Action action) {
    return onClick.Subscribe(owner, std::move(action));
  }
  template <class Owner, class Method>
  void RemoveListener(Owner* owner, Method action) {
    onClick.Unsubscribe(owner, action);
  }

  virtual void HandleOnClick();
  virtual void PlaySound();
  virtual void SetBackground(const Sprite& sprite);
  virtual void SetTick(bool active);
  void SetBlack(bool isBlack);
  void SetText(std::string value);

  /// An inactive button is grey, or dull red without `isColorDefault`, and takes clicks only with `canClick`.
  virtual void SetActiveButton(bool isActive, bool canClick = false, bool isColorDefault = true);
  /// Red if the player cannot pay.
  virtual void SetActiveButton(bool isActive, const ItemPtr& quantityGoldNeed, bool canClick);
  /// Active if the player can pay it all, and red if only the coins are short. It always takes clicks.
  void SetActiveButton(const ItemPtr& coin, const ItemList& itemSpents);
  void SetActiveButton(const ItemPtr& coin, const ItemPtr& itemSpent) { SetActiveButton(coin, ItemList{itemSpent}); }

  /// Of `Content`, on unscaled time.
  void Scale(float duration, Vec3 end, std::function<void()> callback, Ease ease);
  /// Fills the references that the template left out.
  virtual void SetReference();

  void OnBind() override { SetReference(); }
  void OnStart() override;
  void OnPointerDown(const PointerEvent& event) override;
  void OnPointerUp(const PointerEvent& event) override;

  Ref<Button> buttonClick;
  bool activeEffect = true;
  Ref<Transform> Content;
  float scalePointerDown = 0.9f;
  float timeDelayClick = 0;  // of game time, for which it is blocked after a click
  UISoundType SoundType = UISoundType::NormalButton;
  bool muteSound = false;
  std::vector<Ref<Image>> icons;  // whose sprite shows the state
  Ref<Image> Background;
  Sprite deactiveSprite;
  Sprite spriteColorRed;
  Sprite spriteImageActive;  // that of the first icon, unless set
  Ref<SceneObject> goBlack;
  Ref<Label> text;
  Color colorTextActive;
  Color deactiveColorText;
  Ref<SceneObject> tickGO;
  FIELDS(BaseButton, buttonClick, activeEffect, Content, scalePointerDown, timeDelayClick, SoundType, muteSound, icons,
         Background, deactiveSprite, spriteColorRed, spriteImageActive, goBlack, text, colorTextActive,
         deactiveColorText, tickGO)

  Event<> onClick;
  std::function<void()> actonPointerUp;
  std::function<void()> actonPointerDown;
  std::function<void()> completeEffectPointerUp;
  std::function<void()> completeEffectPointerDown;

 private:
  bool CanDip() const { return activeEffect && Content && Content->Owner().IsActive(); }
  Task<> DelayClick();

  Tween _sequenceScale;
  bool isDipped = false;
  std::vector<std::pair<Ref<Image>, Color>> imageDelayClick;  // as they were at the first delayed click
};

/// Adds one fixed action to the `BaseButton` on its object.
class BaseButtonExtendAction : public Component {
 public:
  virtual void OnClicked() = 0;
  void OnStart() override;

 protected:
  Ref<BaseButton> baseButton;
};
