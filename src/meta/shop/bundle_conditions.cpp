/*
 * Turns the configured conditions of shop offers into predicates that can be tested again and
 * again. CreateConditionBundle has PredicateOf pick a maker by the condition's type, and the maker
 * reads the texts through Values. The texts are read once, while the predicate is built, so a bad
 * text fails there and not at a test. Player data is read afresh at each test, so a predicate that
 * was built early still sees later progress.
 */
#include "meta/shop/bundle_conditions.h"

#include <algorithm>
#include <map>

#include "config/core/game_config_value.h"
#include "config/equipment/base_equipment.h"
#include "domain/items/item_state.h"
#include "domain/player/player_data.h"
#include "domain/records/account_record.h"
#include "domain/records/analytics_record.h"
#include "domain/records/campaign_record.h"
#include "domain/records/hero_record.h"
#include "domain/records/inventory_record.h"
#include "domain/records/shop_record.h"
#include "domain/records/tower_record.h"
#include "domain/time/time_manager.h"
#include "platform/core/log.h"
#include "platform/core/scope.h"
#include "platform/text/number_text.h"
#include "platform/text/strings.h"
#include "ui/framework/windows/game_data_access.h"

namespace {

using Predicate = std::function<bool()>;

/// The texts of a condition: both of its values, each of which may hold several.
class Values {
 public:
  explicit Values(const IBundleCondition& condition)
      : parts(Strings::Split(condition.ConditionValue1() + ";" + condition.ConditionValue2(), ";")) {}

  // These throw for a text that is missing or of another kind.
  template <class Number>
  Number Get(size_t index) const {
    // at() throws for an index past the end, which makes the whole condition fail to build.
    // IntOrZero checks the size itself to avoid that.
    return Parse<Number>(parts.at(index));
  }
  template <class Enum>
  Enum Name(size_t index) const {
    const std::optional<Enum> value = ParseEnum<Enum>(parts.at(index));
    if (!value) throw std::invalid_argument(fmt::format("\"{}\" is no {}", parts.at(index), TypeName(typeid(Enum))));
    return *value;
  }

  const std::string& Text(size_t index) const { return parts.at(index); }
  /// 0 for anything but a number.
  int IntOrZero(size_t index) const {
    return index < parts.size() ? GeneralClassTryGetValue::TryGetInt(parts[index]) : 0;
  }

 private:
  std::vector<std::string> parts;
};

PlayerData& Player() { return PlayerData::Manager(); }

Predicate AccountLevelTriggerBundle(const Values& values) {
  // The subtraction happens once, in the capture: a text of "5" is stored as 4, and the condition
  // holds from a saved level of 4 on.
  return [level = values.Get<int>(0) - 1] { return Player().AccountRoamingData->level >= level; };
}

Predicate LevelHeroTriggerBundle(const Values& values) {
  return [heroId = values.Get<int>(0), heroLevel = values.Get<int>(1)] {
    HeroRoammingData& heroes = *Player().HeroRoammingData;
    // An id of -1 stands for any hero. LevelAnyHero shares this maker, so its values need the -1
    // in first place as well.
    if (heroId != -1) return heroes.GetHeroUserData(heroId).Level >= heroLevel;
    return std::ranges::any_of(heroes.heros, [&](const HeroUserData& hero) { return hero.Level >= heroLevel; });
  };
}

Predicate ClearCampaignTriggerBundle(const Values& values) {
  return [worldId = values.Get<int>(0), roomId = values.Get<int>(1)] {
    return Player().CampaignRoammingData->IsClearedWorld(worldId, roomId);
  };
}

/// The level of a piece of equipment is that of its slot.
Predicate EquipmentLevelTriggerBundle(const Values& values) {
  return [equipmentId = values.Get<int>(0), level = values.Get<int>(1)] {
    InventoryRoammingData& inventory = *Player().InventoryRoammingData;
    // Both comparisons are strict, unlike those for heroes: with a level of 5, a slot at 5 fails
    // and one at 6 passes. An id of -1 takes the highest slot, whatever is in it.
    if (equipmentId == -1) return inventory.GetMaxLevelSlot() > level;
    const auto owned = std::ranges::find(inventory.Items, equipmentId, [](const auto& item) { return item->DbKey; });
    // An item that is not owned fails here, before the iterator is dereferenced.
    return owned != inventory.Items.end() &&
           inventory.GetSlotUserData((*owned)->Definition().equipmentType).value > level;
  };
}

Predicate HasEquipmentTriggerBundle(const Values& values) {
  // A missing or unreadable text counts as 0 here and does not throw, so a condition may name the
  // equipment alone and leave out rarity and star.
  return [dbKey = values.IntOrZero(0), rarity = ItemRarity{values.IntOrZero(1)}, star = values.IntOrZero(2)] {
    return Player().InventoryRoammingData->HasEquipment(dbKey, rarity, star);
  };
}

Predicate BuyProductTriggerBundle(const Values& values) {
  // The capture copies the text. It has to, because the Values it comes from are gone once
  // PredicateOf returns.
  return [product = values.Text(0)] { return Player().ShopRoammingData->HasBoughtProduct(product); };
}

Predicate LoseCampaignTriggerBundle(const Values& values) {
  return [worldId = values.Get<int>(0), count = values.Get<int>(1)] {
    // Losses count only while the world is not below WorldUnlock. With WorldUnlock at 3, any
    // number of losses in world 2 no longer passes.
    return worldId >= Player().CampaignRoammingData->WorldUnlock &&
           Player().AnalyticsRoamingData->LoseCountWorld(worldId) >= count;
  };
}

/// At least so many summons, by one of the counters or by the sum of several.
template <int AnalyticsRoamingData::*... counters>
Predicate OpenChestTriggerBundle(const Values& values) {
  return [target = values.IntOrZero(0)] {
    const AnalyticsRoamingData& statistics = *Player().AnalyticsRoamingData;
    // The fold adds up the counters named as template arguments; with one argument it is just that
    // counter. Counters of 2 and 3 with the others at 0 reach a target of 5. A target that cannot
    // be read is 0, which counters of 0 already meet.
    return ((statistics.*counters) + ...) >= target;
  };
}

Predicate HasEquipmentReachRarity(const Values& values) {
  // Three texts come from two values, so one of the values holds two of them, parted by a
  // semicolon. The first two must be names that ParseEnum knows, or the condition does not build.
  return [category = values.Name<KitCategory>(0), rarity = values.Name<ItemRarity>(1), star = values.Get<int>(2)] {
    return Player().InventoryRoammingData->HasEquipment(category, rarity, star);
  };
}

Predicate TotalIAPPurchase(const Values& values) {
  // Strictly more: with 10 configured, a total of 10 fails and 10.5 passes.
  return
      [_totalPurchase = values.Get<float>(0)] { return Player().AnalyticsRoamingData->totalPurchase > _totalPurchase; };
}

Predicate NonIAPPurchase(const Values&) {
  return [] { return Player().AnalyticsRoamingData->totalPurchase == 0; };
}

Predicate TowerValidate(const Values& values) {
  // Read as a float, so a fraction is allowed: 2.5 first passes in world 3.
  return [towerWorld = values.Get<float>(0)] {
    return towerWorld <= static_cast<float>(Player().TowerRoammingData->TowerData.GetCurrentWorld().WorldId);
  };
}

/// `UseResource` was never put to use. What `NotEnoughStamina` waits for, the popup that sells energy tells the offer.
Predicate Never(const Values&) { return {}; }

// Holds makers, not predicates, because each condition brings its own values. The table is built
// at the first call and shared from then on.
const std::map<TriggerBundleType, Predicate (*)(const Values&)>& Conditions() {
  using enum TriggerBundleType;
  using Statistics = AnalyticsRoamingData;
  // The leading :: picks the functions. Without it, the enumerators of the same name, brought in
  // by `using enum`, would hide them.
  static const std::map<TriggerBundleType, Predicate (*)(const Values&)> conditions{
      {AccountLevel, AccountLevelTriggerBundle},
      {LevelHero, LevelHeroTriggerBundle},
      {LevelAnyHero, LevelHeroTriggerBundle},
      {ClearCampaign, ClearCampaignTriggerBundle},
      {BasicSwordLevel, EquipmentLevelTriggerBundle},
      {EquipmentLevel, EquipmentLevelTriggerBundle},
      {DaggerLevel, EquipmentLevelTriggerBundle},
      {KatanaLevel, EquipmentLevelTriggerBundle},
      {HasEquipment, HasEquipmentTriggerBundle},
      {BuyBundle, BuyProductTriggerBundle},
      {LoseCampaign, LoseCampaignTriggerBundle},
      {UseResource, Never},
      {OpenChest, OpenChestTriggerBundle<&Statistics::openChestGold, &Statistics::openChestHero,
                                         &Statistics::openChestSilver, &Statistics::openChestRune,
                                         &Statistics::openChestEquipmentS, &Statistics::openChestHeroS>},
      {OpenChestHero, OpenChestTriggerBundle<&Statistics::openChestHero>},
      {OpenChestSilver, OpenChestTriggerBundle<&Statistics::openChestSilver>},
      {OpenChestGold, OpenChestTriggerBundle<&Statistics::openChestGold>},
      {HasEquipmentRarity, HasEquipmentReachRarity},
      {TriggerBundleType::TotalIAPPurchase, ::TotalIAPPurchase},
      {TriggerBundleType::NonIAPPurchase, ::NonIAPPurchase},
      {Tower, TowerValidate},
      {NotEnoughStamina, Never},
  };
  return conditions;
}

Predicate PlayTimeTriggerBundle(const Values& values, Scope& resolver) {
  // The game data is resolved while the predicate is built; the clock is read at each test. At 500
  // seconds since startup with TimeSessionGame at 200, a timePlay of 299 passes and 300 does not.
  return [timePlay = values.Get<int>(0), gameData = resolver.Resolve<IGameData>()] {
    return TimeManager::GetRealtimeSinceStartup() - gameData->TimeSessionGame > timePlay;
  };
}

Predicate PredicateOf(const IBundleCondition& condition, Scope& resolver) {
  const Values values(condition);
  // Handled ahead of the table, since its maker also needs the scope and so has another signature.
  if (condition.ConditionType() == TriggerBundleType::PlayTimeSession) return PlayTimeTriggerBundle(values, resolver);
  const auto found = Conditions().find(condition.ConditionType());
  // A type without an entry passes, whereas Never yields an empty predicate, which fails. Time and
  // Bought have no entry either; BundleRuntime::Passes answers those two itself and does not get
  // here with them.
  return found == Conditions().end() ? Predicate([] { return true; }) : found->second(values);
}

}  // namespace

std::shared_ptr<IValidate> BundleExtensions::CreateConditionBundle(const IBundleCondition& condition, Scope& resolver) {
  // Stays empty if building throws, and PredicateValidate takes an empty predicate for a no.
  Predicate predicate;
  Guarded(fmt::format("the condition {}", condition.ConditionType()),
          [&] { predicate = PredicateOf(condition, resolver); });
  return std::make_shared<PredicateValidate>(std::move(predicate));
}
