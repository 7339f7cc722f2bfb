#pragma once

#include <initializer_list>
#include <string>
#include <string_view>
#include <vector>

#include "config/attributes/attribute_type.h"
#include "config/enums/game_mode.h"
#include "config/enums/item_types.h"
#include "config/enums/rank_tier.h"
#include "platform/text/format.h"
#include "platform/time/date_time.h"

/// The values that fill a text's places: `{name, 3}`, or a list of texts.
struct TextArgs {
  struct Value {
    template <class T>
    Value(const T& value) : text(ToText(value)) {}
    std::string text;
  };

  TextArgs() = default;
  TextArgs(std::initializer_list<Value> values) {
    for (const Value& value : values) texts.push_back(value.text);
  }
  TextArgs(std::vector<std::string> texts) : texts(std::move(texts)) {}

  std::vector<std::string> texts;
};

/// The texts that the player reads, in the current language. The names of items are in item_texts.h.
namespace LocalizeUtils {

/// A missing table gives the empty text; so does a missing entry, which is also logged as an error. A text that does
/// not fit its arguments is returned unfilled.
std::string GetLocalize(std::string_view table, std::string_view key, const TextArgs& args = {});
/// Takes table and key as "table/key". Throws without the slash.
std::string GetLocalize(std::string_view tableAndKey, const TextArgs& args = {});

/// `GetLocalize` in one table: `GetLocalizeCommon("limit", {left, total})`.
struct TableLookup {
  std::string operator()(std::string_view key, const TextArgs& args = {}) const {
    return GetLocalize(table, key, args);
  }
  std::string_view table;
};

inline constexpr TableLookup GetLocalizeCommon{"common"};
inline constexpr TableLookup GetLocalizeShop{"shop"};
inline constexpr TableLookup GetLocalizeHero{"hero"};
inline constexpr TableLookup GetLocalizeCampaign{"campaign"};
inline constexpr TableLookup GetLocalizeBattle{"battle"};
inline constexpr TableLookup GetLocalizeInventory{"inventory"};
inline constexpr TableLookup GetLocalizeStat{"stat"};
inline constexpr TableLookup GetLocalizeEvent{"event_game"};
inline constexpr TableLookup GetLocalizeQuest{"quest"};
inline constexpr TableLookup GetLocalizeMastery{"mastery"};
inline constexpr TableLookup GetLanguage{"language"};
std::string GetLocalizeItem(std::string_view key, const TextArgs& args = {});

/// An `EquipmentType`, or 6 for runes.
std::string GetEquipmentType(int equipmentType);
std::string GetItemRarity(ItemRarity rarity);
std::string GetAttribute(AttributeType attributeType);
std::string GetWorldDifficulty(WorldDifficultyType difficulty);
inline std::string GetWorldDifficultyType(WorldDifficultyType difficulty) { return GetWorldDifficulty(difficulty); }
std::string GetRankRewardTitle(RankTier rank);
std::string GetDayOfWeek(DayOfWeek day);
std::string CommingSoon();
std::string GetLevel(std::string_view level);
/// How many of `max` are left after `count`.
std::string Limit(int count, int max);
inline std::string GetLimit(int limit, int configLimit) { return Limit(limit, configLimit); }
std::string GetSkillActiveName(int heroId);
std::string GetSkillActiveDescription(int heroId);
std::string GetProductName(std::string_view productId);
std::string GetProductDescription(std::string_view productId);
/// A text that does not fit its values gives the key.
std::string GetPassive(std::string_view key, const TextArgs& data = {});

/// "Attack +5%", with the value in `color` (hexadecimal, without '#').
std::string GetStatBonus(std::string_view name, std::string_view value, bool isPercent, std::string_view color);
std::string GetStatBonusMinus(std::string_view name, std::string_view value, bool isPercent, std::string_view color);
/// "3/10"
std::string GetProcess(const auto& current, const auto& max) { return Format("{0}/{1}", current, max); }
/// 0.125 is "12.5%".
std::string GetPercent(float p);
std::string GetPercent2(float p);

}  // namespace LocalizeUtils
