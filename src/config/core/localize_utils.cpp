/*
 * Turns keys, enum values and numbers into texts for the player. Most functions only build a key
 * and hand it to the GetLocalize that takes a table and a key, which finds the entry in the global
 * StringTables and fills its places through TryFormat. A failed lookup or a text that does not fit
 * its arguments ends there in a fallback, not in an exception. The stat bonuses and percentages
 * use no table and are formatted directly.
 */
#include "config/core/localize_utils.h"

#include <optional>
#include <stdexcept>

#include "config/enums/equipment_types.h"
#include "platform/assets/string_tables.h"
#include "platform/core/global.h"
#include "platform/core/log.h"
#include "platform/text/strings.h"

namespace {

// The places are name, value and colour, though the colour stands before the value in the text.
// "Attack", "5" and "00ff00" give "Attack <color=#00ff00>+5</color>".
constexpr std::string_view StatBonus = "{0} <color=#{2}>+{1}</color>";
constexpr std::string_view StatBonusPercent = "{0} <color=#{2}>+{1}%</color>";
constexpr std::string_view StatBonusMinus = "{0} <color=#{2}>-{1}</color>";
constexpr std::string_view StatBonusPercentMinus = "{0} <color=#{2}>-{1}%</color>";

constexpr int kRuneSlot = 6;

// Turns a misfit into nullopt so that each caller picks its own fallback: GetLocalize the unfilled
// text, GetPassive the key. Exceptions other than std::invalid_argument pass through.
std::optional<std::string> TryFormat(std::string_view text, const TextArgs& args) {
  try {
    return Format(text, args.texts);
  } catch (const std::invalid_argument& error) {
    Log::Info("{}", error.what());
    return std::nullopt;
  }
}

}  // namespace

namespace LocalizeUtils {

std::string GetLocalize(std::string_view table, std::string_view key, const TextArgs& args) {
  StringTables& tables = Global<StringTables>();
  const std::string* text = nullptr;
  std::string failure = "no such entry";
  try {
    text = tables.Find(table, key);
    // Null from Find has two meanings, and only a missing table returns silently here. A missing
    // entry goes on to the error log below.
    if (!text && !tables.HasTable(table)) return {};
  } catch (const std::exception& error) {
    // A lookup that throws is handled like a missing entry, but the log shows its own message.
    failure = error.what();
  }
  if (!text) {
    Log::Error("GetLocalize: {}/{} ({})", table, key, failure);
    return {};
  }
  // Without arguments the text is not formatted at all, so braces in it stay as they are.
  return args.texts.empty() ? *text : TryFormat(*text, args).value_or(*text);
}

std::string GetLocalize(std::string_view tableAndKey, const TextArgs& args) {
  const std::vector<std::string> parts = Strings::Split(tableAndKey, "/");
  if (parts.size() < 2) throw std::invalid_argument(Format("\"{0}\" is not of the form table/key", tableAndKey));
  // Parts after the second are ignored.
  return GetLocalize(parts[0], parts[1], args);
}

std::string GetLocalizeItem(std::string_view key, const TextArgs& args) { return GetLocalize("item", key, args); }

std::string GetEquipmentType(int equipmentType) {
  if (equipmentType == kRuneSlot) return "Rune";
  return GetLocalizeItem(EnumSnakeName(static_cast<EquipmentType>(equipmentType)));
}

std::string GetItemRarity(ItemRarity rarity) {
  // Common is the one rarity whose key is not its lower-case name.
  return GetLocalizeCommon(rarity == ItemRarity::Common ? "common_str" : EnumLowerName(rarity));
}

std::string GetAttribute(AttributeType attributeType) { return GetLocalizeStat(EnumLowerName(attributeType)); }

std::string GetWorldDifficulty(WorldDifficultyType difficulty) { return GetLocalizeEvent(EnumLowerName(difficulty)); }

std::string GetRankRewardTitle(RankTier rank) { return GetLocalizeCommon("rank_reward_" + EnumLowerName(rank)); }

std::string GetDayOfWeek(DayOfWeek day) {
  // A number outside the enum is shown as Sunday.
  return GetLocalizeCommon(EnumLowerName(IsEnumMember(day) ? day : DayOfWeek::Sunday));
}

std::string CommingSoon() { return GetLocalizeCommon("comming_soon"); }

std::string GetLevel(std::string_view level) { return GetLocalizeCommon("level", {level}); }

// A count of 3 with a max of 10 fills the text with 7 and 10.
std::string Limit(int count, int max) { return GetLocalizeCommon("limit", {max - count, max}); }

std::string GetSkillActiveName(int heroId) { return GetLocalizeHero("skill_active_name_hero_" + ToText(heroId)); }

std::string GetSkillActiveDescription(int heroId) {
  return GetLocalizeHero("skill_active_desc_hero_" + ToText(heroId));
}

std::string GetProductName(std::string_view productId) { return GetLocalizeShop(productId); }

std::string GetProductDescription(std::string_view productId) { return GetLocalizeShop(Format("{0}_desc", productId)); }

std::string GetPassive(std::string_view key, const TextArgs& data) {
  // The lookup gets no arguments on purpose: GetLocalize would fall back to the unfilled text,
  // while here a misfit must give the key.
  return TryFormat(GetLocalize("passive", key), data).value_or(std::string(key));
}

std::string GetStatBonus(std::string_view name, std::string_view value, bool isPercent, std::string_view color) {
  return Format(isPercent ? StatBonusPercent : StatBonus, name, value, color);
}

std::string GetStatBonusMinus(std::string_view name, std::string_view value, bool isPercent, std::string_view color) {
  return Format(isPercent ? StatBonusPercentMinus : StatBonusMinus, name, value, color);
}

// Below 1 two decimals are kept, from 1 on only one: 0.1234 gives "12.34%" and 1.234 gives
// "123.4%".
std::string GetPercent(float p) { return ToText(p, p < 1 ? "0.##%" : "#.#%"); }

std::string GetPercent2(float p) { return ToText(p, "#.##%"); }

}  // namespace LocalizeUtils
