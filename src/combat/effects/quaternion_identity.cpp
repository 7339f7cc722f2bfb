#include "platform/data/fields.h"
#include "platform/scene/transform.h"

/// Keeps its object unturned, whichever way its parents face.
class QuaternionIdentity : public Component {
 public:
  void OnLateFrame() override { GetTransform().SetRotation({1, 0, 0, 0}); }
};
REGISTER_COMPONENT(QuaternionIdentity)
