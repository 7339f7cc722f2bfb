/*
 * Keeps the saved play time and the count of days played, and reports them with the other saved
 * totals as user properties. OnStart opens the first span of time and sends the totals. After that
 * the pause, focus and quit callbacks all pass through Note, which closes the running span and
 * opens the next. The pause and focus flags remember why the game is away, so overlapping reasons
 * do not count the same time twice.
 */
#include "services/analytics/analytics_data_gatherer.h"

#include <algorithm>

#include "domain/player/player_data.h"
#include "domain/records/account_record.h"
#include "domain/records/analytics_record.h"
#include "domain/records/campaign_record.h"
#include "domain/records/currency_record.h"
#include "platform/device/device.h"
#include "platform/scene/scenes.h"
#include "platform/text/format.h"
#include "services/analytics/analytics_service.h"

REGISTER_COMPONENT(ZQAnalyticsDataGatherer)

void ZQAnalyticsDataGatherer::OnCreate() { Scenes::KeepAcrossLoads(Owner()); }

void ZQAnalyticsDataGatherer::OnStart() {
  using namespace ZQAnalyticsService;
  _sessionStartTime = DateTime::UtcNow().ToUnixSeconds();

  PlayerData& player = PlayerData::Manager();
  const AnalyticsRoamingData& record = *player.AnalyticsRoamingData;
  set_device_id(Device::PublicId());
  set_online_time(ToText(record.onlineTime));
  set_highest_hero_attack(ToText(record.highestHeroAttack));
  set_achieve_coin(ToText(record.achieveCoin));
  set_spent_coin(ToText(record.spentCoin));
  set_achieve_gem(ToText(record.achieveGem));
  set_spent_gem(ToText(record.spentGem));
  set_gacha_key(SpentHeroKeyNormal, ToText(record.spentHeroKey));
  set_gacha_key(AchieveHeroKeyNormal, ToText(record.achieveHeroKey));
  set_gacha_key(SpentEquipmentKeyNormal, ToText(record.spentEquipmentKey));
  set_gacha_key(AchieveEquipmentKeyNormal, ToText(record.achieveEquipmentKey));
  set_gacha_key(AchievePetKey, ToText(record.achievePetKey));
  set_gacha_key(SpentPetKey, ToText(record.spentPetKey));
  set_campaign_current(player.CampaignRoammingData->WorldUnlock, player.CampaignRoammingData->roomId);
  set_account_level(player.AccountRoamingData->Level());
  set_stamina(ToText(player.CurrencyRoammingData->Energy()));
  CheckAndUpdateDayPlayed();
}

void ZQAnalyticsDataGatherer::CheckAndUpdateDayPlayed() {
  auto& record = PlayerData::Manager().AnalyticsRoamingData;
  const DateTime today = DateTime::UtcNow().Date();
  // A second start on the same UTC date leaves the count alone, but the property is still sent.
  if (record->lastPlayedDate != today) {
    ++record->dayPlayed;
    record->lastPlayedDate = today;
    record.Save();
  }
  ZQAnalyticsService::set_day_played(ToText(record->dayPlayed));
}

void ZQAnalyticsDataGatherer::OnAppPause(bool paused) { Note(isPaused, paused); }

void ZQAnalyticsDataGatherer::OnAppFocus(bool focused) { Note(isUnfocused, !focused); }

void ZQAnalyticsDataGatherer::OnAppQuit() { Note(isQuitting, true); }

void ZQAnalyticsDataGatherer::Note(bool& reason, bool away) {
  // A window can be closed hours after it was minimised.
  const bool wasInFront = !isPaused && !isUnfocused;
  // `reason` may be one of the two flags just read, so it is set only after them. It is set before
  // the return below, so a change that comes before OnStart is remembered.
  reason = away;
  if (_sessionStartTime == 0) return;
  const int64_t now = DateTime::UtcNow().ToUnixSeconds();
  // Coming back also restarts the span, which drops the time away. With a start at 1000, a pause
  // at 1100, a return at 1500 and a quit at 1550, the record gains 100 and then 50.
  const int64_t span = now - std::exchange(_sessionStartTime, now);
  PlayerData* player = PlayerData::ManagerOrNull();
  if (!away || !player) return;

  auto& record = player->AnalyticsRoamingData;
  // A clock that was set back gives a negative span, which counts as zero.
  if (wasInFront) record->onlineTime += std::max<int64_t>(span, 0);
  record.Save();
  ZQAnalyticsService::set_online_time(ToText(record->onlineTime));
}
