/*
 * Runs a row of tabs in which a press either moves the selection or is refused. UIListButtonTab
 * gets its flags and actions from Init, hears presses from OnCreate on, and routes them through
 * Press, SetData and Refresh. Refresh marks the buttons, and ButtonTab then switches its
 * decorations and starts its flourish.
 */
#include "ui/framework/tabs/tab_bar.h"

#include "platform/animation/animator.h"
#include "platform/core/wait.h"
#include "ui/framework/popup_utility.h"
#include "ui/framework/tabs/tab_row.h"
#include "ui/framework/utils/un_register.h"
#include "ui/framework/widgets/show.h"

namespace {

constexpr float kFlourishSeconds = 0.6f;

}  // namespace

void ButtonTab::SetReference() {
  BaseButton::SetReference();
  if (!animator) animator = GetComponentInChildren<Animator>();
}

void ButtonTab::SetActiveButton(bool isActive, bool canClick, bool isColorDefault) {
  BaseButton::SetActiveButton(isActive, canClick, isColorDefault);
  isOpen = isActive;
  ShowParts(goActive, isActive);
  ShowParts(goDeactive, !isActive);
  if (animator && isActive) DelayActiveAnimator().Forget();
}

Task<> ButtonTab::DelayActiveAnimator() {
  animator->SetController(animator->Controller());
  animator->SetBool("active", true);
  // The wait is tied to this tab through its cancellation token.
  co_await Delay(kFlourishSeconds, UnRegisterExtensions::UnRegisterCancellationToken(this));
  animator->SetBool("active", false);
}

void UIListButtonTab::OnCreate() {
  TabRow::Listen(*this, ButtonTabs, [this](int index) { Press(index); });
}

void UIListButtonTab::Init(int indexTab, std::vector<bool> canClicks, TabAction onClickTab,
                           TabAction onClickFailedTab) {
  _canShowClick = std::move(canClicks);
  _onClickTab = std::move(onClickTab);
  _onClickFailedTab = std::move(onClickFailedTab);
  // Selects the tab without calling either action; those answer presses only.
  SetData(indexTab);
}

void UIListButtonTab::SetData(int indexTab) {
  _indexTab = indexTab;
  Refresh();
}

void UIListButtonTab::Refresh() {
  TabRow::MarkSelected(ButtonTabs, _indexTab);
  for (int line = 0; line < std::ssize(goLines); ++line)
    ShowPart(goLines[line], line < _indexTab - 1 || line > _indexTab);
}

std::vector<Ref<Selectable>> UIListButtonTab::TabControls() const {
  return TabRow::Controls(ButtonTabs, [this](int index) { return CanOpen(index); });
}

void UIListButtonTab::Press(int index) {
  const bool isOpen = CanOpen(index);
  // The selection moves before the action runs, so the action already finds the new tab in
  // OpenTab. A closed tab leaves the selection alone.
  if (isOpen) SetData(index);
  // A copy, because the action may set the bar up anew.
  if (const TabAction action = isOpen ? _onClickTab : _onClickFailedTab) {
    action(index);
  } else if (!isOpen) {
    PopupUtility::ShowToastCommingSoon();
  }
}

REGISTER_COMPONENT(ButtonTab)
REGISTER_COMPONENT(UIListButtonTab)
