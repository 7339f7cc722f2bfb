/*
 * Gives wheel entries their picture, text and comparison. Resource entries ask the wrapped item
 * for these at each call, while buff entries copy their row and look up its texts once, at
 * construction.
 */
#include "ui/framework/popups/lucky_wheel_items.h"

#include "config/core/config_utils.h"
#include "config/core/localize_utils.h"
#include "config/tables/item_background_table.h"
#include "platform/text/format.h"
#include "ui/framework/icons/item_icons.h"
#include "ui/framework/utils/text_utils.h"

int64_t RuntimeResourceLuckyWheelItem::Quantity() const { return Data->Quantity; }

Task<Sprite> RuntimeResourceLuckyWheelItem::GetIcon() const { return Utils::GetIcon(*Data); }

Task<Sprite> RuntimeResourceLuckyWheelItem::GetFrameBackground() const {
  return Utils::GetSpriteAtlasBackgroundRarityItem(
      ConfigUtils::GetDatabase<UIScriptableObject>()->GetBackground(*Data));
}

std::string RuntimeResourceLuckyWheelItem::Announcement() const {
  // A name "Coins" and a quantity of 1500 give "Coins x1500", if ToText writes plain digits.
  return Utils::GetName(*Data) + " x" + ToText(Data->Quantity);
}

bool RuntimeResourceLuckyWheelItem::Equals(const ILuckyWheelItem& other) const {
  // The cast gives null for another kind of entry, so a resource never equals a buff.
  const auto* resource = dynamic_cast<const RuntimeResourceLuckyWheelItem*>(&other);
  return resource && Data->IsSameItem(*resource->Data);
}

RuntimeBuffBountyHuntLuckyWheelItem::RuntimeBuffBountyHuntLuckyWheelItem(const BuffBountyHuntLuckyWheelItem& row)
    : type(row.name),
      IconPath(row.icon),
      rate(row.rate),
      param(row.data),
      title(LocalizeUtils::GetLocalize(row.title)),
      desc(LocalizeUtils::GetLocalize(row.description)) {
  // A Heal row with data "20" shows "20%", an Exp row with "150" shows "150", and other types
  // leave the text empty. This reads the members, so they must be set before it.
  if (type == BuffBountyHuntType::Heal) Description = param + "%";
  if (type == BuffBountyHuntType::Exp) Description = param;
}

Task<Sprite> RuntimeBuffBountyHuntLuckyWheelItem::GetIcon() const { return Utils::GetSpriteAtlasItem(IconPath); }

Task<Sprite> RuntimeBuffBountyHuntLuckyWheelItem::GetFrameBackground() const {
  return Utils::GetSpriteRarityITem(rarity);
}

bool RuntimeBuffBountyHuntLuckyWheelItem::Equals(const ILuckyWheelItem& other) const {
  const auto* buff = dynamic_cast<const RuntimeBuffBountyHuntLuckyWheelItem*>(&other);
  // Icon, rate and texts are not compared: two entries with the same type, param and rarity are
  // equal even if their rates differ.
  return buff && buff->type == type && buff->param == param && buff->rarity == rarity;
}

// Puts param into the localized text, which therefore has to be a format pattern.
std::string RuntimeBuffBountyHuntLuckyWheelItem::GetDescription() const { return Format(desc, param); }
