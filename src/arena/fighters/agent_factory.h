#pragma once

#include <memory>

#include "platform/core/ref.h"
#include "platform/core/task.h"

class IAgentAttributes;
class IPassiveSourceHandler;
class AttributePreset;

/// What a fighter is built from.
class IAgentParam {
 public:
  virtual ~IAgentParam() = default;
};

/// Turns a stored build into a fighter's stats and passives.
class IAgentFactory {
 public:
  using Data = std::shared_ptr<const IAgentParam>;

  virtual ~IAgentFactory() = default;

  /// A set of its own, from the fighter's preset. Null without data.
  virtual std::shared_ptr<IAgentAttributes> InitAgent(Data data, std::shared_ptr<const AttributePreset> preset) = 0;
  /// Ends when every passive has started, as does `InitRunePassive`.
  virtual Task<> InitEquipmentPassive(Data data, Ref<IPassiveSourceHandler> passiveSource) = 0;
  virtual Task<> InitRunePassive(Data data, Ref<IPassiveSourceHandler> passiveSource) = 0;
};
