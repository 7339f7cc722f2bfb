#pragma once

#include "config/tables/feature_unlock_table.h"
#include "platform/core/event.h"
#include "ui/framework/tutorials/feature_tutorials.h"

class ScrollView;
class UIBaseTutorialView;

/// A step of a tutorial, from the moment that it shows until the player has clicked its target.
class FeatureTutorialStepRuntime : public Object {
 public:
  FeatureTutorialStepRuntime(FeatureTutorialStep data, TutorialRequest request)
      : data(std::move(data)), request(std::move(request)) {}

  /// Shows the step until its end. It is given up when it finds no target, and when its view goes or is hidden.
  virtual Task<> InitView();
  /// The callback is not called.
  virtual void ForceFinish();

  ETutorialCategory Category() const { return request.feature; }
  const FeatureTutorialStep& Data() const { return data; }
  const TutorialRequest& Request() const { return request; }
  Ref<Button> TargetObject() const { return buttonTarget; }
  template <class T>
  Ref<T> GetView() const {
    return request.view->GetComponent<T>();
  }

  bool WasForced() const { return forceFinishh; }
  /// Over, its callback included.
  bool HasEnded() const { return hasEnded; }
  /// Whether its hand points at something.
  bool ShowsTheWay() const { return buttonTarget && !hasEnded; }

 protected:
  virtual void OnClicked();

 private:
  Ref<Button> FindTarget() const;
  bool IsViewShowing() const;
  void Finish();

  FeatureTutorialStep data;
  TutorialRequest request;
  Ref<UIBaseTutorialView> tutorialView;
  Ref<Button> buttonTarget;
  Ref<ScrollView> scroll;  // around the target; it is held still
  Subscription click;
  bool isFinish = false;
  bool forceFinishh = false;
  bool hasEnded = false;
};
