#pragma once

#include <optional>
#include <string>
#include <vector>

#include "config/core/base_item_config.h"
#include "config/core/table.h"
#include "config/enums/game_mode.h"
#include "config/enums/rank_tier.h"
#include "config/enums/setting_types.h"
#include "platform/math/color.h"

/// A language that the game knows.
struct LanguageData {
  int id = 0;            // for an active one, also the index of its locale
  std::string language;  // the key of its name
  std::string languageCode;
  int active = 0;  // 1 when the player can choose it
  FIELDS(LanguageData, id, language, languageCode, active)
};

/// An on-screen button's scale at one size choice.
struct SizeButtonProfileData {
  EButtonSize sizeType() const { return static_cast<EButtonSize>(size); }

  int size = 0;
  float scale = 1;
  FIELDS(SizeButtonProfileData, size, scale)
};

/// The scales of one on-screen button.
struct EditControllerSizeData {
  int id = 0;
  std::vector<SizeButtonProfileData> size;
  FIELDS(EditControllerSizeData, id, size)
};

/// A key/value setting. Read it through a GameConfigValue.
struct GameConfigValueCSV {
  std::string key_str;
  std::optional<std::string> value;
  FIELDS(GameConfigValueCSV, key_str, value)
};

/// The colour of a world on the menus.
struct MapColorConfig {
  /// Transparent black when the text is no colour.
  Color GetColor() const { return Color::FromHtml(mapColor).value_or(Color::kClear); }

  int mapId = 0;
  std::string mapColor;
  FIELDS(MapColorConfig, mapId, mapColor)
};

/// What it costs to start a battle.
struct GameModeCostConfig {
  GameMode gameMode = GameMode::Campaign;
  int gameModeType = 0;  // the weekly event's id for a dungeon, else 0
  BaseItemConfig cost;
  FIELDS(GameModeCostConfig, gameMode, gameModeType, cost)
};

/// The only boons that a mode offers.
struct GameModeBoonConfig {
  GameMode gameMode = GameMode::Campaign;
  std::vector<int> boonIds;
  FIELDS(GameModeBoonConfig, gameMode, boonIds)
};

/// A step of the arena's ladder.
struct RankConfig {
  RankTier rank = RankTier::Silver;
  int rankStar = 0;
  FIELDS(RankConfig, rank, rankStar)
};

/// The general table: languages, control sizes, key/value settings and what each mode costs and allows.
class GameConfigScriptableObject : public BaseDatabaseScriptableObject {
 public:
  void Init() override;
  void CheckRules(TableRules& rules) const override;

  /// An empty row when there is no such setting.
  const GameConfigValueCSV& GetConfig(const std::string& key) const;
  /// The table's shared record. Throws for a pair without a row.
  ItemPtr GetGameModeCost(GameMode gameMode, int gameModeType = 0) const;
  /// A mode without a list allows every boon.
  bool IsBoonAvaible(GameMode gameMode, int boonId) const;

  // Null when there is no such row.
  const LanguageData* GetLanguageData(int id) const { return FindRow(languages, &LanguageData::id, id); }
  const EditControllerSizeData* GetProfile(int id) const {
    return FindRow(editBtnProfile, &EditControllerSizeData::id, id);
  }
  const MapColorConfig* GetMapColor(int mapId) const { return _mapColorConfigCached.Find(mapId); }

  // These two work before `Init`, because the boot picks the language first.
  int GetMaxLanguageActive() const;
  std::vector<LanguageData> GetActiveLanguage() const;

  /// The steps of one tier, in table order.
  std::vector<RankConfig> GetRankSteps(RankTier rank) const;

  std::vector<LanguageData> languages;
  std::vector<EditControllerSizeData> editBtnProfile;
  std::vector<GameConfigValueCSV> valueConfig;
  std::vector<MapColorConfig> mapColorConfig;
  std::vector<GameModeCostConfig> gameModeCostConfigs;
  std::vector<GameModeBoonConfig> gameModeBoon;
  std::vector<RankConfig> rankList;

 private:
  RowIndex<std::string, GameConfigValueCSV> _configCached{Duplicates::Reject};
  RowIndex<std::pair<GameMode, int>, GameModeCostConfig> _costGamemodeCached{Duplicates::KeepFirst};
  RowIndex<int, MapColorConfig> _mapColorConfigCached{Duplicates::KeepFirst};
  RowIndex<std::pair<GameMode, int>, GameModeBoonConfig> boonCached{Duplicates::Reject};
  FIELDS(GameConfigScriptableObject, languages, editBtnProfile, valueConfig, mapColorConfig, gameModeCostConfigs,
         gameModeBoon, rankList)
};
