#pragma once

#include <optional>
#include <string>

#include "config/enums/rank_tier.h"
#include "platform/time/date_time.h"
#include "server/cloud/derived_members.h"

/// The board that a player is on.
struct RankServerUserData {
  RankTier Rank = RankTier::Silver;
  int GroupId = 0;
  FIELDS(RankServerUserData, Rank, GroupId)
};

/// A place that a season has been rewarded for before its end, by a clock that was ahead.
struct RankPlacePaid {
  RankTier Rank = RankTier::Silver;
  int TopN = 0;
  FIELDS(RankPlacePaid, Rank, TopN)
};

/// Where a player finished a season.
struct RankServerUserTopNData : RankServerUserData {
  int TopN = 0;  // from 1 in the boss raid, from 0 in the arena
  bool IsClaimed = false;
  int Season = -1;                    // unknown in an old record
  std::optional<RankPlacePaid> Paid;  // what that has brought is left out
  FIELDS(RankServerUserTopNData, TopN, IsClaimed, Season, Paid)
};

/// A player's standing in a mode with seasons.
struct RankServerUser {
  int GroupId() const { return Rank ? Rank->GroupId : -1; }
  /// The finished season that is to be rewarded, of which this counts as rewarded then: the latest comes first.
  std::optional<RankServerUserTopNData> TakeOwed() {
    auto& owed = OldRank && !OldRank->IsClaimed ? OldRank : OldRank_Skip;
    if (!owed || owed->IsClaimed) return std::nullopt;
    const RankServerUserTopNData place = *owed;
    owed->IsClaimed = true;
    OldRank_Skip.reset();
    return place;
  }

  std::string _id;
  std::string UserId;
  int UID = 0;
  std::optional<RankServerUserData> Rank;
  std::optional<RankServerUserTopNData> OldRank;
  std::optional<RankServerUserTopNData> OldRank_Skip;  // an earlier season that is still to be rewarded
  int CurrentSeason = 0;
  FIELDS(RankServerUser, _id, UserId, UID, Rank, OldRank, OldRank_Skip, CurrentSeason)
  DERIVED_MEMBERS(RankServerUser, {"GroupId", self.GroupId()})
};

/// What a player's arena and boss-raid records share.
struct BaseUserSeverData {
  int UID = 0;
  std::string UserId;
  DateTime TimeStamp;  // of the last change
  FIELDS(BaseUserSeverData, UID, UserId, TimeStamp)
};

/// Asks the server to move a record on to the present season.
template <class Record>
struct CheckAndResetRankRequest {
  std::optional<Record> UserData;
  int UID = 0;
  std::string UserId;
  bool NeedCreate = false;
  FIELDS(CheckAndResetRankRequest, UserData, UID, UserId, NeedCreate)
};

template <class Record>
struct UpdateUserDataRequest {
  std::optional<Record> Data;
  bool ChangeScore = false;  // the player's place on the board follows
  FIELDS(UpdateUserDataRequest, Data, ChangeScore)
};
