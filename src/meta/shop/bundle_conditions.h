#pragma once

#include <functional>
#include <memory>

#include "config/shop/bundle_condition.h"

class Scope;

/// A condition about the player, ready to be tested as often as needed.
class IValidate {
 public:
  virtual ~IValidate() = default;
  virtual bool Validate() const = 0;
};

/// Passes when its predicate is there and says yes.
class PredicateValidate : public IValidate {
 public:
  explicit PredicateValidate(std::function<bool()> predicate) : predicate(std::move(predicate)) {}
  bool Validate() const override { return predicate && predicate(); }

 private:
  std::function<bool()> predicate;
};

/// Asks its maker whether something was bought.
class BoughtTriggerBundle : public PredicateValidate {
 public:
  explicit BoughtTriggerBundle(std::function<bool()> funcBought) : PredicateValidate(std::move(funcBought)) {}
};

namespace BundleExtensions {

/// Never null. Values that cannot be read are logged, and then it never passes. docs/economy.md lists the conditions.
std::shared_ptr<IValidate> CreateConditionBundle(const IBundleCondition& condition, Scope& resolver);

}  // namespace BundleExtensions
