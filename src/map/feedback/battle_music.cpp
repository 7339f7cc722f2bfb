/*
 * Starts a battle's music and changes it as rooms start. A controller that listens for
 * `OnRoomStarted` sets `_defaultMusic` before the base `OnStart`, which plays it at once.
 * `FadeToSpecialRoom` then switches to the piece of a boss or angel room, and `ReturnToDefault`
 * brings the first piece back. `_currentMusic` holds what was last started, so it must change
 * along with each switch: `OnDestroy` stops that piece.
 */
#include "map/feedback/battle_music.h"

#include "domain/messages/battle_messages.h"
#include "domain/run/battle_data.h"
#include "platform/audio/audio.h"
#include "platform/core/bus.h"
#include "platform/core/scope.h"

REGISTER_TYPE(BattleBackgroundSfxConfigs)
REGISTER_COMPONENT(BattleSfxController)
REGISTER_COMPONENT(TowerSfxController)
REGISTER_COMPONENT(BossRaidSfxController)
REGISTER_COMPONENT(SurvivalSfxController)
REGISTER_COMPONENT(GoldMineSfxController)

bool BattleMusic::FadeToSpecialRoom(const OnRoomStarted& room, const TowerBackgroundSfxConfigs& pieces) {
  const bool isBoss = room.RoomDifficulty == RoomDifficulty::Boss;
  if (!isBoss && room.RoomType != RoomType::Angel) return false;
  Play(isBoss ? pieces.bossRoomMusic : pieces.angleRoomMusic, timeFade);
  return true;
}

void BattleMusic::ReturnToDefault() {
  // One ordinary room after another leaves the music running undisturbed.
  if (_currentMusic == _defaultMusic) return;
  Audio::ResumeMusic(_defaultMusic);
  _currentMusic = _defaultMusic;
}

void BattleMusic::Play(ZQAudioLibraryMusic music, float fadeSeconds) {
  Audio::PlayMusic(music, fadeSeconds);
  _currentMusic = music;
}

void BattleSfxController::Inject(Scope& scope) { battleData = scope.Resolve<BattleData>(); }

void BattleSfxController::OnStart() {
  Bus::Subscribe<OnRoomStarted>(this, &BattleSfxController::OnChangeBattleState);
  const auto item = std::ranges::find(configs->items, battleData->WorldId, &BattleBackgroundSfxItem::worldId);
  // A world without an item keeps the default from the component's own field.
  if (item != configs->items.end()) _defaultMusic = item->defaultMusic;
  // This has to come before the base `OnStart`, or it would silence the piece just started.
  Audio::StopAllMusic();
  BattleMusic::OnStart();
}

void BattleSfxController::OnChangeBattleState(const OnRoomStarted& message) {
  for (const BattleBackgroundSfxItem& item : configs->items) {
    if (item.worldId == message.WorldId && FadeToSpecialRoom(message, item)) return;
    ReturnToDefault();
  }
}

void TowerSfxController::OnStart() {
  Bus::Subscribe<OnRoomStarted>(this, &TowerSfxController::OnChangeBattleState);
  _defaultMusic = config.defaultMusic;
  BattleMusic::OnStart();
}

void TowerSfxController::OnChangeBattleState(const OnRoomStarted& message) {
  if (!FadeToSpecialRoom(message, config)) ReturnToDefault();
}
