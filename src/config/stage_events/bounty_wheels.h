/*
 * Describes the prize wheels of the bounty hunts, one wheel for each world. Slices share the Rate
 * interface, but a wheel stores one concrete slice type by value, so its list cannot mix resources
 * and buffs.
 */
#pragma once

#include <string>
#include <vector>

#include "config/core/base_item_config.h"

// The kind decides how a slice's data text is read: CheckWheels wants a float for Heal and an int
// for Exp.
ENUM(BuffBountyHuntType, Heal, Exp, RandomBoon)
/// Which wheel a slice belongs to.
ENUM(EWheel, Resource, Buff, Valkyrie)

/// A slice of a bounty hunt's wheel.
class IBountyLuckyWheelItem {
 public:
  // Virtual, so that deleting a slice through this interface also destroys its strings or reward.
  virtual ~IBountyLuckyWheelItem() = default;
  virtual float Rate() const = 0;
};

struct ResourceBountyHuntLuckyWheelItem : IBountyLuckyWheelItem {
  float Rate() const override { return rate; }

  BaseItemConfig Reward;
  float rate = 0;
  FIELDS(ResourceBountyHuntLuckyWheelItem, Reward, rate)
};

struct BuffBountyHuntLuckyWheelItem : IBountyLuckyWheelItem {
  float Rate() const override { return rate; }

  BuffBountyHuntType name = BuffBountyHuntType::Heal;
  std::string data;  // the percent healed, or the experience
  std::string icon;
  float rate = 0;
  std::string title;  // "table/key"
  std::string description;
  FIELDS(BuffBountyHuntLuckyWheelItem, name, data, icon, rate, title, description)
};

/// One world's wheel.
template <class Slice>
struct BountyWheel {
  int worldId = 0;
  std::vector<Slice> Config;
  FIELDS(BountyWheel, worldId, Config)
};

using ResourceHuntGameEventRuntimeConfig = BountyWheel<ResourceBountyHuntLuckyWheelItem>;
using BuffResourceHuntGameEventRuntimeConfig = ResourceHuntGameEventRuntimeConfig;
using BuffHuntGameEventRuntimeConfig = BountyWheel<BuffBountyHuntLuckyWheelItem>;
