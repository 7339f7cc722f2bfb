/*
 * Chooses one tutorial step out of those that windows ask for and keeps track of the steps shown.
 * RequestTutorial sorts the requests, takes the first that CanShow accepts, records it and waits
 * in InitView. A step that was taken stays in allTutRuntime and its request stays current, which
 * is how the next step of the same tutorial is let through; a step given up is removed.
 * ResetRequest clears all of this and ends the steps.
 */
#include "ui/framework/tutorials/feature_tutorial_service.h"

#include <algorithm>
#include <utility>

#include "domain/messages/app_messages.h"
#include "domain/player/player_data.h"
#include "domain/records/feature_tutorial_record.h"
#include "platform/core/bus.h"
#include "platform/core/wait.h"
#include "platform/ui/button.h"
#include "ui/framework/tutorials/tutorial_rules.h"
#include "ui/framework/tutorials/tutorial_step.h"
#include "ui/framework/windows/base_menu.h"

using FeatureTutorialExtension::RowOf;

namespace {

constexpr float kLeadsBackFor = 8;

bool IsDue(const TutorialRequest& request) {
  return request.isSkipTrigger || FeatureTutorialTrigger::IsTrigger(request.feature);
}

}  // namespace

void LeadBack(IFeatureTutorialService& service, ETutorialCategory lesson, const Component& page) {
  // Without the reset, a current request whose view still lives could refuse this one.
  service.ResetRequest();
  const Ref<BaseMenu> screen = page.GetComponentInParent<BaseMenu>();
  // A row of three steps gives index 2.
  const int last = static_cast<int>(RowOf(lesson).Steps.size()) - 1;
  service.RequestTutorial({{.feature = lesson, .step = last, .view = screen->GetTransform(), .isSkipTrigger = true}})
      .Forget();
  // The timer holds this very step, so it cannot end one that is shown later. It is null if the
  // request was not accepted.
  CallAfter(kLeadsBackFor, screen->DisableToken(), [step = service.GetCurrentTut()] {
    if (step) step->ForceFinish();
  });
}

FeatureTutorialService::FeatureTutorialService() {
  Bus::Subscribe<ReloadData>(this, &FeatureTutorialService::ResetRequest);
}

bool FeatureTutorialService::IsForceTut() const {
  return std::ranges::any_of(
      allTutRuntime, [](const auto& step) { return step->Data().Type == ETutorialType::Hard && !step->HasEnded(); });
}

Task<> FeatureTutorialService::RequestTutorial(std::vector<TutorialRequest> requests) {
  // Lower priority numbers come first, then lower steps: (2, 0), (1, 1), (1, 0) become (1, 0), (1,
  // 1), (2, 0). Equal ones keep the caller's order.
  std::ranges::stable_sort(requests, {}, [](const TutorialRequest& request) {
    return std::pair(RowOf(request.feature).Priority, request.step);
  });
  // Cleared before the search, so that GetCurrentTut gives null if no request is accepted.
  currentTutRuntime = nullptr;
  const auto chosen = std::ranges::find_if(requests, [this](const auto& request) { return CanShow(request); });
  if (chosen == requests.end()) co_return;

  const FeatureTutorialStep& step = RowOf(chosen->feature).Steps.at(chosen->step);
  const auto runtime = chosen->funcCreate ? chosen->funcCreate(step, *chosen)
                                          : std::make_shared<FeatureTutorialStepRuntime>(step, *chosen);
  // Recorded before the wait, so that requests made while this step shows are measured against it.
  currentRequest = *chosen;
  currentTutRuntime = runtime;
  allTutRuntime.push_back(runtime);
  co_await runtime->InitView();
  // What was given up stands in nobody's way.
  if (!runtime->WasForced() || allTutRuntime.empty()) co_return;
  // If a later step has followed, currentRequest belongs to that one and must stay.
  if (runtime == allTutRuntime.back()) currentRequest.reset();
  std::erase(allTutRuntime, runtime);
}

bool FeatureTutorialService::CanShow(const TutorialRequest& request) const {
  // A request whose view is gone blocks nothing. While the view lives and step 1 is current, step
  // 2 of the same feature may follow, but neither step 1 again nor another feature.
  const bool isFree = !currentRequest || !currentRequest->view;
  return (isFree || (request.feature == currentRequest->feature && request.step > currentRequest->step)) &&
         RowOf(request.feature).Active && IsDue(request);
}

void FeatureTutorialService::ResetRequest() {
  currentRequest.reset();
  currentTutRuntime = nullptr;
  // The list is emptied before the steps end, because ending one can resume RequestTutorial, which
  // would otherwise erase from the list during this loop.
  for (const auto& step : std::exchange(allTutRuntime, {})) step->ForceFinish();
}

bool FeatureTutorialService::CanRunAny(const std::vector<TutorialRequest>& requests) const {
  return std::ranges::any_of(requests, IsDue);
}

bool FeatureTutorialService::IsCurrentTut(ETutorialCategory category) const {
  // Later steps are added at the back, so the front remains the first step since the reset unless
  // it was given up.
  return !allTutRuntime.empty() && allTutRuntime.front()->Category() == category;
}

bool FeatureTutorialService::IsCurrentTut(ETutorialCategory category, int step) const {
  return IsCurrentTut(category) && allTutRuntime.front()->Request().step == step;
}

bool FeatureTutorialService::IsRunningTut() const { return currentTutRuntime && currentTutRuntime->TargetObject(); }
