#include "combat/heroes/hero_controller.h"

#include "combat/damage/hero_attributes.h"
#include "combat/heroes/item_bonuses.h"
#include "combat/heroes/mastery_bonus.h"
#include "config/core/config_constants.h"
#include "config/core/config_utils.h"
#include "config/equipment/base_equipment.h"
#include "config/heroes/hero_upgrade_table.h"
#include "config/passes/battle_pass_table.h"
#include "config/setup/game_setup.h"
#include "config/shop/iap_product_ids.h"
#include "domain/messages/item_messages.h"
#include "domain/player/player_data.h"
#include "domain/records/analytics_record.h"
#include "domain/records/battle_pass_record.h"
#include "domain/records/hero_record.h"
#include "domain/records/inventory_record.h"
#include "domain/records/mastery_record.h"
#include "domain/records/shop_record.h"
#include "domain/rewards/reward_lists.h"
#include "domain/run/battle_data.h"
#include "platform/core/global.h"
#include "platform/core/log.h"
#include "services/analytics/analytics_service.h"
#include "ui/framework/popup_utility.h"

REGISTER_COMPONENT(HeroController)

namespace {

/// The last node of a skill tree, which serves every hero.
constexpr int kCapstone = 15;
constexpr size_t kPremiumReward = 1;
/// Skill trees give speed in tenths.
constexpr float kSpeedDivisor = 10;

PlayerData& Player() { return PlayerData::Manager(); }
const HeroUpgradeConfig& Upgrades() { return *ConfigUtils::GetDatabase<HeroUpgradeConfig>(); }

/// A gap in a table is logged, and costs the hero only the bonus that it concerns.
void Contribute(const std::function<void()>& add) { Guarded("summing the hero's stats", add); }

int SlotLevel(const ItemState& item) {
  return static_cast<int>(Player().InventoryRoammingData->GetSlotUserData(item.Definition().equipmentType).value);
}

const SkillTreeItem& SkillNode(int heroId, int node) {
  const HeroStarConfig* tree = Upgrades().GetHeroStarConfig(heroId);
  const SkillTreeItem* item = tree ? tree->GetSkillTreeItem(node) : nullptr;
  if (!item) throw std::out_of_range(fmt::format("Hero {} has no skill node {}", heroId, node));
  return *item;
}

ModifierPtr NodeModifier(const SkillTreeItem& node, std::string source) {
  const float value = node.attributeType == AttributeType::MovementSpeed ? node.value / kSpeedDivisor : node.value;
  return MakeModifier(node.attributeType, node.operation, value, std::move(source));
}

}  // namespace

void HeroController::OnBind() { HeroAttributes = GetComponent<UIHeroAttributes>(); }

void HeroController::OnStart() {
  Bus::Subscribe<ChangeStageItemState>(this, &HeroController::Recompute);
  Bus::Subscribe<ChangeStageRuneState>(this, &HeroController::Recompute);
  Bus::Subscribe<ChangeHeroStat>(this, &HeroController::HandlChangeHeroStat);
  Bus::Subscribe<CheckNotiChangePower>(this, &HeroController::HandleChangeItem);
  ArtifactRuntimes.InitInject();
}

void HeroController::Initialize(Ref<BattleData> preparedRun) {
  battleData = std::move(preparedRun);
  ArtifactRuntimes.InitArtifacts(HeroAttributes);
  ArtifactRuntimes.Init();
}

void HeroController::SetData(int heroId) {
  HeroId = heroId;
  Recompute();
}

void HeroController::HandlChangeHeroStat(const ChangeHeroStat& message) { SetData(message.HeroId); }

void HeroController::Recompute() {
  InitHeroAttributes();
  GetHeroAttributes();
}

void HeroController::InitHeroAttributes() {
  RuneRuntimes.InitRunes();
  HeroAttributes->ReLoad();
  _isInit = false;
}

Ref<AgentAttributes> HeroController::GetHeroAttributes() {
  if (!std::exchange(_isInit, true)) {
    HeroRoammingData& heroes = *Player().HeroRoammingData;
    HeroUserData hero{.ID = HeroId};
    Contribute([&] { SetBaseStats(hero = heroes.GetHeroUserData(HeroId)); });
    Contribute([&] { PromoteStat(HeroId, hero.Level); });
    for (const int id : GameSetup::Instance()->ListHeroActive) {
      Contribute([&] { PromoteStatAll(id, heroes.GetHeroUserData(id).Level); });
    }
    for (const auto& item : Player().InventoryRoammingData->GetEquipmentEquiped()) {
      Contribute([&] { AddEquipment(*item); });
    }
    using enum MasteryType;
    for (const auto type :
         {HealthIncrement, DamageIncrement, DeffenseAgainstMelee, DeffenseAgainstRange, CoinIncrement}) {
      Contribute([&] { CheckAndAddMasteryAttribute(type); });
    }
    CheckAndAddSkillTree(hero);
    CheckAndAddSkillTreeAll(hero);
    // A share of the attack so far: what follows does not enlarge it.
    Contribute([&] { AddWeeklyEvent(); });
    AddMonthlyCard();
    Contribute([&] { CheckAndAddBattlePass(); });
    RuneRuntimes.InitAttribute(*HeroAttributes);
    ArtifactRuntimes.InitAttribute();
  }
  AnalyticsHeroAttack();
  return HeroAttributes;
}

void HeroController::SetBaseStats(const HeroUserData& hero) {
  const HeroBaseStat& base = Upgrades().baseStats.at(HeroId);
  const HeroBaseStat& growth = Upgrades().statPerLevel.at(HeroId);
  const int attack = base.attack.at(hero.Star) + hero.Level * growth.attack.at(hero.Star);
  const int health = base.hp.at(hero.Star) + hero.Level * growth.hp.at(hero.Star);
  HeroAttributes->OverrideBase(AttributeType::Attack, static_cast<float>(attack), true);
  HeroAttributes->OverrideBase(AttributeType::HealthMax, static_cast<float>(health), true);
}

void HeroController::AddPromoteStats(int heroId, int level, bool forAllHeroes) {
  int threshold = 9;
  for (const HeroPromoteBonusStatItem& bonus : Upgrades().promoteBonusStats.at(heroId).HeroPromoteBonusStatItem) {
    if (level < threshold) break;
    if (bonus.isAllHero == forAllHeroes) AddPromoteStat(bonus);
    threshold += 10;
  }
}

void HeroController::AddPromoteStat(const HeroPromoteBonusStatItem& bonus) {
  HeroAttributes->AttachBaseModifier(
      MakeModifier(bonus.attributeType, bonus.operation, bonus.value, "Promote Stat Hero All"), true);
}

float HeroController::GetBonusMasteryEquipment(MasteryType masteryType) {
  return MasteryBonus::Stat(masteryType, MasteryBonus::IsBoostRunning()) / Percent;
}

float HeroController::GetBonusMastery(ItemState& data) {
  static const std::map<EquipmentType, MasteryType> kMasteries{
      {EquipmentType::Weapon, MasteryType::WeaponATK},
      {EquipmentType::Armor, MasteryType::EquipmentHP},
      {EquipmentType::Glove, MasteryType::StatEquipmentSlot34}};
  const auto mastery = kMasteries.find(data.Definition().equipmentType);
  if (mastery == kMasteries.end()) return 0;
  return data.GetBaseStatLevel(SlotLevel(data)) * GetBonusMasteryEquipment(mastery->second);
}

void HeroController::AddEquipment(ItemState& item) {
  const int level = SlotLevel(item);
  item.InitCache(level, true);
  float mastery = 0;
  Contribute([&] { mastery = GetBonusMastery(item); });
  ItemBonuses::Attach(*HeroAttributes, item.GetAttributeBase(level, mastery), &item);
  ItemBonuses::AttachAffixes(*HeroAttributes, item, item.rarity);
}

void HeroController::CheckAndAddMasteryAttribute(MasteryType type) {
  const int level = MasteryBonus::EffectiveLevel(type, MasteryBonus::IsBoostRunning());
  if (level < 1) return;
  const MasteryItemData* row = ConfigUtils::GetDatabase<MasteryScriptableObject>()->GetMasteryItemData(type);
  if (!row) return Log::Error("The mastery {} has no row", type);
  const auto preset = row->GetAttribute(level);
  preset->amount = MasteryBonus::Stat(type, MasteryBonus::IsBoostRunning());
  HeroAttributes->AttachModifier(preset, true,
                                 "Mastery: " + fmt::format("{0}: {1} ({2})", type, preset->amount, level));
}

void HeroController::CheckAndAddSkillTree(const HeroUserData& hero) {
  for (int id = 0; id < hero.SkillTree; ++id) {
    Contribute([&] {
      const SkillTreeItem& node = SkillNode(hero.ID, id);
      if (node.skillTreeType == SkillTreeType::PassiveLevel) LevelPassiveSkill = static_cast<int>(node.value);
      if (node.skillTreeType != SkillTreeType::Stat) return;
      ItemBonuses::Attach(*HeroAttributes, NodeModifier(node, fmt::format("{}", node.skillTreeType)));
    });
  }
}

void HeroController::CheckAndAddSkillTreeAll(const HeroUserData& hero) {
  for (const int id : GameSetup::Instance()->ListHeroActive) {
    Contribute([&] {
      if (id == hero.ID || Player().HeroRoammingData->GetHeroUserData(id).SkillTree <= kCapstone) return;
      ItemBonuses::Attach(*HeroAttributes,
                          NodeModifier(SkillNode(id, kCapstone), fmt::format("Skill tree all hero: {}", id)));
    });
  }
}

void HeroController::AddWeeklyEvent() {
  const float percent = battleData ? battleData->GetBuffWeeklyEvent() : 0;
  if (percent <= 0) return;
  const float attack = percent * HeroAttributes->GetAttack() / Percent;
  HeroAttributes->AttachModifier(MakeModifier(AttributeType::Attack, MathOperation::Add, attack, "Weekly Event"), true);
}

void HeroController::AddMonthlyCard() {
  if (!Player().ShopRoammingData->GetMonthlyBundleData(IAPProductIds::SpecialMonthlyPack).IsActive) return;
  HeroAttributes->AttachModifier(
      MakeModifier(AttributeType::CoinBonus, MathOperation::Add, ConfigConstants::MonthlyPackCoinBonus), true);
}

void HeroController::CheckAndAddBattlePass() {
  const auto& findLevels = Global<HeroStatServices>().battlePassLevels;
  const std::vector<BattlePassLevelConfig>* levels = findLevels ? findLevels() : nullptr;
  if (!levels) return;
  BattlePassRoammingData& pass = *Player().BattlePassRoammingData;
  for (int level = 0; level <= pass.Level; ++level) {
    const BattlePassLevelConfig& row = levels->at(level);
    const bool hasPremium = !pass.GetPremiumClaimed(level).CanClaim() && pass.IsActivePremium(row.isPremiumSuper);
    const ItemList rewards = Utils::ConvertBaseItem(row.rewards);
    for (size_t index = 0; index < rewards.size(); ++index) {
      const BaseItem& reward = *rewards[index];
      if (reward.ItemType != ItemType::AttributeType || (index == kPremiumReward && !hasPremium)) continue;
      ItemBonuses::Attach(*HeroAttributes,
                          MakeModifier(static_cast<AttributeType>(reward.DbKey), MathOperation::Add,
                                       static_cast<float>(reward.Quantity), fmt::format("Battle Pass: {}", index)));
    }
  }
}

void HeroController::HandleChangeItem() {
  std::vector<ToastPowerChangeItem> changes{{AttributeType::Attack}, {AttributeType::HealthMax}};
  for (ToastPowerChangeItem& change : changes) change.lastValue = HeroAttributes->GetModifiedValue(change.type);
  Recompute();
  for (ToastPowerChangeItem& change : changes) change.currentValue = HeroAttributes->GetModifiedValue(change.type);
  std::erase_if(changes, [](const ToastPowerChangeItem& change) { return change.lastValue == change.currentValue; });
  if (!changes.empty()) PopupUtility::ShowToastChangeAttribute({changes});
}

void HeroController::AnalyticsHeroAttack() const {
  float& highest = Player().AnalyticsRoamingData->highestHeroAttack;
  const float attack = HeroAttributes->GetAttack();
  if (attack <= highest) return;
  highest = attack;
  ZQAnalyticsService::set_highest_hero_attack(fmt::format("{}", attack));
}
