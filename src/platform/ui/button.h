#pragma once

#include <string>

#include "platform/core/event.h"
#include "platform/ui/selectable.h"

/// A control that is clicked.
class Button : public Selectable, public IClickHandler {
 public:
  std::string sound = "click";  // of a click; empty for none
  FIELDS(Button, sound)

  Event<> onClick;

  /// What a tap does: nothing while the button is hidden or switched off.
  void Click();

  void OnPointerClick(const PointerEvent& event) override;

 protected:
  virtual void OnClicked() { onClick(); }
};
