#pragma once

#include "config/core/config_constants.h"
#include "domain/messages/menu_messages.h"
#include "meta/notifications/notify_item.h"

class GameData;
class IRemoteConfigService;

/// Pays the rewards of the levels that the account has left behind, and shows them.
class NotifyAccountLevelUp : public Object, public INotifyPopup {
 public:
  explicit NotifyAccountLevelUp(OnAccountChangeLevel level) : level(level) {}
  int Priority() const override { return ConfigConstants::PriorityShowPopupLevelAccount + level.fromlevel; }
  Task<> Action() override;

 private:
  OnAccountChangeLevel level;
};

/// Opens the login calendar.
class NotifyDailyLogin : public Object, public INotifyPopup {
 public:
  explicit NotifyDailyLogin(Ref<GameData> gameData) : _gameData(std::move(gameData)) {}
  /// Whether the player has closed it today.
  static bool WasShownToday();
  int Priority() const override { return ConfigConstants::PriorityShowPopupDailyLogin; }
  Task<> Action() override;

 private:
  Ref<GameData> _gameData;
};

/// Asks for a rating after a battle, at the start of the second and third worlds, until the player has given one.
class NotifyPopupRating : public Object, public INotifyPopup {
 public:
  explicit NotifyPopupRating(Ref<IRemoteConfigService> service) : ConfigService(std::move(service)) {}
  int Priority() const override { return ConfigConstants::PriorityShowPopupRating; }
  Task<> Action() override;

 private:
  Ref<IRemoteConfigService> ConfigService;
};

/// Presents the newest world and its boons, unless the player has seen them.
class NotifyUnlockMap : public Object, public INotifyPopup {
 public:
  static constexpr const char* map_name_localize = "world_name_{0}";

  int Priority() const override { return ConfigConstants::PriorityShowMapUnlock; }
  Task<> Action() override;
};

/// Blocks the game when a newer build has been published. It then never ends.
class NotifyNewVersion : public Object, public INotify {
 public:
  explicit NotifyNewVersion(Ref<IRemoteConfigService> service) : ConfigService(std::move(service)) {}
  int Priority() const override { return ConfigConstants::PriorityNewVersion; }
  Task<> Action() override { return CheckNewVersionGame(); }

 private:
  Task<> CheckNewVersionGame();

  Ref<IRemoteConfigService> ConfigService;
};
