/*
 * Works out from the title data and the clock which banners are up. An equipment slot turns the
 * time since its start into a count of whole periods, derives the set from that, and writes a
 * change of period into the player's gacha record. The hero banner keeps no record and just looks
 * up the open period again. Time left is read from what the last Init found, so Init or
 * GetServerConfig has to come first.
 */
#include "meta/gacha/banner_controllers.h"

#include "config/core/config_utils.h"
#include "config/summons/summon_table.h"
#include "domain/player/player_data.h"
#include "domain/records/gacha_record.h"
#include "domain/records/periods_record.h"
#include "domain/time/time_manager.h"
#include "foundation/logging/debug.h"
#include "meta/gacha/gacha_handler_factory.h"
#include "server/title/server_manager.h"

EquipmentBannerSetEntity::EquipmentBannerSetEntity(int index, const EquipmentEventSetData& config)
    : index(index),
      _lastSeason(&PlayerData::Manager().GachaRoammingData->GetLastSeason(GachaBoxType::EquipmentEventBanner, index)) {
  // A snapshot: RefreshEvent raises the count in the record, not this copy.
  currentLoop = _lastSeason->currentLoop;
  // A schedule without a positive duration is not kept, because the duration is a divisor later
  // on.
  if (config.EventDuration > 0) _configServer = config;
}

void EquipmentBannerSetEntity::Init() {
  if (!_configServer) return;
  SetCurrentId = _lastSeason->seasonId;
  // The order matters: RefreshEvent counts periods from TimeStart and must not run before it. On
  // failure the schedule is dropped, and later calls return at the top.
  if (_configServer->IsActive && _configServer->TimeStart <= TimeManager::Instance().Now() && RefreshEvent()) {
    IsInit = true;
  } else {
    _configServer.reset();
  }
}

const std::optional<EquipmentEventSetData>& EquipmentBannerSetEntity::GetServerConfig() {
  Init();
  return _configServer;
}

int64_t EquipmentBannerSetEntity::SecondsSinceStart() const {
  return (TimeManager::Instance().Now() - _configServer->TimeStart).WholeSeconds();
}

int64_t EquipmentBannerSetEntity::GetTimeRemain() const {
  // With periods of 86400 seconds and 90000 gone by, 3600 belong to the current one and 82800 are
  // left.
  return _configServer ? _configServer->EventDuration - SecondsSinceStart() % _configServer->EventDuration : kNever;
}

bool EquipmentBannerSetEntity::RefreshEvent() {
  const auto table = ConfigUtils::GetDatabase<GachaScriptableObject>();
  // While the table is not there the slot stays available with the season from the record, and the
  // next Init tries again.
  if (!table) return true;
  if (table->seasonEquipmentBanner.empty()) return false;

  const EquipmentEventSetData& schedule = *_configServer;
  // With a duration of 100 and 250 seconds gone, the cycle is 2 and the period began at 200.
  // Beginning at set 1 with a step of 2, three sets give (1 + 4) % 3 = 2.
  const int64_t cycle = SecondsSinceStart() / schedule.EventDuration;
  const DateTime periodStart = schedule.TimeStart.AddSeconds(schedule.EventDuration * cycle);
  const auto set = static_cast<int>((schedule.SetIdBegin + cycle * schedule.StepIncrease) %
                                    std::ssize(table->seasonEquipmentBanner));
  Debug::Log(fmt::format("Set event: {} - {}", schedule.Id, set));
  if (set < 0 || set >= GachaHandlerFactory::kEventBannerSets) return false;

  // Compares the starts of periods, not the sets, so a period that brings the same set again is
  // still a new one.
  if (_lastSeason->lastTimeStart != periodStart) {
    auto& record = PlayerData::Manager().GachaRoammingData;
    const DateTime before = std::exchange(_lastSeason->lastTimeStart, periodStart);
    ++_lastSeason->currentLoop;
    // Must come before seasonId is overwritten below, since the pity is found under the season
    // being left. What is removed goes back into the record only if Periods::Enter returns true.
    std::vector<PityGachaSeasonUserData> pities =
        record->RemovePitySeason(_lastSeason->seasonId, GachaBoxType::EquipmentEventBanner);
    if (Periods::Enter(fmt::format("equipment_banner_{}", index), before.ToUnixSeconds(), periodStart.ToUnixSeconds(),
                       pities)) {
      for (const PityGachaSeasonUserData& pity : pities) record->PityGachasSeason.push_back(pity);
    }
    _lastSeason->seasonId = set;
    record.Save();
  }
  SetCurrentId = set;
  return true;
}

void EquipmentBannerController::Init() {
  const auto schedule = ServerManager::Instance()->EquipmentEventBanner.GetData();
  if (!schedule || schedule->equipmentSetBanner.empty()) return;
  // The slots are made once; title data that arrives later does not change them.
  if (EventSets.empty()) {
    for (const EquipmentEventSetData& slot : schedule->equipmentSetBanner) {
      EventSets.push_back(std::make_shared<EquipmentBannerSetEntity>(slot.Id, slot));
    }
  }
  for (const auto& slot : EventSets) slot->Init();
}

void HeroBannerController::Init() {
  const auto schedule = ServerManager::Instance()->HeroBanner.GetData();
  if (!schedule) return;
  // Reached only with a schedule at hand, so while there is none the banner found before stays.
  _configServer.reset();
  const auto open = std::ranges::find_if(schedule->heroBanner, &BaseEvent::IsOpen);
  if (open == schedule->heroBanner.end()) return;
  _configServer = *open;
  IsInit = true;
}

const std::optional<BaseEvent>& HeroBannerController::GetServerConfig() {
  Init();
  return _configServer;
}

int64_t HeroBannerController::GetTimeRemain() const {
  return _configServer ? (_configServer->EndDate - TimeManager::Instance().Now()).WholeSeconds() : -1;
}
