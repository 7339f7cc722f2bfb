#pragma once

#include <memory>
#include <optional>

#include "platform/core/object.h"
#include "server/cloud/response.h"

class EventGoldMineX2ConfigServer;
class GamePassCategoryController;
struct BaseServerData;

/// The gold rush, a season in which the gold mine pays double.
class EventGoldMineX2Controller : public Object {
 public:
  bool HasConfigServer() const;
  /// Whether the event is running for this player.
  bool CanShowButtonInMainMenu() const;
  int64_t TimeRemainSeason() const;
  /// Another season starts the event afresh.
  void CheckAndResetEvent();

  /// What the menu's entry does: it loads the schedule first if need be.
  void ClickButtonOpenScreenEvent();
  void ShowScreenEvent(const ResponsePtr& reply) const;

  /// The Mine Pass, which every trip moves on while the event runs.
  static std::shared_ptr<GamePassCategoryController> GoldMinePass();
  bool CanShowNoti() const;

  /// The player has come into the mine, or has swept it.
  void PlayerModeGoldMine() const;
  void Save() const;

 private:
  static EventGoldMineX2ConfigServer& ConfigServer();
  static const std::optional<BaseServerData>& ServerData();
};
