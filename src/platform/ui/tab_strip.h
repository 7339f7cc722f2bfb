#pragma once

#include <vector>

#include "platform/core/ref.h"

class Selectable;

/// A row of tabs, of which one is open. Q, E and the shoulder buttons go through those of the topmost window: see
/// `KeyFocus`.
class ITabStrip {
 public:
  virtual ~ITabStrip() = default;

  /// In their order. One that cannot be opened now is null.
  virtual std::vector<Ref<Selectable>> TabControls() const = 0;
  /// -1 while none is.
  virtual int OpenTab() const = 0;
};
