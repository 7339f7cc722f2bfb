/*
 * Answers questions about languages, settings, battle costs, boons and ladder steps from the
 * general table. `Init` builds the indexes behind the settings, costs, map colours and boons, and
 * `CheckRules` reads some of them, so it has to come after. The language, button profile and rank
 * lookups scan their lists and need no index.
 */
#include "config/tables/game_config_table.h"

#include <algorithm>
#include <iterator>

#include "config/core/table_rules.h"
#include "platform/assets/string_tables.h"
#include "platform/core/global.h"

REGISTER_TYPE(GameConfigScriptableObject)

namespace {

/// The settings whose readers have no default.
constexpr const char* kRequiredSettings[] = {"Arena_TimeRefreshLeaderboard",
                                             "BossRaid_PlayerClaim_Exp_Per_Seconds",
                                             "BossRaid_GameTime",
                                             "BossRaid_InititalExp",
                                             "BossRaid_CapLevel",
                                             "Survival_BalanceEnemyDamageConst",
                                             "Survival_BalanceEnemyHpConst",
                                             "TimeComboConfig"};

}  // namespace

void GameConfigScriptableObject::Init() {
  _configCached.Build(valueConfig, &GameConfigValueCSV::key_str);
  _costGamemodeCached.Build(gameModeCostConfigs,
                            [](const auto& row) { return std::pair(row.gameMode, row.gameModeType); });
  _mapColorConfigCached.Build(mapColorConfig, &MapColorConfig::mapId);
  // One row is entered once for each of its boons, so this index is filled by hand and has to be
  // emptied first. A row with boons 4 and 7 gives two keys that lead to the same row.
  boonCached.Clear();
  for (const GameModeBoonConfig& row : gameModeBoon) {
    for (const int boonId : row.boonIds) boonCached.Add({row.gameMode, boonId}, row);
  }
}

void GameConfigScriptableObject::CheckRules(TableRules& rules) const {
  rules.Numbered("languages", languages, &LanguageData::id);
  const std::vector<std::string> locales = Global<StringTables>().Locales();
  for (const LanguageData& row : languages) {
    rules.Text("language", row.language);
    const bool hasTexts = std::ranges::count(locales, row.languageCode) > 0;
    rules.Require(!row.active || hasTexts, "{} is offered, but assets/strings/{}/ has no texts", row.language,
                  row.languageCode);
  }
  rules.Numbered("editBtnProfile", editBtnProfile, &EditControllerSizeData::id);
  for (const EditControllerSizeData& button : editBtnProfile) {
    rules.Covers("size", button.size, EnumValues<EButtonSize>().size());
    rules.Numbered("size", button.size, &SizeButtonProfileData::size);
  }
  for (const char* key : kRequiredSettings) {
    // A key without a row fails here too, since `GetConfig` then gives a row whose `value` is
    // unset.
    rules.Require(GetConfig(key).value.has_value(), "the setting {} has no value", key);
  }
  for (const MapColorConfig& row : mapColorConfig) {
    // `GetColor` hides a bad text behind transparent black, so the mistake has to be caught here.
    rules.Require(Color::FromHtml(row.mapColor).has_value(), "\"{}\" is no colour", row.mapColor);
  }
  using enum GameMode;
  for (const GameMode mode : {Campaign, Tower, BossRaid, GoldMine, Survival, ArenaPvP}) {
    // Type 0 is the default of `GetGameModeCost`, which throws when the pair has no row. Costs
    // under other types are not checked here.
    rules.Require(_costGamemodeCached.Contains({mode, 0}), "the mode {} has no cost", mode);
  }
}

const GameConfigValueCSV& GameConfigScriptableObject::GetConfig(const std::string& key) const {
  // Static because the caller gets a reference, which must outlive the call.
  static const GameConfigValueCSV none;
  const GameConfigValueCSV* row = _configCached.Find(key);
  return row ? *row : none;
}

ItemPtr GameConfigScriptableObject::GetGameModeCost(GameMode gameMode, int gameModeType) const {
  return _costGamemodeCached.At({gameMode, gameModeType}).cost.GetBaseItem();
}

bool GameConfigScriptableObject::IsBoonAvaible(GameMode gameMode, int boonId) const {
  // The first test tells a mode without a row, which allows everything, from one whose `boonIds`
  // is empty, which allows nothing.
  return !FindRow(gameModeBoon, &GameModeBoonConfig::gameMode, gameMode) || boonCached.Contains({gameMode, boonId});
}

int GameConfigScriptableObject::GetMaxLanguageActive() const {
  int count = 0;
  // The sum equals the number of languages only while `active` is 0 or 1: 1, 0 and 1 give 2.
  for (const LanguageData& row : languages) count += row.active;
  return count;
}

std::vector<LanguageData> GameConfigScriptableObject::GetActiveLanguage() const {
  std::vector<LanguageData> offered;
  // A position in the result is not a language id: if 0 and 2 are active and 1 is not, position 1
  // holds id 2.
  std::ranges::copy_if(languages, std::back_inserter(offered), [](const auto& row) { return row.active == 1; });
  return offered;
}

std::vector<RankConfig> GameConfigScriptableObject::GetRankSteps(RankTier rank) const {
  std::vector<RankConfig> steps;
  // A tier without steps gives an empty list.
  std::ranges::copy_if(rankList, std::back_inserter(steps), [rank](const auto& row) { return row.rank == rank; });
  return steps;
}
