#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "config/enums/tutorial_types.h"
#include "platform/core/task.h"
#include "platform/scene/transform.h"

class Button;
class FeatureTutorialStepRuntime;
struct FeatureTutorialStep;
struct TutorialRequest;

using OnFinishTutorialStep = std::function<void(const TutorialRequest&)>;
using OnFuncCreateRuntimeTutorialStep =
    std::function<std::shared_ptr<FeatureTutorialStepRuntime>(const FeatureTutorialStep&, const TutorialRequest&)>;

/// A step that a window wants shown.
struct TutorialRequest {
  ETutorialCategory feature = ETutorialCategory::Battle;
  int step = 0;
  Ref<Transform> view;            // what holds the target; a Hard step needs it to be a window
  OnFinishTutorialStep callback;  // the player has clicked the target
  OnFuncCreateRuntimeTutorialStep funcCreate;
  bool handSignHorizontal = true;  // the hand is beside the target, and not above or below it
  bool isSkipTrigger = false;      // whether or not the tutorial is due, or done
  Ref<Button> targetGameobject;    // otherwise found below the view by the name that the tutorial's row gives
  bool findButtonInChild = false;  // the name is that of something around the button
};

/// The tutorials that point, one click at a time, at the buttons of a feature. Windows say which steps they could show,
/// and this shows one at a time. Marking a tutorial as done is up to whoever asks for its last step. See docs/boot.md.
class IFeatureTutorialService {
 public:
  virtual ~IFeatureTutorialService() = default;

  /// Whether a step that must be taken is showing.
  virtual bool IsForceTut() const = 0;
  /// Shows the first of the steps that may run now, and ends when the player has taken it or it was given up.
  virtual Task<> RequestTutorial(std::vector<TutorialRequest> requests) = 0;
  /// Gives up every step that is showing. A window asks for this before its first step, and as it closes.
  virtual void ResetRequest() = 0;
  virtual bool CanRunAny(const std::vector<TutorialRequest>& requests) const = 0;
  /// Of the steps since the last reset, these two look at the first.
  virtual bool IsCurrentTut(ETutorialCategory category) const = 0;
  virtual bool IsCurrentTut(ETutorialCategory category, int step) const = 0;
  virtual bool IsRunningTut() const = 0;
  /// The latest step, also when it has ended; null if the latest request showed none.
  virtual std::shared_ptr<FeatureTutorialStepRuntime> GetCurrentTut() const = 0;
};

/// Points at the way out of the screen around `page`, in which a lesson has ended. It is the last step of its row. The
/// hand goes after a while, because whoever stays wants to see what lies under it.
void LeadBack(IFeatureTutorialService& service, ETutorialCategory lesson, const Component& page);
