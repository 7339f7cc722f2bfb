#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "config/core/base_item.h"
#include "config/enums/event_types.h"

struct EventStarMainQuestMiletoneConfigs;
struct ValueUserData;

/// A milestone of a star event, reached by gathering stardust.
class EventStarMainQuestRuntime : public std::enable_shared_from_this<EventStarMainQuestRuntime> {
 public:
  EventStarMainQuestRuntime(int index, EventStarType type, const EventStarMainQuestMiletoneConfigs& config)
      : Index(index), Type(type), Database(config) {}

  bool IsClaimed() const;
  bool CanClaim() const;
  ItemList GetRewards() const;
  /// From 0 to 1.
  float GetPercentage() const;
  std::string GetProgressText() const;
  std::string GetDescription() const;
  /// It must be claimable.
  void Claim(bool canShowPopup);
  void MarkClaimed() const;

  const int Index;  // in the ladder
  const EventStarType Type;
  const EventStarMainQuestMiletoneConfigs& Database;
  std::function<void()> OnClaimed;

 private:
  ValueUserData& UserData() const;
  int64_t Balance() const;
};

/// The milestones of one kind of star event. Once all are claimed they begin anew, up to three times a season, and only
/// the stardust above the highest is kept.
class EventStarMainQuestController {
 public:
  explicit EventStarMainQuestController(EventStarType type) : type(type) {}

  void Init();
  void Clear() { MainQuests.clear(); }
  bool CanClaimMainQuest() const;
  /// Calls back only if there was anything to claim.
  void ClaimAll(const std::function<void()>& onClaimed);

  /// In the order in which they are shown: first what can be claimed, last what has been.
  std::vector<std::shared_ptr<EventStarMainQuestRuntime>> MainQuests;

 private:
  /// Sorts the milestones, or begins another round.
  void Refresh();

  EventStarType type;
};
