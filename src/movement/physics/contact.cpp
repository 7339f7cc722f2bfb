/*
 * Turns the engine's touch events into records that both dimensions share. The two Contact
 * constructors pass through Describe and then set the one collider reference that fits their
 * dimension; Trigger::Set can be repeated on the same record while the touch lasts.
 */
#include "movement/physics/contact.h"

#include "movement/physics/spaces.h"
#include "platform/core/clock.h"
#include "platform/scene/transform.h"

namespace {

template <class ColliderType>
Contact Describe(bool firstContact, const ContactPoint& at, const Collision<ColliderType>& collision) {
  Contact contact(at.point, at.normal, at.pointVelocity, collision.relativeVelocity);
  const auto* body = collision.other.AttachedRigidbody();
  contact.firstContact = firstContact;
  contact.isRigidbody = body != nullptr;
  contact.isKinematicRigidbody = IsKinematic(body);
  contact.gameObject = collision.other.Owner();
  return contact;
}

}  // namespace

Contact::Contact(bool firstContact, const ContactPoint& at, const Collision2D& collision)
    : Contact(Describe(firstContact, at, collision)) {
  collider2D = collision.other;
}

Contact::Contact(bool firstContact, const ContactPoint& at, const Collision3D& collision)
    : Contact(Describe(firstContact, at, collision)) {
  collider3D = collision.other;
}

void Trigger::Set(bool isFirstContact, ColliderBase& collider) {
  firstContact = isFirstContact;
  // Later calls leave the time alone, so it stays that of the first touch.
  if (firstContact) fixedTime = Clock::Time();
  // The casts tell the dimension: the one that does not fit yields null.
  collider2D = dynamic_cast<Collider2D*>(&collider);
  collider3D = dynamic_cast<Collider3D*>(&collider);
  gameObject = collider.Owner();
  transform = collider.GetTransform();
}

bool Trigger::operator==(const ColliderBase* collider) const {
  // Without the first test null would match, since at least one of the two references is empty.
  return collider && (collider2D.Get() == collider || collider3D.Get() == collider);
}
