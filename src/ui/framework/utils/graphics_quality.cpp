/*
 * Turns a graphics quality into a render scale by using its number as an index; an unknown value
 * is logged but leaves the scale unchanged.
 */
#include "ui/framework/utils/graphics_quality.h"

#include <array>

#include "foundation/logging/debug.h"
#include "platform/draw/screen.h"

void Utils::SetUpQualityLevel(EGraphicQuality type) {
  static constexpr std::array kResolutionShares{0.65f, 0.85f, 1.f};
  Debug::Log("[Graphic] Set quantity: " + EnumName(type));
  if (IsEnumMember(type)) Screen::SetRenderScale(kResolutionShares.at(static_cast<size_t>(type)));
}
