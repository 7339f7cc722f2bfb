/*
 * Finds a control's mark, and treats it as absent while it has a sign that is not showing.
 */
#include "platform/ui/first_choice.h"

#include "platform/ui/inspect.h"

REGISTER_COMPONENT(FirstChoice)

const FirstChoice* FirstChoice::Of(const SceneObject& control) {
  const auto choice = control.GetComponent<FirstChoice>();
  return choice && (!choice->sign || UiInspect::IsShowing(*choice->sign)) ? choice.Get() : nullptr;
}
