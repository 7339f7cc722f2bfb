/*
 * Decides whether a room gives up a box, and draws one item from it. `Init` copies the world's
 * room list and box configuration and sets the counters to zero. `Open` then uses up the room,
 * picks a wrapper, counts it and passes its box on to be drawn. The counters feed the next
 * `CanGacha` and `GetRandom`, so `Init` has to come first.
 */
#include "gameplay/battle/box_drops.h"

#include "combat/actors/hero.h"
#include "combat/attributes/agent_attributes.h"
#include "combat/boons/duo_and_utility_abilities.h"
#include "config/campaign/world_rewards.h"
#include "config/core/config_utils.h"
#include "config/setup/game_setup.h"
#include "config/summons/summon_table.h"
#include "domain/rewards/reward_services.h"
#include "foundation/logging/debug.h"
#include "platform/text/format.h"

namespace {

constexpr float kPercent = 100;
constexpr auto kNoSummon = static_cast<GachaBoxType>(-1);

float ShardBonus(const Ref<Hero>& hero) {
  const auto crafter = FindAbility<Crafter69Ability>(hero);
  // The ability holds a percentage, so a `DropChance` of 25 gives 0.25.
  return crafter ? crafter->DropChance / kPercent : 0;
}

}  // namespace

void BoxDrops::Init(const GachaWorldConfig& world, const RoomSlots& rooms) {
  roomsDropItem = world.GetRoomBox(rooms, GameSetup::Instance()->IsTest);
  if (const auto* boxes = ConfigUtils::GetDatabase<GachaScriptableObject>()->GetGachaConfig(world.gachaWrapperId)) {
    _gachaConfig = *boxes;
  }
  // One counter for each wrapper, because `Open` uses the wrapper's index on both lists.
  _numberGachaWraperOpen.assign(_gachaConfig.wrapers.size(), 0);
}

ItemPtr BoxDrops::Open(int roomId, const Ref<Hero>& hero, bool isForced) {
  if (!_gachaConfig.CanGacha(_numberGachaWraperOpen)) return nullptr;
  // The erase runs first even when forced, so a forced opening also uses up the room's own entry.
  if (std::erase(roomsDropItem, roomId) == 0 && !isForced) return nullptr;
  const int wrapper = _gachaConfig.GetRandom(_numberGachaWraperOpen, CanDropSpecial());
  // Counted before the box is looked up, so a wrapper whose box is not found still counts as
  // opened.
  ++_numberGachaWraperOpen.at(wrapper);
  const int idBox = _gachaConfig.wrapers.at(wrapper).idBox;
  const GachaBoxConfig* box = ConfigUtils::GetDatabase<GachaScriptableObject>()->GetBox(idBox);
  if (box) return DrawFrom(*box, hero);
  Debug::Log(Format("{0} {1}", idBox, ShardBonus(hero)));
  return nullptr;
}

ItemPtr BoxDrops::DrawFrom(const GachaBoxConfig& box, const Ref<Hero>& hero) {
  return Draw(box.GetRandom(ShardBonus(hero),
                            hero->attributes->GetModifiedValue(AttributeType::BonusEquipmentDrop) / kPercent));
}

ItemPtr BoxDrops::Draw(const GachaTypeConfig& drop) {
  const Ref<IRewardDraws> draws = Global<RewardServices>().draws;
  return draws ? draws->GetRandomGacha(drop, kNoSummon, 0) : nullptr;
}
