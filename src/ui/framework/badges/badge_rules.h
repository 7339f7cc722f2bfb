#pragma once

#include <concepts>
#include <functional>
#include <initializer_list>

#include "config/enums/feature.h"
#include "ui/framework/badges/noti_type.h"

class UINoti;

/// When one kind of badge shows: once its feature is open, if it has one, and while its test holds.
struct BadgeRule {
  /// The test may take the badge that asks, for what its kind is about.
  template <class Test>
  BadgeRule(NotiType type, EFeature feature, Test test) : type(type), feature(feature) {
    if constexpr (std::invocable<Test>) {
      this->test = [test](const UINoti&) { return test(); };
    } else {
      this->test = test;
    }
  }

  NotiType type;
  EFeature feature;
  std::function<bool(const UINoti&)> test;
};

/// The badges of one feature, which it declares beside its own code. Their names are in noti_type.h.
///
///     static const BadgeRules kBadges{
///         {NotiType::Daily_Quest, EFeature::DailyQuest,
///          [](const UINoti& badge) { return badge.Service<QuestManager>()->DailyQuest.CanClaim(); }},
///     };
class BadgeRules {
 public:
  BadgeRules(std::initializer_list<BadgeRule> rules);

  /// Null for a kind that no feature answers for.
  static const BadgeRule* Find(NotiType type);
};
