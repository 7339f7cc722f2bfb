#pragma once

#include <string>
#include <vector>

#include "platform/input/control.h"

/// Does with two thumbs on the battle's on-screen controls what keys would do, as far as two thumbs can.
class Thumbs {
 public:
  void Hold(const std::vector<Control>& keys);

 private:
  std::vector<Control> wanted;
  std::string pressed;  // the button under the right thumb
  std::string next;     // the one that it presses when it has left that
};
