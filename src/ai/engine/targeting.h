#pragma once

#include <string_view>

#include "foundation/datalab/preset_ids.h"
#include "foundation/helpers/tags.h"
#include "platform/core/ref.h"

class BlackBoard;
class Character;
class SceneObject;

/// How enemies find whom they fight. Each gives nothing when there is nobody.
namespace Targeting {

/// The object under the key, or else the one with the tag, which is then kept under the key.
Ref<SceneObject> FindObject(BlackBoard& blackBoard, SerializableId key, std::string_view tag = Tags::Player);
/// Searches once: not again after `hasTarget` is set, even if it found nobody.
void Detect(Ref<Character>& target, bool& hasTarget, BlackBoard& blackBoard, SerializableId key,
            std::string_view tag = Tags::Player);

}  // namespace Targeting
