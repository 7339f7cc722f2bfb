#include <cmath>

#include "combat/actors/hero.h"
#include "combat/attributes/agent_attributes.h"
#include "combat/boons/duo_abilities.h"
#include "combat/effects/fx_wrapper.h"
#include "combat/units/unit_manager.h"
#include "config/campaign/world_rewards.h"
#include "config/core/config_utils.h"
#include "config/setup/game_setup.h"
#include "config/summons/summon_table.h"
#include "domain/messages/battle_messages.h"
#include "domain/player/player_data.h"
#include "domain/records/event_record.h"
#include "domain/rewards/reward_lists.h"
#include "domain/rewards/reward_services.h"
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

constexpr float kPercent = 100;
constexpr int kCoinOrbs = 3;
constexpr int kAnySlotShardSprite = 5;
constexpr auto kNoSummon = static_cast<GachaBoxType>(-1);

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

ItemPtr Draw(const GachaTypeConfig& drop) {
  const Ref<IRewardDraws> draws = Global<RewardServices>().draws;
  return draws ? draws->GetRandomGacha(drop, kNoSummon, 0) : nullptr;
}

WeeklyEventUserData& WeeklyEventOf(const BattleData& run) {
  return PlayerData::Manager().EventRoammingData->GetWeeklyEvent(run.EventId);
}

}  // namespace

void BaseBattleGameController::InitDropItem() {
  if (Mode() == GameMode::MapEditor) return;
  const GachaWorldConfig* world = GetGachaWorldConfig(Mode(), battleData->WorldId, battleData->WorldDifficultyType);
  const BaseWorldData* rooms = battleData->GetWorldCampaignData();
  if (!world || !rooms) return;
  roomsDropItem = world->GetRoomBox(rooms->Rooms(), GameSetup::Instance()->IsTest);
  if (const auto* boxes = ConfigUtils::GetDatabase<GachaScriptableObject>()->GetGachaConfig(world->gachaWrapperId)) {
    _gachaConfig = *boxes;
  }
  _numberGachaWraperOpen.assign(_gachaConfig.wrapers.size(), 0);
}

void BaseBattleGameController::DropReward(Vec3 position) {
  DropFXReward(position, MakeItem(ItemType::Coin, kCoinOrbs)).Forget();
  if (Mode() != GameMode::GoldMine) DropFXReward(position, MakeItem(ItemType::ExpAccount, 1)).Forget();
  const Ref<BaseMapConfiguration> map = CurrentMap();
  if (forceDropItem || (map && _enemyDropItem == map->GetNumberEnemyDeath())) GachaDropItem(Vec2(position));

  const auto hunter = FindAbility<TreasureHunter71Ability>(hero);
  if (hunter && _campaignData && battleData->TemporaryBattleRewardData.CurrentRewardGem < _campaignData->gemMax &&
      MathUtils::RandomRate(hunter->GemDropChance)) {
    AddGem(Math::ToInt(hunter->AmountOfGems));
    DropFXReward(position, MakeItem(ItemType::Gem, 1)).Forget();
  }
}

void BaseBattleGameController::GachaDropItem(Vec2 position) {
  if (!_campaignData || !_campaignData->canGachaBox || !_gachaConfig.CanGacha(_numberGachaWraperOpen)) return;
  if (std::erase(roomsDropItem, battleData->RoomId) == 0 && !forceDropItem) return;

  const bool canDropSpecial =
      Mode() != GameMode::Dungeon || !WeeklyEventOf(*battleData).IsDropedSpecialItem(battleData->WorldDifficultyType);
  const int wrapper = _gachaConfig.GetRandom(_numberGachaWraperOpen, canDropSpecial);
  ++_numberGachaWraperOpen.at(wrapper);
  const int idBox = _gachaConfig.wrapers.at(wrapper).idBox;
  const auto crafter = FindAbility<Crafter69Ability>(hero);
  const float shardBonus = crafter ? crafter->DropChance / kPercent : 0;
  const GachaBoxConfig* box = ConfigUtils::GetDatabase<GachaScriptableObject>()->GetBox(idBox);
  if (!box) return Debug::Log(Format("{0} {1}", idBox, shardBonus));

  const ItemPtr item = OpenBox(*box, canDropSpecial, shardBonus);
  forceDropItem = false;
  if (!item) return;
  AddDrop(item);
  DropFXReward(Vec3(position, 0), item).Forget();
}

ItemPtr BaseBattleGameController::OpenBox(const GachaBoxConfig& box, bool canDropSpecial, float shardBonus) {
  if (Mode() != GameMode::Dungeon) {
    return Draw(
        box.GetRandom(shardBonus, hero->attributes->GetModifiedValue(AttributeType::BonusEquipmentDrop) / kPercent));
  }
  ItemPtr item = Draw(box.GetRandomDungeon(canDropSpecial));
  if (!item) return nullptr;
  if (item->ItemType == ItemType::Equipment || item->ItemType == ItemType::HeroShard) {
    WeeklyEventUserData& event = WeeklyEventOf(*battleData);
    event.ValidateEquipmentReward(item);
    event.GetDifficulty(battleData->WorldDifficultyType).IsDropedSpecialItem = true;
  }
  Debug::Log(Format("{0} {1} canDropItemSpecial {2}: {3}", battleData->EventId, battleData->WorldDifficultyType,
                    canDropSpecial, *item));
  return item;
}

void BaseBattleGameController::AddDrop(ItemPtr item) {
  _currentRewardBonusBattle.push_back(std::move(item));
  _currentRewardBonusBattle = Utils::CombineBaseItem(_currentRewardBonusBattle);
}

void BaseBattleGameController::BankDrops() {
  for (ItemPtr& item : std::exchange(_currentRewardBonusBattle, {})) _rewardBonusBattle.push_back(std::move(item));
  _rewardBonusBattle = Utils::CombineBaseItem(_rewardBonusBattle);
}

void BaseBattleGameController::AddGem(int amount) {
  battleData->TemporaryBattleRewardData.CurrentRewardGem += amount;
  AddDrop(MakeItem(ItemType::Gem, amount));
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
    const ItemPtr shard = MakeItem(ItemType::EquipmentShard, 1, Math::ToInt(message.value));
    AddDrop(shard);
    DropFXReward(message.position, shard).Forget();
  }
}

Task<> BaseBattleGameController::DropFXReward(Vec3 position, ItemPtr item) {
  Debug::Log(Format("DropFXReward {0} {1} {2}", item->ItemType, item->DbKey, item->Quantity));
  const CancelToken token = unitManager->DestroyToken();
  const auto ownOrb = OrbOf(item->ItemType);
  // Fetched first, so that no orb waits for its picture in plain sight.
  const Sprite icon = ownOrb ? Sprite() : co_await Utils::GetIcon(*item).WithCancellation(token);
  for (int64_t unit = 0; unit < item->Quantity; ++unit) {
    const auto object =
        co_await (ownOrb ? ownOrb : FXWrapper::ShowVFXDropItemDefault)(position).WithCancellation(token);
    const Ref<ObjectOrb> orb = object->GetComponent<ObjectOrb>();
    ownOrb ? orb->Drop(SpriteIndexOf(*item)) : orb->Drop(icon);
    if (std::ranges::count(vfxReward, orb) == 0) vfxReward.push_back(orb);
    if (_roomCollected >= battleData->RoomId) CollectFxReward();
  }
}

void BaseBattleGameController::CollectFxReward() {
  for (const Ref<ObjectOrb>& orb : vfxReward) {
    if (!orb || !orb->Owner().IsActive()) continue;
    orb->DoCollect(orb->GetTransform().Position(), hero->GetTransform(), [orb](auto&&) {
      Audio::PlaySound("pick_up");
      PoolManager::Despawn(orb->Owner());
    });
  }
  BankDrops();
}

void BaseBattleGameController::AddReward(const ItemPtr& item) {
  if (item->ItemType == ItemType::ExpAccount) {
    RewardExpAccount->Quantity += item->Quantity;
  } else if (item->ItemType == ItemType::Coin) {
    RewardCoin->Quantity += item->Quantity;
  } else {
    _rewardBonusBattle.push_back(item->Clone());
  }
}

ItemList BaseBattleGameController::GetTotalRewards() {
  const auto percent = [this](AttributeType type) { return hero ? hero->attributes->GetModifiedValue(type) : 0; };
  ItemList total;
  const ItemPtr exp = RewardExpAccount->Clone();
  exp->Quantity += Math::ToInt64(percent(AttributeType::ExpBonus) * static_cast<float>(exp->Quantity) / kPercent);
  if (exp->Quantity > 0) total.push_back(exp);
  const float coins = (1 + percent(AttributeType::CoinBonus) / kPercent) * static_cast<float>(RewardCoin->Quantity);
  total.push_back(MakeItem(ItemType::Coin, Math::ToInt64(std::nearbyint(coins))));  // halves go to the even number
  total.insert(total.end(), _rewardBonusBattle.begin(), _rewardBonusBattle.end());
  return Utils::CombineBaseItem(total);
}

ItemList BaseBattleGameController::GetTotalItemRewardSave() const {
  ItemList total;
  if (RewardExpAccount->Quantity > 0) total.push_back(RewardExpAccount->Clone());
  total.push_back(MakeItem(ItemType::Coin, RewardCoin->Quantity));
  total.insert(total.end(), _rewardBonusBattle.begin(), _rewardBonusBattle.end());
  return total;
}
