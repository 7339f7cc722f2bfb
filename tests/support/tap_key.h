#pragma once

#include "platform/input/input.h"

/// A press that the next frame sees, and that lasts no longer.
inline void TapKey(Control key) {
  InputFeed::Press(key);
  InputFeed::Release(key);
}
