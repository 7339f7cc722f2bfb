#pragma once

#include "gameplay/modes/catalogue_game_controller.h"

struct TrackingMessage;

/// A new player's first rooms, in a fixed order. The last becomes the first of a campaign run.
class TutorialGameController : public CatalogueGameController {
 public:
  Task<> Initialize() override;
  Task<> PrepareLevel() override;
  /// No revive and no rewards: the popup starts it again.
  Task<> OnDefeat() override;
  void AnalyticsStartRoom(int type) override;
  void AnalyticsEndRoom(int result) override { ReportRoomEnd(ReportOf(WorldName()), result); }

 private:
  Task<> LoadMap() override;
  const RoomConfigData* GetRandomRoomName(GameMode, int worldId, int roomIndex, const PlayedRooms&) const override;
  int FirstRewardedRoom() const override { return 0; }
  void OnEnemyKilled(const BaseEnemy& enemy) override;
  void OnKillAllEnemy() override;
  void TrackingPointTutorialTrigger(const TrackingMessage& message);
  /// It goes on after this controller has been destroyed.
  Task<> TutorialToWorld1();
};
