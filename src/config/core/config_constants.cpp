/*
 * Serves the settings of the general table through handles that are built on first use and then
 * shared. Each reader checks that the preload is done before it touches a handle, because reading
 * one throws until the table is loaded.
 */
#include "config/core/config_constants.h"

#include <map>

#include "config/core/config_utils.h"
#include "config/core/game_config_value.h"
#include "platform/core/global.h"

namespace {

struct SettingHandles {
  // The keys are views, not copies, so their text must outlive the map, as string literals do.
  std::map<std::string_view, GameConfigValue> byKey;
};

const GameConfigValue& Handle(const char* key, std::optional<int> fallback = {}) {
  // The handle is built only for a new key, so the fallback of the first call is the one that
  // lasts.
  return Global<SettingHandles>().byKey.try_emplace(key, key, fallback).first->second;
}

int IntSetting(const char* key, int fallback) {
  // The early zero is not the fallback and is not cached, so a later call still reads the real
  // setting.
  return ConfigUtils::IsDonePreload() ? Handle(key, fallback).IntValue() : 0;
}

}  // namespace

namespace ConfigConstants {

float TimeResetCombo() { return ConfigUtils::IsDonePreload() ? Handle("TimeComboConfig").FloatValue() : 0; }
int PriorityShowPopupMonthlyPack() { return IntSetting("PriorityShow_MonthlyPack", 0); }
int PriorityShowPopupBundle() { return IntSetting("PriorityShow_Bundle", 10000); }
int PriorityShowTutorial() { return IntSetting("PriorityShow_Tutorial", -1000); }
int PriorityShow_Starter_Pack() { return IntSetting("PriorityShow_Starter_Pack", -1000); }
int PriorityShow_First_Purchase() { return IntSetting("PriorityShow_First_Purchase", -1000); }
int TimeShowBattleTutWhenDoNothing() { return IntSetting("TimeSkipToTutBattle", 60); }
int TimeSwapItem_Top_SevenDayLogin() { return IntSetting("TimeSwapItem_Top_SevenDayLogin", 5); }
int64_t Starter_Pack_Show_Popup_Duration() { return IntSetting("Starter_Pack_Show_Popup_Duration", 6048000); }
int64_t First_Purchase_Show_Popup_Duration() { return IntSetting("First_Purchase_Show_Popup_Duration", 6048000); }
std::string playStoreUrl() { return ConfigUtils::IsDonePreload() ? Handle("StorePageUrl").StringValue() : ""; }

}  // namespace ConfigConstants
