#pragma once

#include <memory>
#include <vector>

#include "config/sound/music_list.h"
#include "platform/data/fields.h"
#include "platform/scene/component.h"

class BattleData;
struct OnRoomStarted;

/// The three pieces of a place.
struct TowerBackgroundSfxConfigs {
  ZQAudioLibraryMusic defaultMusic{};
  ZQAudioLibraryMusic angleRoomMusic{};
  ZQAudioLibraryMusic bossRoomMusic{};
  FIELDS(TowerBackgroundSfxConfigs, defaultMusic, angleRoomMusic, bossRoomMusic)
};

/// The music of a campaign world.
struct BattleBackgroundSfxItem : TowerBackgroundSfxConfigs {
  int worldId = 0;
  FIELDS(BattleBackgroundSfxItem, worldId)
};

struct BattleBackgroundSfxConfigs {
  std::vector<BattleBackgroundSfxItem> items;
  FIELDS(BattleBackgroundSfxConfigs, items)
};

/// Plays a battle's music for as long as it exists.
class BattleMusic : public Component {
 public:
  void OnStart() override { Play(_defaultMusic, 0); }
  void OnDestroy() override { Audio::StopMusic(_currentMusic); }

 protected:
  /// Fades to the piece of a boss or angel room. False for any other room.
  bool FadeToSpecialRoom(const OnRoomStarted& room, const TowerBackgroundSfxConfigs& pieces);
  void ReturnToDefault();

  ZQAudioLibraryMusic _defaultMusic{};

 private:
  void Play(ZQAudioLibraryMusic music, float fadeSeconds);

  float timeFade = 2;
  FIELDS(BattleMusic, Named("defaultMusic", _defaultMusic), timeFade)

  ZQAudioLibraryMusic _currentMusic{};
};

/// The campaign's: each world has its pieces.
class BattleSfxController : public BattleMusic {
 public:
  void Inject(Scope& scope) override;
  void OnStart() override;

 private:
  void OnChangeBattleState(const OnRoomStarted& message);

  std::shared_ptr<const BattleBackgroundSfxConfigs> configs;
  FIELDS(BattleSfxController, configs)

  Ref<BattleData> battleData;
};

/// The tower's: one set for all floors.
class TowerSfxController : public BattleMusic {
 public:
  void OnStart() override;

 private:
  void OnChangeBattleState(const OnRoomStarted& message);

  TowerBackgroundSfxConfigs config;
  FIELDS(TowerSfxController, config)
};

// These play one piece throughout.
class BossRaidSfxController : public BattleMusic {};
class SurvivalSfxController : public BattleMusic {};
class GoldMineSfxController : public BattleMusic {};
