#pragma once

#include "ui/framework/overlays/text_toasts.h"

class Boon;
class CanvasGroup;
class Image;

/// Announces a cleared room.
class ToastRoomCleared : public TimedToast {
 public:
  Task<> Initialize(Args) override {
    HideAfterDelay(TimeKind::Scaled);
    return {};
  }
};

/// Slides past with the boon that was just gained, which is its argument. A popup that stops the time, such as a boss's
/// introduction, makes it wait out of sight.
class ToastRewardBoon : public TimedToast {
 public:
  ToastRewardBoon() { timeDelay = 1.5f; }

  Task<> Initialize(Args args) override;
  void OnFrame() override;

 private:
  Task<> Slide(CancelToken token);
  void Place(const Transform& from, const Transform& to, float share, float alpha);

  Ref<Label> txtTitle;
  Ref<Label> txtDesc;
  std::vector<Ref<Image>> bgs;
  Ref<Image> icon;
  Ref<CanvasGroup> canvasGroup;
  Ref<Transform> goContent;
  Ref<Transform> positionLeft;
  Ref<Transform> positionMid;
  Ref<Transform> positionRight;
  float timeIn = 0.5f;
  float timeOut = 0.5f;
  FIELDS(ToastRewardBoon, txtTitle, txtDesc, bgs, icon, canvasGroup, goContent, positionLeft, positionMid,
         positionRight, timeIn, timeOut)

  std::shared_ptr<const Boon> _boon;
};
