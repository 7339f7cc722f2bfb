#pragma once

#include <array>
#include <string>
#include <vector>

#include "platform/core/event.h"
#include "platform/draw/painter.h"
#include "platform/draw/sprite.h"
#include "platform/scene/component.h"

class Animator;
class BaseButton;
class EventSummerController;
class Image;
class Label;
class ProgressBar;
class RectTransform;
struct EventSummerGachaTier;

/// The second stage of a cast. The fish swims right while the player holds a button, and left otherwise. It is landed
/// once it has been long enough inside a zone that will not stay in one place.
class UICatchFish : public Component {
 public:
  /// Begins the stage. Its view must be showing.
  void SetData(const EventSummerController& controller, int gachaTier);
  void OnClickButtonAutoCatch();
  void OnPointerDown();
  void OnPointerUp() { _isHoldingButton = false; }

  void OnStart() override;
  void OnFrame() override;
  void OnDisable() override;

  Event<bool, int> OnComplete;  // whether it was landed, and the cast's tier
  bool isPlayerAway = false;    // and it waits for him

 private:
  /// It cools down, can be used, and then holds the fish for a while.
  enum class AutoCatch { Cooling, Ready, Running };

  void Reset();
  void SetAutoCatch(AutoCatch state);
  void RunAutoCatch(float seconds);
  void CatchZoneJump();
  void MoveCatchZone(float seconds);
  void MoveFish(float seconds);
  /// How much of the fish lies inside the zone, in percent.
  float Overlap() const;
  void UpdateTextInfo(float overlap);
  void EndSuccess() { End(true); }
  void EndFail() { End(false); }
  void End(bool isSuccess);

  Ref<Transform> posLeft;  // the ends of the bar
  Ref<Transform> posRight;
  Ref<RectTransform> catchZoneBG;
  Ref<RectTransform> fish;
  Ref<ProgressBar> processCooldown;
  Ref<Image> processFish;
  Ref<BaseButton> buttonClick;
  Ref<BaseButton> buttonAutoCatch;
  Ref<Image> coolDownAutoCatch;
  Ref<Label> textAutoCatch;
  Ref<SceneObject> goFxNormal;
  Ref<SceneObject> goFxPower;
  Ref<SceneObject> fxCanAutoCatch;
  std::vector<Paint> paintsProcessFish;  // during an auto-catch, and otherwise
  Ref<SceneObject> fxFishIncrease;
  Ref<Animator> animatorFishIncrease;
  Ref<Label> textInfo;
  Ref<Image> imageInfo;
  std::vector<Sprite> spriteInfo;    // usually, and while an auto-catch waits
  float timeCatchZoneBGMove = 0.5f;  // seconds of a jump
  float coolDown = 2;                // seconds in which to land the fish
  float speedFishReduce = 30;        // canvas units in a second
  float timeCooldownAutoCatch = 1;   // seconds until it can be used
  float timeRemainAutoCatch = 1;     // seconds that it lasts
  float autoCatchProgessionBarIncreaseSpeed = 0.08f;
  FIELDS(UICatchFish, posLeft, posRight, catchZoneBG, fish, processCooldown, processFish, buttonClick, buttonAutoCatch,
         coolDownAutoCatch, textAutoCatch, goFxNormal, goFxPower, fxCanAutoCatch, paintsProcessFish, fxFishIncrease,
         animatorFishIncrease, textInfo, imageInfo, spriteInfo, timeCatchZoneBGMove, coolDown, speedFishReduce,
         timeCooldownAutoCatch, timeRemainAutoCatch, autoCatchProgessionBarIncreaseSpeed)

  const EventSummerGachaTier* _gachaTierConfig = nullptr;
  std::array<std::string, 4> strInfos;
  bool _isPlaying = false;
  bool _isHoldingButton = false;
  float _processFish = 0;  // from 0 to 1
  float timeLeft = 0;
  AutoCatch autoCatch{};
  float autoCatchLeft = 0;  // seconds of its state
  int jumpsLeft = 0;
  float nextJump = 0;  // in seconds
  float jumpFrom = 0;
  float jumpTo = 0;
  float jumpTime = 0;  // since it began
};
