#include "platform/core/global.h"

#include <vector>

namespace {

std::vector<void (*)()>& Destroyers() {
  static std::vector<void (*)()> destroyers;
  return destroyers;
}

}  // namespace

void detail::DestroyWithGlobals(void (*destroy)()) { Destroyers().push_back(destroy); }

void ResetGlobals() {
  // A destructor may bring back a Global that has already gone; it then goes again.
  while (!Destroyers().empty()) {
    const auto destroy = Destroyers().back();
    Destroyers().pop_back();
    destroy();
  }
}
