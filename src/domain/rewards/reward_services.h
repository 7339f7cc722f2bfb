#pragma once

#include "config/core/base_item.h"
#include "platform/core/global.h"
#include "platform/core/ref.h"

struct GachaTypeConfig;
enum class GachaBoxType;

class IRewardPopups {
 public:
  virtual ~IRewardPopups() = default;
  /// With no title, description or callback.
  virtual void ShowPopupReward(const ItemList& items) = 0;
};

class IRewardDraws {
 public:
  virtual ~IRewardDraws() = default;
  /// One item of a box's drop; null when the drop gives none in that summon.
  virtual ItemPtr GetRandomGacha(const GachaTypeConfig& drop, GachaBoxType boxType, int season) = 0;
  /// Counts one more opening of the pool, and gives its scripted item or null.
  virtual ItemPtr GetScenarioItemGacha(int poolId) = 0;
  /// Forgets which equipment can be drawn.
  virtual void ClearDrawableEquipment() = 0;
  /// Forgets the drop-rate tables and the event banners' seasons.
  virtual void ClearRateTables() = 0;
};

class IRewardQuests {
 public:
  virtual ~IRewardQuests() = default;
  /// Triggers `ReachDailyQuestPoint` with the player's total, and saves.
  virtual void ReachDailyQuestPoint(int total) = 0;
};

class IRewardPass {
 public:
  virtual ~IRewardPass() = default;
  /// To the normal battle pass.
  virtual void AddExp(int exp) = 0;
};

/// The features that a grant calls on. The app fills `Global<RewardServices>()`; a grant does without
/// whichever is empty.
struct RewardServices {
  Ref<IRewardPopups> popups;
  Ref<IRewardDraws> draws;
  Ref<IRewardQuests> quests;
  Ref<IRewardPass> battlePass;
};
