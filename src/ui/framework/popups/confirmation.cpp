/*
 * Fills a yes/no question into its labels and buttons and reports the answer. Show stores the
 * content and decides which buttons appear; a tap then goes through Answer, which runs the
 * matching action and afterwards raises the event for the window.
 */
#include "ui/framework/popups/confirmation.h"

#include "platform/core/global.h"
#include "platform/ui/button.h"
#include "platform/ui/first_choice.h"
#include "platform/ui/key_focus.h"
#include "platform/ui/label.h"
#include "platform/ui/press_delay.h"
#include "ui/framework/widgets/show.h"

namespace {

constexpr double kReadingSeconds = 2;

void Offer(Button& button, bool isShown, const std::string& label) {
  button.Owner().SetActive(isShown);
  // The button may just have been switched off, so the search must include inactive objects to
  // find its label.
  button.GetComponentInChildren<Label>(Inactive::Include)->SetText(label);
}

}  // namespace

void Confirmation::OnCreate() {
  buttonYes->onClick.Subscribe(this, [this] { Answer(true); });
  buttonNo->onClick.Subscribe(this, [this] { Answer(false); });
}

void Confirmation::Show(PopupYesNoData content) {
  data = std::move(content);
  if (data.strYes.empty()) data.strYes = defaultYesLocalize.Text();
  if (data.strNo.empty()) data.strNo = defaultNoLocalize.Text();
  textTitle->SetText(data.title);
  ShowPart(textTitle->GetTransform().Parent(), !data.title.empty());
  textDescription->SetText(data.description);
  Offer(*buttonYes, data.actionYes != nullptr, data.strYes);
  Offer(*buttonNo, data.actionNo != nullptr, data.strNo);
  for (const Ref<Button>& button : {buttonYes, buttonNo}) {
    // Where there is a choice, the keys then wait for a step.
    if (const auto choice = button->GetComponent<FirstChoice>()) {
      // True only if the text must be read and both buttons are offered. With a single button
      // there is nothing to choose.
      choice->isPaid = data.mustBeRead && data.actionYes && data.actionNo;
    }
    // Each Show starts the two seconds anew, and a PressDelay left from an earlier question is
    // reused.
    if (data.mustBeRead) button->Owner().GetOrAddComponent<PressDelay>()->Start(kReadingSeconds);
  }
  if (data.isYesUsual) Global<KeyFocus>().Guide(buttonYes);
}

void Confirmation::Answer(bool isYes) {
  // A copy, because the action may ask another question here.
  if (const auto action = isYes ? data.actionYes : data.actionNo) action();
  answered(isYes);
}

REGISTER_COMPONENT(Confirmation)
