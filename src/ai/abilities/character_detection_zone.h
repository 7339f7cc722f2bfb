#pragma once

#include <string>
#include <vector>

#include "platform/core/event.h"
#include "platform/scene/component.h"

class Character;
class Collider2D;

/// Beside a trigger: reports the characters of one tag as they come and go, while it is detecting.
class CharacterDetectionZone : public Component {
 public:
  void OnCreate() override;
  /// Also starts it detecting.
  void DetectUnit(std::string tag);
  void SetActiveDetect(bool isActive) { _canTrigger = isActive; }

  Event<Ref<Character>> OnUnitInRange;
  Event<Ref<Character>> OnUnitOutRange;
  /// One entry for each entering.
  std::vector<Ref<Character>> Targets;

 private:
  Ref<Character> Detected(const Collider2D& other) const;
  void HandleEnter(Collider2D& other);
  void HandleExit(Collider2D& other);

  std::string _tags;
  bool _canTrigger = false;
};
