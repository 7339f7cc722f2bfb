#pragma once

#include <memory>
#include <string>

#include "domain/records/entry_list.h"
#include "domain/records/user_models.h"
#include "platform/time/date_time.h"

/// Where players meet.
ENUM(Community, None, Fanpage, FbGroup, Discord)

/// Whether the reward for joining a community was taken.
struct CommunityChecked {
  Community community = Community::None;
  bool isDone = false;
  FIELDS(CommunityChecked, community, isDone)
};

/// The stars that the player gave the game, and in which world.
struct RatingWorld {
  int worldId = 0;
  int rating = 0;
  FIELDS(RatingWorld, worldId, rating)
};

/// Who the player is: name, picture, level and standing with the back end.
struct AccountRoamingData {
  /// The device's name until the player has chosen one.
  std::string UserName() const;
  void SetUserName(std::string name) { userName = std::move(name); }
  /// One below the level that is shown.
  int Level() const { return level; }
  /// Publishes a change.
  void SetLevel(int value);
  bool IsDoneCommunity(Community community) { return Check(community).isDone; }
  void TickDone(Community community) { Check(community).isDone = true; }

  std::string userName;
  std::string userId;
  std::string userTitleId;
  bool linkedGooglePlayGames = false;
  bool linkedGameCenter = false;
  bool isBanned = false;
  int LastLevel = 0;  // for which the level-up notice was last shown
  int level = 0;
  EntryList<RatingWorld> lastRatingWorlds;
  DateTime lastLoadUserData;
  EntryList<CommunityChecked> communityCheck;
  DateTime lastChangeNickName;
  int changeNickNameCount = 0;
  std::string avatarId;  // a number as text; empty means 0
  std::string avatarBorderId;
  std::shared_ptr<::UserModels> UserModels;  // the public profile, as last exchanged with the server
  bool isSaveDataBeforeBan = false;

 private:
  void AfterLoad();
  CommunityChecked& Check(Community community) {
    return communityCheck.FindOrAdd(&CommunityChecked::community, community);
  }

  FIELDS(AccountRoamingData, userName, userId, userTitleId, linkedGooglePlayGames, linkedGameCenter, isBanned,
         Named("lastLevel", LastLevel), level, lastRatingWorlds, lastLoadUserData, communityCheck, lastChangeNickName,
         changeNickNameCount, avatarId, avatarBorderId, UserModels, isSaveDataBeforeBan)
};
