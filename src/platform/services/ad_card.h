#pragma once

#include <vector>

#include "platform/core/task.h"
#include "platform/data/fields.h"
#include "platform/services/service_card.h"

class Button;
class ProgressBar;

/// What stands in for a video ad: a made-up advert, which runs for a few seconds. It can be closed at any moment, and
/// counts as watched once it has run out.
class AdCard : public ServiceCard {
 public:
  /// The adverts take turns by `number`.
  static Ref<AdCard> Open(int number);

  /// Whether it was watched to the end.
  Task<bool> Closed() const { return closed.GetTask(); }

  void OnCreate() override;
  void OnFrame() override;
  void OnDestroy() override { closed.SetResult(IsFinished()); }

  Event<> onClicked;

 private:
  bool IsFinished() const { return elapsed >= seconds; }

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
