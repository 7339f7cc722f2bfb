#include "ui/framework/widgets/small_widgets.h"

#include "platform/animation/animation_methods.h"
#include "platform/assets/instantiate.h"
#include "platform/core/wait.h"
#include "platform/ui/recycling_list.h"
#include "ui/framework/widgets/show.h"

void SimplePagination::Init() {
  while (std::ssize(dot) < numberCell) dot.push_back(Instantiate<PageDot>(dotTemplate, content));
  ShowFirstParts(dot, numberCell);
  ActiveDot(0);
}

void SimplePagination::ActiveDot(int page) {
  for (int i = 0; i < std::ssize(dot); ++i) dot[i]->SetCurrent(numberCell > 0 && i == page);
}

void UIListStar::SetStar(int star) { ShowFirstParts(stars, star); }

void DisableAfter::OnEnable() {
  CallAfter(timeDelayDisable, DisableToken(), [this] { Owner().SetActive(false); });
}

void SnapEventEnhancedScrollerSupport::OnBind() { scroller = GetComponent<RecyclingList>(); }

bool SnapEventEnhancedScrollerSupport::AcceptsDrag(Vec2 direction) const { return scroller->AcceptsDrag(direction); }

void SnapEventEnhancedScrollerSupport::OnEndDrag(const PointerEvent&) { scroller->Snap(); }

REGISTER_COMPONENT(PageDot)
REGISTER_COMPONENT(SimplePagination)
REGISTER_COMPONENT(UIListStar)
REGISTER_COMPONENT(DisableAfter)
REGISTER_COMPONENT(RunAnimationEvent)
REGISTER_COMPONENT(SnapEventEnhancedScrollerSupport)
REGISTER_ANIMATION_METHOD(RunAnimationEvent, RunAnimationCallbackEvent)
REGISTER_ANIMATION_METHOD(RunAnimationEvent, SetActiveFalse)
