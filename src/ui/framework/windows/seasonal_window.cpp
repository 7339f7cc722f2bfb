/*
 * Waits out a season, then closes its window and the question that lies over it. A season that is
 * already over skips both waits.
 */
#include "ui/framework/windows/seasonal_window.h"

#include <algorithm>

#include "domain/time/time_manager.h"
#include "domain/time/until_date.h"
#include "platform/ui/canvas_group.h"
#include "ui/framework/navigation/screen_navigator.h"
#include "ui/framework/popups/question.h"

namespace {

/// What that popup or screen is asking, if anything.
Ref<StackedWindow> QuestionOf(const WindowLayers& layers, const Ref<StackedWindow>& window) {
  const std::vector<Ref<StackedWindow>> popups = layers.Find<ModalContainer>()->Windows();
  const auto own = std::ranges::find(popups, window);
  const bool isTopScreen = window == layers.Find<ScreenContainer>()->Top();
  // The candidate is the popup right after this one, or the lowest popup if this is the top
  // screen. Of popups A and B, A yields B, and B yields none.
  const auto next = own != popups.end() ? own + 1 : isTopScreen ? popups.begin() : popups.end();
  return next != popups.end() && next->As<IQuestion>() ? *next : nullptr;
}

}  // namespace

Task<> CloseWithSeason(Ref<StackedWindow> window, int64_t secondsLeft) {
  const CancelToken token = window->RentalToken();
  if (secondsLeft > 0) {
    const int64_t end = TimeManager::Instance().NowInSeconds() + secondsLeft;
    co_await UntilDate(end, token);
    window->GetComponent<CanvasGroup>()->interactable = false;
    co_await UntilDate(end + 1, token);
  }
  const auto windows = ScreenNavigator::ContainerManager();
  // Looked up while the window still has its place in the list, by which its question is found.
  const Ref<StackedWindow> question = QuestionOf(*windows, window);
  const CancelToken answered = question ? question->RentalToken() : CancelToken();
  co_await windows->CloseWindow(window);
  // The player may have answered during the close.
  if (question && !answered.IsCancelled()) co_await windows->CloseWindow(question);
}
