#pragma once

#include "platform/data/fields.h"
#include "platform/scene/component.h"

/// A marker in the start scene, which the app's scope registers.
class AutoSaveData : public Component {
  FIELDS(AutoSaveData)
};
