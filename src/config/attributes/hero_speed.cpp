/*
 * Divides by the base speed in the hero's preset: 1 on a base of 5 gives 20. Without that stat it
 * gives 0.
 */
#include "config/attributes/hero_speed.h"

#include <algorithm>

#include "config/attributes/attribute_presets.h"
#include "platform/assets/assets.h"

float PercentOfHeroSpeed(float bonus) {
  const auto hero = Assets::Load<AttributePreset>("Stats_Hero");
  const auto speed = std::ranges::find(hero->data, AttributeType::MovementSpeed, &Attribute::type);
  return speed == hero->data.end() ? 0 : 100 * bonus / speed->baseValue;
}
