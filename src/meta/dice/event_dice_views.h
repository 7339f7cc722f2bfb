#pragma once

#include <string>

#include "config/core/base_item.h"
#include "platform/scene/component.h"

class Animator;
class EventDiceController;
class FigureGraphic;
class Image;
class Label;
struct EventDiceBoxConfig;

/// A box of the dice board.
class UIEventDiceBox : public Component {
 public:
  /// `bonus` is the number of times that it pays.
  void SetData(const EventDiceBoxConfig& row, int bonus);
  /// Lights it up while the hero passes.
  void Trigger();
  /// The hero has stopped here.
  void ShowFXCurrent();

  void OnDisable() override;

 private:
  Ref<Label> textTitle;
  Ref<Label> textQuantity;
  Ref<Image> icon;
  Ref<Animator> animator;
  Ref<SceneObject> goFXCurrent;
  Ref<SceneObject> goGift;
  Ref<SceneObject> goLuckeyWheel;
  FIELDS(UIEventDiceBox, textTitle, textQuantity, icon, animator, goFXCurrent, goGift, goLuckeyWheel)
  CancelSource _cst;
  CancelSource _cstFXCurrent;
};

/// A die that is thrown.
class UIDiceSkeleton : public Component {
 public:
  void Show(int number);

 private:
  Ref<FigureGraphic> skeletonGraphic;
  FIELDS(UIDiceSkeleton, skeletonGraphic)
};
