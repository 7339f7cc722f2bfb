/*
 * Sums the player's progress into one set of stats for the selected hero and keeps the result
 * until it is cleared. Recompute() clears and sums at once, while InitHeroAttributes() alone only
 * clears and leaves the summing to the next GetHeroAttributes(). A HeroBuild gathered from the
 * saved data goes in first, then the bonuses that the player holds as a whole, and last the runes
 * and artifacts. The order matters, because the weekly event takes a share of the attack reached
 * by then.
 */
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
#include "domain/records/periods_record.h"
#include "domain/records/shop_record.h"
#include "domain/rewards/reward_lists.h"
#include "domain/run/battle_data.h"
#include "domain/time/time_manager.h"
#include "platform/core/global.h"
#include "platform/core/log.h"
#include "platform/math/scalar.h"
#include "services/analytics/analytics_service.h"
#include "ui/framework/popup_utility.h"

REGISTER_COMPONENT(HeroController)

namespace {

/// The last node of a skill tree, which serves every hero.
constexpr int kCapstone = 15;
// Index of the reward in a level's list that counts only with the premium pass; the others need
// only the level.
constexpr size_t kPremiumReward = 1;

PlayerData& Player() { return PlayerData::Manager(); }

/// A gap in a table is logged, and costs the hero only the bonus that it concerns.
void Contribute(const std::function<void()>& add) { Guarded("summing the hero's stats", add); }

// The boost is read by the clock and not from the run's own flag, so two sums can differ although
// no mastery was raised between them.
int PlayerMastery(MasteryType type) { return MasteryBonus::EffectiveLevel(type, MasteryBonus::IsBoostRunning()); }

int CurrentLevelPassive(const UserHeroModels& hero) {
  const HeroStarConfig* tree = ConfigUtils::GetDatabase<HeroUpgradeConfig>()->GetHeroStarConfig(hero.HeroId);
  return tree ? tree->GetCurrentLevelPassive(hero.SkillTree) : 0;
}

// The level belongs to the slot for this type of equipment, not to the item, so another item of
// the same type takes it over.
int SlotLevel(const ItemState& item) {
  return static_cast<int>(Player().InventoryRoammingData->GetSlotUserData(item.Definition().equipmentType).value);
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
  // The artifact handler receives the stats here, which is why its InitAttribute() is later called
  // without them; the rune handler is passed them at each sum.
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
  // The flag goes up before the summing starts, so a nested call would return the stats as they
  // stand instead of adding everything a second time.
  if (!std::exchange(_isInit, true)) {
    const HeroBuild build = PlayerBuild();
    build.AddTo(*HeroAttributes);
    Contribute([&] { LevelPassiveSkill = std::max(0, CurrentLevelPassive(build.Hero)); });
    CheckAndAddSkillTreeAll();
    // A share of the attack so far: what follows does not enlarge it.
    Contribute([&] { AddWeeklyEvent(); });
    AddMonthlyCard();
    Contribute([&] { CheckAndAddBattlePass(); });
    RuneRuntimes.InitAttribute(*HeroAttributes);
    ArtifactRuntimes.InitAttribute();
  }
  // Outside the branch, so a kept sum is compared with the record as well.
  AnalyticsHeroAttack();
  return HeroAttributes;
}

// Each lookup is guarded on its own, so a hero or an item that fails drops out of the build while
// the rest still enter it.
HeroBuild HeroController::PlayerBuild() const {
  HeroBuild build{.MasteryLevel = PlayerMastery};
  HeroRoammingData& heroes = *Player().HeroRoammingData;
  // Set ahead of the lookup, which may throw: the build then still names the right hero, with his
  // other fields at their defaults.
  build.Hero.HeroId = HeroId;
  Contribute([&] {
    const HeroUserData& hero = heroes.GetHeroUserData(HeroId);
    build.Hero = {.HeroId = HeroId, .HeroLevel = hero.Level, .HeroStar = hero.Star, .SkillTree = hero.SkillTree};
  });
  // The selected hero enters with the bonuses meant for himself alone. The loop below adds what
  // each active hero gives to everyone, so he appears a second time if he is in that list, under
  // the other flag.
  build.Promotions.push_back({HeroId, build.Hero.HeroLevel, false});
  for (const int id : GameSetup::Instance()->ListHeroActive) {
    Contribute([&] { build.Promotions.push_back({id, heroes.GetHeroUserData(id).Level, true}); });
  }
  for (auto& item : Player().InventoryRoammingData->GetEquipmentEquiped()) {
    Contribute([&] { build.Equipment.push_back({item, SlotLevel(*item)}); });
  }
  return build;
}

float HeroController::GetBonusMasteryEquipment(MasteryType masteryType) {
  return MasteryBonus::Stat(masteryType, MasteryBonus::IsBoostRunning()) / Percent;
}

float HeroController::GetBonusMastery(ItemState& data) {
  return HeroBuild::GetBonusMastery(data, SlotLevel(data), PlayerMastery);
}

void HeroController::CheckAndAddSkillTreeAll() {
  for (const int id : GameSetup::Instance()->ListHeroActive) {
    Contribute([&] {
      // The selected hero is skipped because his own tree enters through the HeroBuild. For the
      // others the saved value must be past the capstone: 15 gives nothing yet, and 16 does.
      if (id == HeroId || Player().HeroRoammingData->GetHeroUserData(id).SkillTree <= kCapstone) return;
      HeroBuild::AddSkillNode(*HeroAttributes, HeroBuild::SkillNode(id, kCapstone),
                              fmt::format("Skill tree all hero: {}", id));
    });
  }
}

void HeroController::AddWeeklyEvent() {
  // No prepared run has been handed over before Initialize(), and the bonus is then 0.
  const float percent = battleData ? battleData->GetBuffWeeklyEvent() : 0;
  if (percent <= 0) return;
  // The percentage becomes a flat amount: 15 percent of an attack of 200 adds 30, and stays 30
  // whatever is attached later.
  const float attack = percent * HeroAttributes->GetAttack() / Percent;
  HeroAttributes->AttachModifier(MakeModifier(AttributeType::Attack, MathOperation::Add, attack, "Weekly Event"), true);
}

void HeroController::AddMonthlyCard() {
  // One that has run out stays active in the record.
  const auto& pack = Player().ShopRoammingData->GetMonthlyBundleData(IAPProductIds::SpecialMonthlyPack);
  if (!pack.IsActive || pack.IsExpired(Periods::TimeOf(pack.productId, pack.timeTrigger))) return;
  HeroAttributes->AttachModifier(
      MakeModifier(AttributeType::CoinBonus, MathOperation::Add, ConfigConstants::MonthlyPackCoinBonus), true);
}

void HeroController::CheckAndAddBattlePass() {
  const auto& findLevels = Global<HeroStatServices>().battlePassLevels;
  const std::vector<BattlePassLevelConfig>* levels = findLevels ? findLevels() : nullptr;
  if (!levels) return;
  BattlePassRoammingData& pass = *Player().BattlePassRoammingData;
  // Level 0 counts too, so a pass at level 2 reads three rows. A level beyond the table makes at()
  // throw, which ends the loop but keeps the bonuses attached until then.
  for (int level = 0; level <= pass.Level; ++level) {
    const BattlePassLevelConfig& row = levels->at(level);
    // Buying the pass is not enough: the premium reward of this level must no longer be open to
    // claim, and the kind of premium that the row asks for must be active.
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
  // As they are shown, so that the old value and the change add up to the new one.
  const auto power = [this](AttributeType type) { return ShownPower(*HeroAttributes, type); };
  std::vector<ToastPowerChangeItem> changes{{AttributeType::Attack}, {AttributeType::HealthMax}};
  // The old values must be read before Recompute(), which overwrites the same stats object.
  for (ToastPowerChangeItem& change : changes) change.lastValue = power(change.type);
  Recompute();
  for (ToastPowerChangeItem& change : changes) change.currentValue = power(change.type);
  // Compares the shown figures, so an attack going from 100.4 to 100.3 stays at 100 and raises no
  // toast.
  std::erase_if(changes, [](const ToastPowerChangeItem& change) { return change.lastValue == change.currentValue; });
  if (!changes.empty()) PopupUtility::ShowToastChangeAttribute({changes});
}

float HeroController::ShownPower(const IAgentAttributes& stats, AttributeType stat) {
  const float value = stats.GetModifiedValue(stat);
  // 99.7 is shown as 100 for attack but as 99 for health.
  return stat == AttributeType::HealthMax ? std::trunc(value) : Math::Round(value);
}

void HeroController::AnalyticsHeroAttack() const {
  // A reference into the saved record, so the assignment below updates it in place. The value only
  // rises, and analytics hears of it only then.
  float& highest = Player().AnalyticsRoamingData->highestHeroAttack;
  const float attack = HeroAttributes->GetAttack();
  if (attack <= highest) return;
  highest = attack;
  ZQAnalyticsService::set_highest_hero_attack(fmt::format("{}", attack));
}
