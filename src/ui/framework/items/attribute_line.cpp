/*
 * Writes one attribute modifier as a green stat bonus with its localized name. Where the line has
 * an icon, it also starts loading the attribute's sprite.
 */
#include "ui/framework/items/attribute_line.h"

#include <cmath>

#include "config/attributes/attribute_presets.h"
#include "config/core/localize_utils.h"
#include "foundation/helpers/number_extensions.h"
#include "platform/ui/image.h"
#include "platform/ui/label.h"
#include "ui/framework/icons/sprites.h"
#include "ui/framework/utils/text_utils.h"

REGISTER_COMPONENT(UIBaseAttributeLine)

void UIBaseAttributeLine::SetData(const AttributeModifierPreset& modifier) {
  // lrint takes halves to the even neighbour.
  const std::string value = modifier.operation == MathOperation::Add
                                ? NumberExtensions::FormatNumber(std::lrint(modifier.amount), 1)
                                : ToText(modifier.amount);
  // An added 2.5 is written from 2 and an added 3.5 from 4; other operations keep their fraction
  // up to ToText.
  m_Description->SetText(Utils::GetStatBonus(
      LocalizeUtils::GetAttribute(modifier.target), value,
      AttributeExtensions::IsAttributePercent(modifier.target, modifier.operation), Utils::ColorGreen));
  if (icon) Utils::ShowSprite(icon, Utils::GetSpriteAttributeType(modifier.target)).Forget();
}
