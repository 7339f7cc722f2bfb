#pragma once

#include <functional>
#include <initializer_list>
#include <string>

#include "config/enums/feature.h"
#include "config/quests/quest_types.h"
#include "platform/core/task.h"
#include "platform/data/args.h"

/// A place that quests, offers and buttons lead to by its name. Each feature declares its own beside its code:
///
///     static const GotoTargets kMastery{
///         {.type = GotoType::Mastery, .feature = EFeature::Mastery, .overMenu = true, .screen = "ScreenMastery"},
///     };
struct GotoTarget {
  GotoType type;
  EFeature feature = EFeature::None;  // while it is locked, a toast says so and nothing opens
  bool online = false;                // the same while there is no network
  bool overMenu = false;              // closes everything down to the main menu first
  std::string screen;
  std::string modal;
  /// In place of a window. It is given the request's tab and data.
  std::function<Task<>(int tabIndex, Arg data)> open;
};

class GotoTargets {
 public:
  GotoTargets(std::initializer_list<GotoTarget> targets);

  /// Null for a target that no feature has.
  static const GotoTarget* Find(GotoType type);
};

namespace PopupUtility {

/// Ends when the place, or the toast that refuses it, has shown.
Task<> GoTo(GotoType gotoType, int tabIndex = 0, Arg data = {});

}  // namespace PopupUtility
