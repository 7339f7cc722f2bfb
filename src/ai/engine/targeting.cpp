/*
 * Finds an object by tag and keeps it on the blackboard, so that the tag search is skipped while
 * the key yields an object.
 */
#include "ai/engine/targeting.h"

#include "ai/engine/black_board.h"
#include "combat/actors/character.h"
#include "platform/scene/scenes.h"

namespace Targeting {

Ref<SceneObject> FindObject(BlackBoard& blackBoard, SerializableId key, std::string_view tag) {
  if (!blackBoard.GetGameObject(key)) blackBoard.SetGameObject(key, Scenes::FindWithTag(tag));
  return blackBoard.GetGameObject(key);
}

void Detect(Ref<Character>& target, bool& hasTarget, BlackBoard& blackBoard, SerializableId key, std::string_view tag) {
  if (hasTarget || target) return;
  const Ref<SceneObject> object = FindObject(blackBoard, key, tag);
  hasTarget = true;
  // An object without a Character leaves the target empty, though the flag is already set.
  if (object) target = object->GetComponent<Character>();
}

}  // namespace Targeting
