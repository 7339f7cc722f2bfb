#pragma once

#include "platform/data/fields.h"
#include "platform/scene/component.h"

/// A press on or below this object leaves the selection as it is: the keys of a keyboard type into what is selected.
class KeepsSelection : public Component {
  FIELDS(KeepsSelection)
};
