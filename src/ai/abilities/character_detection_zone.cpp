/*
 * Follows which characters are inside a trigger, keeping a list and raising an event at an entry
 * or exit. The touch events are subscribed once at creation, but they pass through a filter that
 * lets nothing by until DetectUnit has set a tag.
 */
#include "ai/abilities/character_detection_zone.h"

#include "combat/actors/character.h"
#include "foundation/helpers/list_extensions.h"
#include "platform/physics/physics_2d.h"

REGISTER_COMPONENT(CharacterDetectionZone)

void CharacterDetectionZone::OnCreate() {
  TouchEvents<Collider2D>& touches = Physics2D::TouchesOf(Owner());
  touches.OnTriggerEnter.Subscribe(this, &CharacterDetectionZone::HandleEnter);
  touches.OnTriggerExit.Subscribe(this, &CharacterDetectionZone::HandleExit);
}

void CharacterDetectionZone::DetectUnit(std::string tag) {
  _tags = std::move(tag);
  _canTrigger = true;
}

Ref<Character> CharacterDetectionZone::Detected(const Collider2D& other) const {
  // Null covers three cases alike: detection is off, the tag differs, or the collider's object has
  // no Character.
  return _canTrigger && other.Owner().tag == _tags ? other.GetComponent<Character>() : nullptr;
}

void CharacterDetectionZone::HandleEnter(Collider2D& other) {
  const Ref<Character> character = Detected(other);
  if (!character) return;
  Targets.push_back(character);
  OnUnitInRange(character);
}

void CharacterDetectionZone::HandleExit(Collider2D& other) {
  const Ref<Character> character = Detected(other);
  if (!character) return;
  // Takes out one entry, so a character that entered with two colliders stays listed until both
  // have left.
  ListExtensions::RemoveFirst(Targets, character);
  OnUnitOutRange(character);
}
