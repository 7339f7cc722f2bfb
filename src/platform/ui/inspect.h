#pragma once

#include <optional>
#include <string>
#include <vector>

#include "platform/math/rect.h"

class SceneObject;

/// What a player would see of the UI, for playtests and checks.
namespace UiInspect {

/// The part of the object's rectangle that the screen and the masks above it leave, in screen pixels. Empty for an
/// object that is inactive, faded out or on no canvas.
Rect VisibleRect(const SceneObject& object);
/// Something else may still cover it.
bool IsShowing(const SceneObject& object);
/// The middle of its visible part.
Vec2 ScreenCenter(const SceneObject& object);

/// What a tap on the object's middle would land on instead, or null if it would reach the object: when it lands on the
/// object, on something inside it, or on the control that it is part of.
SceneObject* Obstacle(const SceneObject& object);
/// Where a tap would reach the object: its middle, or beside what covers that.
std::optional<Vec2> TapPoint(const SceneObject& object);

/// Where the letters of every text show, in screen pixels.
std::vector<Rect> Letters();

/// The texts that show on and below the object, without tags, joined by spaces.
std::string TextOf(const SceneObject& object);

/// One line for each active text on or below the object that does not fit its box, or that a mask or the edge of the
/// screen cuts off, and for each row or column that runs out of its frame. What lies in a list may be cut off in the
/// direction in which that scrolls.
std::vector<std::string> Overflows(const SceneObject& root);
/// `Overflows` of everything on screen.
std::vector<std::string> Overflows();

}  // namespace UiInspect
