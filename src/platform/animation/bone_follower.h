#pragma once

#include <string>

#include "platform/data/fields.h"
#include "platform/scene/component.h"

class FigureHolder;

/// Keeps its object on a bone, as for a muzzle or a glow in the hand; or, the other way round, a bone on its object.
class BoneFollower : public Component {
 public:
  void OnBind() override;
  void OnLateFrame() override { Follow(); }
  void OnDisable() override;

  /// For whoever needs the place before the frame's end, such as the handler of a "shoot" event.
  void Follow();

  Ref<FigureHolder> figure;  // the nearest on or above its object, unless set
  std::string bone;
  Vec2 offset{0};  // in the figure's units, turning with the bone
  bool followsRotation = true;
  bool drivesBone = false;

 private:
  FIELDS(BoneFollower, figure, bone, offset, followsRotation, drivesBone)
};
