#pragma once

#include <optional>

#include "platform/core/ref.h"

class IAgent;

/// The ids of the status definitions in the entity database.
namespace StatusDataIds {

inline constexpr int FireStatus = 144515;
inline constexpr int SlowStatus = 144518;
inline constexpr int PoisonStatus = 144519;
inline constexpr int HealStatus1501 = 144522;
inline constexpr int BleedStatus = 144527;

}  // namespace StatusDataIds

/// What the damage formula asks of a character's status applier. A character without one takes no statuses.
class IStatusReceiver {
 public:
  virtual ~IStatusReceiver() = default;

  /// What is left out comes from the status's definition.
  virtual void ApplyFireStatusEffect(Ref<IAgent> source, int id, std::optional<float> duration = {}) = 0;
  virtual void ApplyPoisonStatusEffect(Ref<IAgent> source, int id, float damage,
                                       std::optional<float> duration = {}) = 0;
  virtual void ApplyColdStatusEffect(Ref<IAgent> source, int id, std::optional<float> slowPercentage = {},
                                     std::optional<float> duration = {}) = 0;
  /// Whether it carries any status that is identified as `Slow`.
  virtual bool IsSlowed() const = 0;
};
