#pragma once

#include <string>

#include "config/passes/account_pass_table.h"

struct AccountPassMilestoneGroupUserData;
struct MilestonePassUserData;

/// A group of a pass's milestones, whose premium lanes are bought together. Lane 0 is free.
class BasePassGroupController {
 public:
  BasePassGroupController(BasePassType pass, const AccountPassGroupConfigData& config,
                          AccountPassMilestoneGroupUserData& claims)
      : basePassType(pass), Config(config), UserData(claims) {}

  bool CanClaimLevel(int level, int currentLevel) const;
  bool CanShowNotiGroup(int currentLevel) const;
  /// The milestone to highlight; -1 before the group's first and from its last on.
  int GetMaxLevelCanShowActive(int currentLevel) const {
    return Config.Datas.at(0).GetMaxLevelCanShowActive(currentLevel);
  }
  /// The row at which the list opens.
  int GetCurrentActiveCell(int currentLevel) const;
  /// Marks all that has been reached on the open lanes as claimed.
  ItemList Take(int currentLevel);
  /// Marks all that has been reached on the open lanes as claimed, and pays it.
  void OnClaimAll(int currentLevel);

  const BasePassType basePassType;
  const AccountPassGroupConfigData& Config;
  AccountPassMilestoneGroupUserData& UserData;
};

/// A pass that pays as the account, the tower or the campaign advances. It holds nothing itself: the player's claims
/// are in the records.
class BasePassController {
 public:
  explicit BasePassController(BasePassType type) : basePassType(type) {}

  /// The progress that milestones are compared with.
  int Level() const;
  /// A milestone as the player reads it: an account level, a floor, or a world and its room.
  std::string Label(int level) const;
  /// The world of a milestone of the campaign's pass, from 1.
  static int WorldOf(int level);
  /// Tells the player how to get there.
  std::string Hint(int level) const;
  const AccountPassConfigData& Config() const;
  BasePassGroupController GetGroupController(int groupId) const;

  bool CanShowNoti() const;
  bool CanShowNotiGroup(int groupId) const { return GetGroupController(groupId).CanShowNotiGroup(Level()); }
  void OnClaimAll(int groupId) const { GetGroupController(groupId).OnClaimAll(Level()); }
  /// The campaign's pass has no feature of its own.
  bool IsUnlockFeatured(bool showNoti) const;

  BasePassType basePassType;

 private:
  MilestonePassUserData& UserData() const;
};

/// The campaign's pass ends with the fifth world. A save from when it went on is paid once what it has reached in later
/// ones, and all of a group that it has bought.
namespace LaterWorlds {

/// If nothing is due, whatever is reached from now on brings nothing.
bool AreDue();
ItemList Take();

}  // namespace LaterWorlds
