/*
 * Gives an authored object its guid, which counts as unset while empty.
 */
#include "ai/engine/ai_object.h"

void AIObject::SetGuid(std::string newId, bool canReplace) {
  if (!guid.empty() && !canReplace) throw std::logic_error("Id of an AI Object cannot be set multiple times");
  guid = std::move(newId);
}
