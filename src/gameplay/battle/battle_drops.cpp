/*
 * Turns kills and reward messages into earnings, and into orbs that show them. Gems, shards and
 * box items enter `earnings` as drops the moment they fall, while DropFXReward spawns their orbs
 * in detached tasks, so no total depends on an orb. CollectFxReward sends the orbs to the hero and
 * banks the drops, and from then on GetTotalRewards counts them. Boxes take part only after
 * InitDropItem has found both the world's box settings and its rooms.
 */
#include <algorithm>
#include <cmath>

#include "combat/actors/hero.h"
#include "combat/attributes/agent_attributes.h"
#include "combat/boons/duo_and_utility_abilities.h"
#include "combat/effects/fx_wrapper.h"
#include "combat/units/unit_manager.h"
#include "domain/messages/battle_messages.h"
#include "domain/run/battle_data.h"
#include "foundation/logging/debug.h"
#include "foundation/math/random_utils.h"
#include "gameplay/battle/base_battle_game_controller.h"
#include "map/objects/object_orb.h"
#include "map/rooms/base_map_configuration.h"
#include "platform/audio/audio.h"
#include "platform/math/scalar.h"
#include "platform/text/format.h"
#include "ui/framework/icons/item_icons.h"

namespace {

constexpr int kAnySlotShardSprite = 5;
/// A dungeon's box can hold a thousand coins.
constexpr int64_t kMostOrbs = 30;

/// Null for a thing that has no orb of its own, and shows its icon.
auto OrbOf(ItemType type) -> FXWrapper::Spawned (*)(Vec3) {
  switch (type) {
    case ItemType::Gem:
      return FXWrapper::ShowVFXDropGem;
    case ItemType::Coin:
      return FXWrapper::ShowVFXDropCoin;
    case ItemType::EquipmentShard:
      return FXWrapper::ShowVFXDropEquipmentShard;
    case ItemType::ExpAccount:
      return FXWrapper::ShowVFXDropExp;
    default:
      return nullptr;
  }
}

int SpriteIndexOf(const BaseItem& item) {
  if (item.ItemType != ItemType::EquipmentShard) return 0;
  return item.DbKey == -1 ? kAnySlotShardSprite : item.DbKey;
}

}  // namespace

void BaseBattleGameController::InitDropItem() {
  const GachaWorldConfig* world = GetGachaWorldConfig(Mode(), battleData->WorldId, battleData->WorldDifficultyType);
  const BaseWorldData* rooms = battleData->GetWorldCampaignData();
  // `boxes` then stays null, which GachaDropItem takes to mean that no box ever drops.
  if (!world || !rooms) return;
  boxes = MakeBoxDrops();
  boxes->Init(*world, rooms->Rooms());
}

void BaseBattleGameController::DropReward(Vec3 position) {
  for (const ItemPtr& orbs : KillOrbs()) DropFXReward(position, orbs).Forget();
  const Ref<BaseMapConfiguration> map = CurrentMap();
  if (forceDropItem || (map && _enemyDropItem == map->GetNumberEnemyDeath())) GachaDropItem(Vec2(position));

  const auto hunter = FindAbility<TreasureHunter71Ability>(hero);
  if (hunter && _campaignData && battleData->TemporaryBattleRewardData.CurrentRewardGem < _campaignData->gemMax &&
      MathUtils::RandomRate(hunter->GemDropChance)) {
    AddGem(Math::ToInt(hunter->AmountOfGems));
    // A single orb stands for the whole amount that was added above.
    DropFXReward(position, MakeItem(ItemType::Gem, 1)).Forget();
  }
}

void BaseBattleGameController::GachaDropItem(Vec2 position) {
  if (!boxes || !_campaignData || !_campaignData->canGachaBox) return;
  const ItemPtr item = boxes->Open(battleData->RoomId, hero, forceDropItem);
  if (!item) return;
  // Cleared only once a box has yielded something, so a forced drop that came to nothing stays due
  // for the next kill.
  forceDropItem = false;
  earnings.AddDrop(item);
  DropFXReward(Vec3(position, 0), item).Forget();
}

void BaseBattleGameController::AddGem(int amount) {
  battleData->TemporaryBattleRewardData.CurrentRewardGem += amount;
  earnings.AddDrop(MakeItem(ItemType::Gem, amount));
}

void BaseBattleGameController::SpawnRewardInGame(const ::SpawnRewardInGame& message) {
  if (message.itemType == ItemType::Gem) {
    const int gems = Math::ToInt(std::floor(message.value));
    AddGem(gems);
    DropFXReward(message.position, MakeItem(ItemType::Gem, gems)).Forget();
  } else if (message.itemType == ItemType::Coin) {
    battleData->TemporaryBattleRewardData.CurrentRewardCoin += Math::ToInt(message.value);
    DropFXReward(message.position, MakeItem(ItemType::Coin, kCoinOrbs)).Forget();
  } else if (message.itemType == ItemType::EquipmentShard) {
    // For a shard, the message's value is the item's key and not an amount: one shard drops.
    const ItemPtr shard = MakeItem(ItemType::EquipmentShard, 1, Math::ToInt(message.value));
    earnings.AddDrop(shard);
    DropFXReward(message.position, shard).Forget();
  }
}

Task<> BaseBattleGameController::DropFXReward(Vec3 position, ItemPtr item) {
  Debug::Log(Format("DropFXReward {0} {1} {2}", item->ItemType, item->DbKey, item->Quantity));
  // Tied to the unit manager, so that orbs still to come are cancelled when it is destroyed.
  const CancelToken token = unitManager->DestroyToken();
  const auto ownOrb = OrbOf(item->ItemType);
  // Fetched first, so that no orb waits for its picture in plain sight.
  const Sprite icon = ownOrb ? Sprite() : co_await Utils::GetIcon(*item).WithCancellation(token);
  // A quantity of 3 gives 3 orbs, 1000 gives 30, and 0 gives none. The earnings keep the full
  // amount.
  for (int64_t orbs = std::min(item->Quantity, kMostOrbs); orbs > 0; --orbs) {
    const auto object =
        co_await (ownOrb ? ownOrb : FXWrapper::ShowVFXDropItemDefault)(position).WithCancellation(token);
    const Ref<ObjectOrb> orb = object->GetComponent<ObjectOrb>();
    ownOrb ? orb->Drop(SpriteIndexOf(*item)) : orb->Drop(icon);
    // A collected orb goes back to its pool and may be handed out again while it is still listed.
    // A second entry would have it collected twice.
    if (std::ranges::count(vfxReward, orb) == 0) vfxReward.push_back(orb);
    // Each orb is awaited, so some may appear after their room was collected. They fly off at once
    // instead of being left behind.
    if (_roomCollected >= battleData->RoomId) CollectFxReward();
  }
}

void BaseBattleGameController::CollectFxReward() {
  for (const Ref<ObjectOrb>& orb : vfxReward) {
    // Orbs stay listed after they are despawned, so those that are gone or inactive are passed
    // over.
    if (!orb || !orb->Owner().IsActive()) continue;
    orb->DoCollect(orb->GetTransform().Position(), hero->GetTransform(), [orb](auto&&) {
      Audio::PlaySound("pick_up");
      PoolManager::Despawn(orb->Owner());
    });
  }
  // Banks at once, without waiting for the orbs to arrive. Calling this again for late orbs adds
  // nothing twice, since banking empties the list of drops.
  earnings.BankDrops();
}

ItemList BaseBattleGameController::GetTotalRewards() {
  const auto percent = [this](AttributeType type) { return hero ? hero->attributes->GetModifiedValue(type) : 0; };
  return earnings.Total(percent(AttributeType::ExpBonus), percent(AttributeType::CoinBonus));
}
