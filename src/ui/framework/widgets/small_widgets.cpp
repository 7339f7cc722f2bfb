/*
 * Gives small view components their behaviour: page dots, a canvas fit, a star row, a delayed hide
 * and a snap after a drag. They share no state with each other. Dots and stars both rely on
 * ShowFirstParts, which shows the leading elements and hides the rest.
 */
#include "ui/framework/widgets/small_widgets.h"

#include "platform/animation/animation_methods.h"
#include "platform/assets/instantiate.h"
#include "platform/core/wait.h"
#include "platform/draw/screen.h"
#include "platform/ui/canvas.h"
#include "platform/ui/recycling_list.h"
#include "ui/framework/widgets/show.h"

// Adds only the dots that are lacking and destroys none: with 5 built and numberCell at 3, dots 0
// to 2 show and the others are hidden for later use.
void SimplePagination::Init() {
  while (std::ssize(dot) < numberCell) dot.push_back(Instantiate<PageDot>(dotTemplate, content));
  ShowFirstParts(dot, numberCell);
  ActiveDot(0);
}

void SimplePagination::ActiveDot(int page) {
  for (int i = 0; i < std::ssize(dot); ++i) dot[i]->SetCurrent(numberCell > 0 && i == page);
}

void AdjustCanvas::Refresh() {
  const bool isWide = Screen::Size().y / Screen::Size().x < Canvas::kReferenceSize.y / Canvas::kReferenceSize.x;
  GetComponent<Canvas>()->match = isWide ? 1 : 0;
  GetComponent<Canvas>()->FitScreen();
}

void UIListStar::SetStar(int star) { ShowFirstParts(stars, star); }

void DisableAfter::OnEnable() {
  // Tied to DisableToken, so that a wait left from an earlier showing does not cut the next one
  // short.
  CallAfter(timeDelayDisable, DisableToken(), [this] { Owner().SetActive(false); });
}

void SnapEventEnhancedScrollerSupport::OnBind() { scroller = GetComponent<RecyclingList>(); }

bool SnapEventEnhancedScrollerSupport::AcceptsDrag(Vec2 direction) const { return scroller->AcceptsDrag(direction); }

void SnapEventEnhancedScrollerSupport::OnEndDrag(const PointerEvent&) { scroller->Snap(); }

REGISTER_COMPONENT(PageDot)
REGISTER_COMPONENT(SimplePagination)
REGISTER_COMPONENT(AdjustCanvas)
REGISTER_COMPONENT(UIListStar)
REGISTER_COMPONENT(DisableAfter)
REGISTER_COMPONENT(RunAnimationEvent)
REGISTER_COMPONENT(SnapEventEnhancedScrollerSupport)
REGISTER_ANIMATION_METHOD(RunAnimationEvent, RunAnimationCallbackEvent)
REGISTER_ANIMATION_METHOD(RunAnimationEvent, SetActiveFalse)
