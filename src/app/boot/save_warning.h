#pragma once

#include "platform/data/fields.h"
#include "platform/scene/component.h"

/// The notice that the player's progress does not reach the disk. It lasts until it does again.
class SaveWarning : public Component {
 public:
  /// From here on it shows whenever it should.
  static void Watch();

  void OnCreate() override;

 private:
  FIELDS(SaveWarning)
};
