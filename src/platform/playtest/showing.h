#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "platform/core/ref.h"
#include "platform/ui/inspect.h"

class RandomGenerator;

/// What a player can see and reach. An object of the world is showing while it is active; one of the UI must also be
/// on the screen, and neither clipped away nor faded out.
namespace Showing {

/// The showing objects of a name. "PopupBoon/Reroll" is a "Reroll" anywhere below a "PopupBoon", and "Card#2" is the
/// second "Card" only.
std::vector<Ref<SceneObject>> Find(std::string_view name);

using UiInspect::TapPoint;
using UiInspect::TextOf;

/// For messages: "is covered by ...".
std::string WhyUntappable(const SceneObject& object);
/// Where to tap one of the objects that would answer.
std::optional<Vec2> AnyTapPoint(RandomGenerator& random);

/// An indented list of the showing objects, with their texts and whether they can be tapped.
std::string Describe();

}  // namespace Showing
