#pragma once

#include <vector>

#include "platform/core/event.h"
#include "platform/core/task.h"
#include "platform/data/fields.h"
#include "platform/scene/component.h"

class Button;
class ProgressBar;

/// What stands in for a video ad: a made-up advert over everything else, which runs for a few seconds whatever the time
/// scale. It can be closed at any moment, and counts as watched once it has run out.
class AdCard : public Component {
 public:
  /// The adverts take turns by `number`.
  static Ref<AdCard> Open(int number);
  /// While one is, the back key is its own.
  static bool IsShowing();

  /// Whether it was watched to the end.
  Task<bool> Closed() const { return closed.GetTask(); }

  void OnCreate() override;
  void OnFrame() override;
  void OnDestroy() override { closed.SetResult(IsFinished()); }

  Event<> onClicked;

 private:
  bool IsFinished() const { return elapsed >= seconds; }
  void Close() { Owner().Destroy(); }

  float seconds = 3;
  std::vector<Ref<Button>> adverts;
  Ref<SceneObject> playing;  // gives way to `claim`
  Ref<ProgressBar> progress;
  Ref<Button> claim;
  Ref<Button> close;
  FIELDS(AdCard, seconds, adverts, playing, progress, claim, close)

  float elapsed = 0;
  TaskSource<bool> closed;
};
