#pragma once

#include "platform/core/event.h"
#include "platform/data/fields.h"
#include "platform/scene/component.h"

class ProgressBar;
class RectTransform;
enum class RarityFishType;

/// The first stage of a cast. An arrow runs to and fro above a bar, and the player stops it: the nearer to the middle
/// of the marked zone, the better the cast.
class UIReelItIn : public Component {
 public:
  void Play();
  /// False when there was nothing to stop.
  bool Stop();

  void OnFrame() override;
  void OnDisable() override { _isPlaying = false; }

  Event<int> OnComplete;  // with the cast's tier, of which 0 is the best
  Event<> OnTimeOut;
  bool isPlayerAway = false;  // and it waits for him

 private:
  /// A little luck may make the cast one tier better.
  static int CalculatorGachaTier(RarityFishType zone);
  void MoveArrow() const;
  void TimeOut();

  Ref<Transform> arrow;
  Ref<Transform> posLeft;  // the ends of the bar
  Ref<Transform> posRight;
  Ref<RectTransform> epic;
  Ref<RectTransform> Legendary;
  Ref<ProgressBar> processTime;
  float speed = 1;         // runs from one end to the other in a second
  float timeCooldown = 2;  // seconds in which to stop it
  float rangeEpic = 3.5f;  // how wide the zones are drawn
  float rangeLegendary = 0.5f;
  FIELDS(UIReelItIn, arrow, posLeft, posRight, epic, Legendary, processTime, speed, timeCooldown, rangeEpic,
         rangeLegendary)

  bool _isPlaying = false;
  float _timeMoveing = 0;  // 1 at the far end, 2 when it is back
  float _timeProcess = 0;  // seconds left
};
