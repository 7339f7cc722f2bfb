#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "server/title/schedules.h"

struct IndexGachaLastSeason;

/// One slot of the equipment event banners. It shows one season's set for a period and then moves on, and the pity of
/// the set that it leaves is lost. Once it is found switched off, not begun or unusable, it stays unavailable.
class EquipmentBannerSetEntity {
 public:
  static constexpr int64_t kNever = 100'000'000'000;

  EquipmentBannerSetEntity(int index, const EquipmentEventSetData& config);

  /// Catches up with the clock.
  void Init();
  /// Catches up with the clock, and gives its schedule.
  const std::optional<EquipmentEventSetData>& GetServerConfig();
  bool IsAvailable() const { return _configServer && _configServer->IsActive; }
  /// The seconds left of this period, or kNever.
  int64_t GetTimeRemain() const;
  int SeasonId() const { return SetCurrentId; }

  int index;
  bool IsInit = false;
  int SetCurrentId = 0;  // the gacha id of its handler
  int currentLoop;       // the periods that had begun when it was made

 private:
  /// False when the schedule leads to no set that can be drawn from.
  bool RefreshEvent();
  int64_t SecondsSinceStart() const;

  std::optional<EquipmentEventSetData> _configServer;
  IndexGachaLastSeason* _lastSeason;
};

/// The slots of the equipment event banners, as the title data first had them.
class EquipmentBannerController {
 public:
  /// Makes the slots once the title data is there, and has each catch up with the clock.
  void Init();
  bool HasEvent() const { return !EventSets.empty(); }

  std::vector<std::shared_ptr<EquipmentBannerSetEntity>> EventSets;
};

/// Knows which hero banner is up.
class HeroBannerController {
 public:
  /// Looks for the first period that is open now.
  void Init();
  /// Looks for the first period that is open now, and gives it.
  const std::optional<BaseEvent>& GetServerConfig();
  /// In seconds; -1 while none is up.
  int64_t GetTimeRemain() const;
  /// Throws while none is up.
  int SeasonId() const { return _configServer.value().SeasonId; }

  bool IsInit = false;

 private:
  std::optional<BaseEvent> _configServer;
};
