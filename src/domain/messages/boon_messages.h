#pragma once

#include <cstdint>

#include "platform/core/ref.h"

class IAgent;

/// How an agent came by a boon.
enum class BoonIncomeSource : uint8_t { UserSelected = 1, Passive = 2 };

/// Awaited: a boon was chosen for an agent, or is granted again as a run resumes.
struct BoonSelected {
  int BoonId = 0;
  bool IsLevelUp = false;
  BoonIncomeSource boonIncomeSource{};
  Ref<IAgent> agent{};
};

/// Awaited: a piece of equipment grants its boon to a team.
struct BoonPerk {
  int BoonId = 0;
  int TeamId = 0;
};

/// The level-up offer was rerolled. The seed is that of the special rooms' draws at that moment.
struct RerollBoon {
  int64_t seed = 0;
};

/// A special room's offer was drawn with this seed.
struct RollBoon {
  int64_t seed = 0;
};
