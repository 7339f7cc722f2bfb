#include "platform/core/object.h"

#include "platform/core/log.h"
#include "platform/core/ref.h"

Object::~Object() {
  // In this order: the derived parts are gone, so the token's callbacks must not be able to reach them.
  life.record->alive = false;
  life.record->object = nullptr;
  CancelDestroyToken();
}

CancelToken Object::DestroyToken() const {
  if (ending) return CancelToken::AlreadyCancelled();
  if (!destroyed) destroyed.emplace();
  return destroyed->Token();
}

void Object::CancelDestroyToken() {
  ending = true;
  if (destroyed) destroyed->Cancel();
}

void Object::EndLife() {
  CancelDestroyToken();
  life.record->alive = false;
}

void detail::ThrowEmptyRef(const std::type_info& pointerType, bool wasSet) {
  std::string name = TypeName(pointerType);
  name.pop_back();
  throw EmptyRefError(fmt::format("Used a reference to {} that {}", name, wasSet ? "was destroyed" : "is not set"));
}

void detail::ThrowNotAnObject(const std::type_info& type) {
  throw std::logic_error(TypeName(type) + " must derive from Object to be held by a Ref");
}
