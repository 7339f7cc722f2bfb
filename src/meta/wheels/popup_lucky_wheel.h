#pragma once

#include <string>

#include "ui/framework/popups/lucky_wheel_items.h"
#include "ui/framework/windows/base_popup.h"

class Animator;
class DeviceInputHandler;
class FigureGraphic;
class JackpotSlotController;
class Label;

/// Spins a reel onto a prize that its opener has already chosen, and closes. Its argument is a `PopupLuckyWheelData`,
/// whose `OnClosed` gives the prize. In a battle the hero stands still meanwhile.
class PopupLuckyWheel : public BasePopup {
 public:
  Task<> Initialize(Args args) override;
  void OnStart() override;
  void OnEnable() override;
  void OnDisable() override;

 private:
  void OnClickButtonSpine();
  Task<> OnClickButtonSkip();
  Task<> RestAndClose();
  void SetSpinning(bool isSpinning);
  /// The reel ends once, by itself or by a tap.
  void RingOnce();

  Ref<FigureGraphic> m_MagicianGirl;
  std::string m_IdleAnimation;
  std::string m_ActionAnimation;
  Ref<Button> buttonSpine;
  Ref<Button> buttonSkip;
  Ref<SceneObject> textTabToSkip;
  Ref<Label> textPrize;          // shows from the landing on
  Ref<Animator> m_SpinAnimator;  // of the reel's frame
  float timeDelayClose = 2;      // from the landing
  float timeDelaySoundEnd = 2;   // from the start of the spin
  float timeDelaySkip = 1;       // from a skip to the closing
  Ref<JackpotSlotController> _jackpotController;
  FIELDS(PopupLuckyWheel, m_MagicianGirl, m_IdleAnimation, m_ActionAnimation, buttonSpine, buttonSkip, textTabToSkip,
         textPrize, m_SpinAnimator, timeDelayClose, timeDelaySoundEnd, timeDelaySkip, _jackpotController)

  CancelSource _cts;  // ends with a skip
  std::function<void()> _onClosePopup;
  Ref<DeviceInputHandler> heroInput;  // while it is switched off
  int targetIndex = 0;
  bool hasRung = false;
};

/// A plain popup for a reel that something else drives.
class PopupJackpot : public BasePopup {};
