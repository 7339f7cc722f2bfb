#include "ui/framework/items/attribute_line.h"

#include "config/attributes/attribute_presets.h"
#include "platform/ui/image.h"
#include "platform/ui/label.h"
#include "ui/framework/icons/sprites.h"
#include "ui/framework/utils/text_utils.h"

REGISTER_COMPONENT(UIBaseAttributeLine)

void UIBaseAttributeLine::SetData(const AttributeModifierPreset& modifier) {
  m_Description->SetText(Utils::GetAttributePresetDescription(modifier));
  if (icon) Utils::ShowSprite(icon, Utils::GetSpriteAttributeType(modifier.target)).Forget();
}
