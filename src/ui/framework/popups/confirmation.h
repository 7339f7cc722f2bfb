#pragma once

#include <functional>

#include "platform/assets/string_tables.h"
#include "platform/data/fields.h"
#include "platform/scene/component.h"
#include "ui/framework/popups/popup_yes_no_data.h"

class Button;
class Label;

/// The question and the two buttons of a yes/no window. The window decides when it closes.
class Confirmation : public Component {
 public:
  /// Only a button with an action shows.
  void Show(PopupYesNoData content);

  void OnCreate() override;

  /// With the usual labels filled in.
  PopupYesNoData data;
  /// After the action of the button that was tapped; true for yes.
  Event<bool> answered;

 private:
  void Answer(bool isYes);

  Ref<Label> textTitle;
  Ref<Label> textDescription;
  Ref<Button> buttonYes;
  Ref<Button> buttonNo;
  LocalizedString defaultYesLocalize;
  LocalizedString defaultNoLocalize;
  FIELDS(Confirmation, textTitle, textDescription, buttonYes, buttonNo, defaultYesLocalize, defaultNoLocalize)
};
