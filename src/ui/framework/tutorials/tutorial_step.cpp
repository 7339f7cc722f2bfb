/*
 * Runs one tutorial step: it finds the button, listens for its click, holds the surrounding scroll
 * view still and lays a view over the page. InitView then waits for the click, or for the loss of
 * the target or its view. Each ending passes through Finish, which undoes that setup. ForceFinish
 * marks the step as forced first, and InitView then skips the callback.
 */
#include "ui/framework/tutorials/tutorial_step.h"

#include "platform/assets/instantiate.h"
#include "platform/core/global.h"
#include "platform/core/log.h"
#include "platform/core/wait.h"
#include "platform/ui/button.h"
#include "platform/ui/key_focus.h"
#include "platform/ui/scroll_view.h"
#include "ui/framework/tutorials/tutorial_views.h"
#include "ui/framework/utils/layout_utils.h"

Ref<Button> FeatureTutorialStepRuntime::FindTarget() const {
  // A target given in the request wins over a search by name. Without a view there is nothing to
  // search, so the result is then null.
  if (request.targetGameobject || !request.view) return request.targetGameobject;
  const Ref<Transform> found = Utils::FindChildByRecursion(request.view, data.Target_GameObject);
  if (!found) return {};
  if (request.findButtonInChild) return found->GetComponentInChildren<Button>(Inactive::Include);
  const Ref<Button> button = found->GetComponent<Button>();
  // An object without a button gets one, so that there is a click to wait for.
  return button ? button : found->Owner().AddComponent<Button>();
}

bool FeatureTutorialStepRuntime::IsViewShowing() const { return request.view && request.view->Owner().IsActive(); }

Task<> FeatureTutorialStepRuntime::InitView() {
  buttonTarget = FindTarget();
  if (!buttonTarget) co_return ForceFinish();

  click = buttonTarget->onClick.Subscribe(this, [this] { OnClicked(); });
  scroll = buttonTarget->GetComponentInParent<ScrollView>();
  if (scroll && scroll->scrollable) {
    scroll->Reveal(buttonTarget->GetRectTransform());
    scroll->scrollable = false;
  } else {
    // Null tells Finish to leave the scroll view alone, so one that was already locked stays
    // locked.
    scroll = nullptr;
  }
  tutorialView = Instantiate<UIBaseTutorialView>(
      data.Type == ETutorialType::Hard ? "UIForceTutorialView" : "UISoftTutorialView", request.view);
  tutorialView->Initialize(*this);
  tutorialView->EquipTargetObject();
  Global<KeyFocus>().Guide(buttonTarget);

  co_await WaitUntil([this] { return isFinish || !buttonTarget || !IsViewShowing(); });
  if (!isFinish) ForceFinish();
  if (!forceFinishh && request.callback) Guarded("a tutorial's callback", [this] { request.callback(request); });
  hasEnded = true;
}

void FeatureTutorialStepRuntime::OnClicked() { Finish(); }

void FeatureTutorialStepRuntime::ForceFinish() {
  // Keeps a step that was completed by a click from being marked as forced while InitView has yet
  // to resume.
  if (isFinish) return;
  // No callback will follow, so the step counts as ended at once. After a click, hasEnded waits
  // until InitView has run the callback.
  forceFinishh = hasEnded = true;
  Finish();
  buttonTarget = nullptr;
}

void FeatureTutorialStepRuntime::Finish() {
  isFinish = true;
  click.Dispose();
  if (tutorialView) Global<KeyFocus>().Guide(nullptr);
  if (scroll) scroll->scrollable = true;
  if (!tutorialView) return;
  tutorialView->UnequipTargetObject();
  tutorialView->Owner().Destroy();
}
