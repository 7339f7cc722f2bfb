#pragma once

#include <concepts>
#include <string>
#include <string_view>

#include "foundation/inventory/item_kinds.h"
#include "platform/math/color.h"
#include "platform/text/format.h"

class AttributeModifierPreset;
class BaseItem;

namespace Utils {

// Colours are six hexadecimal digits, without '#'.
inline constexpr const char* ColorWhite = "FFFFFF";
inline constexpr const char* ColorGreen = "4EC734";
inline constexpr const char* ColorCommon = "B6C3CF";
inline constexpr const char* ColorUncommon = "8EBF46";
inline constexpr const char* ColorRare = "4474DF";
inline constexpr const char* ColorEpic = "EA80FD";
inline constexpr const char* ColorLegendary = "E69241";
inline constexpr const char* ColorMythic = "48D1D0";
inline constexpr const char* ColorDivine = "BB3735";
inline constexpr const char* ColorAscended = "FFFFFF";
inline constexpr const char* ColorAscendedTop = "C263FD";
inline constexpr const char* ColorAscendedBot = "7DA9FF";
inline constexpr const char* ColorRare2 = "53DEF9";
inline constexpr const char* ColorEpic2 = "D17BE1";
inline constexpr const char* ColorLegendary2 = "F6EF64";

std::string GetColor(ItemRarity rarity);
/// The brighter palette, of boons.
std::string GetColor2(ItemRarity rarity);
Color GetColorRarity(ItemRarity rarity);
inline std::string ToHexColor(Color color) { return color.ToHexRgb(); }

// Rich-text tags.
std::string ChangeColor(std::string_view str, std::string_view color);
inline std::string ChangeColor(std::string_view str, ItemRarity rarity) { return ChangeColor(str, GetColor(rarity)); }
inline std::string ChangeColor(std::string_view str, Color color) { return ChangeColor(str, ToHexColor(color)); }
inline std::string ChangeColor2(std::string_view str, ItemRarity rarity) { return ChangeColor(str, GetColor2(rarity)); }
inline std::string ChangeColorGreen(std::string_view str) { return ChangeColor(str, ColorGreen); }
inline std::string ChangeColorYellow(std::string_view str) { return ChangeColor(str, "FBFD37"); }
inline std::string ChangeColorOrange(std::string_view str) { return ChangeColor(str, "FFC359"); }
std::string ChangeSize(std::string_view str, float size);

inline std::string GetPercent(std::string_view str) { return Format("{0}%", str); }
/// "3/10"
inline std::string GetProgresion(std::string_view str1, std::string_view str2) { return Format("{0}/{1}", str1, str2); }
/// "Attack +5%"
std::string GetStatBonus(std::string_view name, std::string_view value, bool isPercent, std::string_view color,
                         bool isUseColor = true);
/// Like `GetStatBonus`, worded as a bonus to the base stat.
std::string GetStatBonusBase(std::string_view name, std::string_view value, bool isPercent, std::string_view color,
                             bool isUseColor = true);
std::string GetAttributePresetDescription(const AttributeModifierPreset& stat);

inline std::string GetString(std::integral auto n) { return std::to_string(n); }
/// In Roman numerals from 1 to 10.
std::string GetLaMa(int n);
/// 0 for a text that is no number.
int ParseInt(std::string_view str);

/// "3. Name", from the world's place in the campaign, counted from 0.
std::string GetWorldName(int worldOrder);
std::string GetWorldCommingSoonName(int worldOrder);

/// Of an item of any kind.
std::string GetTitle(const BaseItem& item);
std::string GetDescription(const BaseItem& item);
/// Leaves a kit's title unfilled, and knows neither stats nor artifacts.
std::string GetName(const BaseItem& item);

/// Splits only where a small letter meets a capital: "ShopGem" gives "shop_gem", and "BOSS" gives "boss".
std::string ToSnakeCase(std::string_view name);
std::string ToSnakeCase(NamedEnum auto value) { return ToSnakeCase(EnumName(value)); }

}  // namespace Utils
