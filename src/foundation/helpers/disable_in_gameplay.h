#pragma once

#include "platform/scene/component.h"

/// Switches its object off when play starts: for guides and markers that only help in laying out a room.
class DisableInGameplay : public Component {
 public:
  void OnStart() override;
};
