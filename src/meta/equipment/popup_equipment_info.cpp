/*
 * Shows one piece of equipment with its stats, its wear buttons and the price of the next level,
 * and carries out upgrading, wearing and fusing. Initialize sets data, on which nearly every
 * method relies, and Refresh draws the popup from it. The level belongs to the slot and not to the
 * piece, so an upgrade raises the slot. It is paid and saved first and announced on the bus
 * afterwards, where the currency message leads back to RefreshOwned. Tutorial steps start once the
 * popup has entered and end when it leaves.
 */
#include "meta/equipment/popup_equipment_info.h"

#include <limits>
#include <map>

#include "combat/heroes/hero_controller.h"
#include "combat/heroes/mastery_bonus.h"
#include "config/core/config_constants.h"
#include "config/core/config_utils.h"
#include "config/core/localize_utils.h"
#include "config/equipment/base_equipment.h"
#include "config/equipment/equipment_upgrade_table.h"
#include "config/quests/quest_types.h"
#include "config/shop/bundle_condition.h"
#include "config/sound/sound_fx_wrapper.h"
#include "domain/messages/economy_messages.h"
#include "domain/messages/item_messages.h"
#include "domain/player/player_data.h"
#include "domain/records/currency_record.h"
#include "domain/records/feature_tutorial_record.h"
#include "domain/records/inventory_record.h"
#include "domain/rewards/currency_operations.h"
#include "domain/rewards/inventory_operations.h"
#include "domain/rewards/reward_lists.h"
#include "domain/rewards/reward_tracking.h"
#include "foundation/helpers/number_extensions.h"
#include "meta/quests/quest_manager.h"
#include "platform/core/bus.h"
#include "platform/core/scope.h"
#include "platform/core/wait.h"
#include "platform/ui/label.h"
#include "server/sync/profile_messages.h"
#include "services/analytics/analytics_service.h"
#include "ui/framework/currency/resource_item.h"
#include "ui/framework/features/feature_checks.h"
#include "ui/framework/popup_utility.h"
#include "ui/framework/tutorials/feature_tutorials.h"
#include "ui/framework/tutorials/tutorial_step.h"
#include "ui/framework/widgets/show.h"

namespace Currencies = PlayerDataCurrencyExtension;
namespace Inventories = PlayerDataInventoryExtension;

using enum ETutorialCategory;
using ConfigConstants::MaxLevelEquipment;

namespace {

constexpr float kTutorialDelay = 0.1f;
constexpr float kUntilShown = 0.01f;

// The id is either an equipment type or Currencies::kPoolId, under which the generic shards are
// held.
int64_t HeldShards(int id) {
  return PlayerData::Manager().CurrencyRoammingData->GetQuantityCurrency(ItemType::EquipmentShard, id);
}

}  // namespace

void PopupEquipmentInfo::Inject(Scope& scope) {
  WearableInfoPopup::Inject(scope);
  questManager = scope.Resolve<QuestManager>();
  sTut = scope.Resolve<IFeatureTutorialService>();
}

void PopupEquipmentInfo::OnCreate() {
  WearableInfoPopup::OnCreate();
  _upgradeButton->AddListener(this, &PopupEquipmentInfo::HandleOnClickButtonbuttonUpgrade);
  _quickUpgradeButton->AddListener(this, &PopupEquipmentInfo::HandleOnClickButtonQuickUpgrade);
  Bus::Subscribe<ChangeCurrency>(this, &PopupEquipmentInfo::RefreshOwned);
}

void PopupEquipmentInfo::OnEnable() {
  WearableInfoPopup::OnEnable();
  fxUpgrade->SetActive(false);
  // The token ends the wait when the popup is disabled.
  MasteryBonus::AfterBoost([this] { RefreshOwned(); }, DisableToken()).Forget();
}

void PopupEquipmentInfo::RefreshOwned() {
  // Messages can arrive before Initialize has set data or while the popup is hidden, and there is
  // nothing to redraw then.
  if (data && IsOwned() && Owner().IsActive()) Refresh();
}

Task<> PopupEquipmentInfo::Initialize(Args args) {
  data = args.Get<std::shared_ptr<ItemState>>(0);
  Refresh();
  return WearableInfoPopup::Initialize(args);
}

EquipmentType PopupEquipmentInfo::Type() const { return data->Definition().equipmentType; }
int PopupEquipmentInfo::Level() const { return Utils::GetLevelSlot(Type()); }

const EquipmentLevelUpItem& PopupEquipmentInfo::NextLevel() const {
  // The row at the current level holds the price of the next one. Past the end of the table at
  // throws, so callers compare the level with MaxLevelEquipment first.
  return ConfigUtils::GetDatabase<EquipmentUpgradeConfig>()->levelUpItems.at(Level());
}

std::shared_ptr<ItemState> PopupEquipmentInfo::Worn() const {
  return PlayerData::Manager().InventoryRoammingData->GetItem(Type());
}

void PopupEquipmentInfo::Refresh() {
  const BaseEquipment& definition = data->Definition();
  ShowHeader(data, data->rarity, definition.localizedName.Text(), definition.localizedDescription.Text());
  // The mastery's bonus has to be in data before the lines below and ShowLevel read the main
  // attribute.
  data->UpdateBonusMastery(Level(), HeroController::GetBonusMastery(*data));
  baseAttributeLine->SetData(*data->MainAttribute());
  rarityAttributeLine->SetData(data->rarity, data->RarityAffixes(), definition.is_localize_perk);
  ShowLevel();

  ShowWearButtons(IsOwned(), data->IsEquiped(), Worn() != nullptr);
  ShowPart(_switchNoti, IsOwned() && Utils::IsBetterThanWorn(*data));
  ShowUpgrade();
}

void PopupEquipmentInfo::ShowLevel() {
  const bool isMax = Level() >= MaxLevelEquipment;
  // Levels count from 0 but are shown from 1, so level 4 reads as 5 and the limit as
  // MaxLevelEquipment + 1.
  textLevel->SetText(LocalizeUtils::GetLocalizeCommon("level_sort", {Level() + 1}) +
                     (isMax ? Format(" ({0})", LocalizeUtils::GetLocalizeCommon("level_max"))
                            : Format("/{0}", MaxLevelEquipment + 1)));

  const bool canRise = data->IsEquiped() && !isMax;
  ShowParts(nextLevelParts, canRise);
  const float now = data->GetBaseStatLevel(Level(), false);
  if (!canRise || now <= 0) return;
  // The mastery's bonus is a share of the stat. Both are rounded as the line above shows them.
  const float amount = data->MainAttribute()->amount;
  // The amount grows in step with the base stat: 12.4 becomes 14.88 when the base goes from 10 to
  // 12. The rounded 15 and 12 give +3, where rounding the difference of 2.48 would give 2. The
  // check above keeps the divisor positive.
  const float next = amount * data->GetBaseStatLevel(Level() + 1, false) / now;
  textNextLevel->SetText("+" + NumberExtensions::FormatNumber(std::lrint(next) - std::lrint(amount), 1));
}

void PopupEquipmentInfo::ShowUpgrade() {
  const bool canRise = IsOwned() && data->IsEquiped() && Level() < MaxLevelEquipment;
  goUpgrade->SetActive(canRise);
  ItemList cost;
  bool isAffordable = false;
  if (canRise) {
    const int type = static_cast<int>(Type());
    cost = NextLevel().GetItemSpent(type);
    // Generic shards fill the gap that the slot's own leave. At a price of 10 with 6 own and 3
    // generic shards, 4 are missing, so 3 generic ones are listed and the upgrade is not
    // affordable; a fourth would make it so. With more own shards than the price this is negative,
    // and no generic ones are listed.
    const int64_t missing = NextLevel().shard - HeldShards(type);
    const int64_t generic = HeldShards(Currencies::kPoolId);
    if (missing > 0 && generic > 0) {
      cost.push_back(MakeItem(ItemType::EquipmentShard, std::min(missing, generic), Currencies::kPoolId));
    }
    const bool hasGold = Currencies::CanSpentCurrency(*NextLevel().GetGold());
    const bool hasShards = missing <= generic;
    isAffordable = hasGold && hasShards;
    // The last argument is false only when the shards suffice and the gold does not.
    _upgradeButton->SetActiveButton(isAffordable, true, hasGold || !hasShards);
  }
  ShowPart(_upgradeButton, canRise);
  ShowPart(_quickUpgradeButton, isAffordable);
  ShowParts(notiUpgrade, isAffordable);
  ShowFirstParts(_requireResourceUpgrade, static_cast<int>(cost.size()));
  for (size_t i = 0; i < std::min(cost.size(), _requireResourceUpgrade.size()); ++i) {
    _requireResourceUpgrade[i]->SetData(cost[i], true);
  }
}

// Pays for a single level and leaves raising the slot to Upgrade. Nothing is spent until both
// shards and gold have been checked, and spent holds a price only when the result is true.
bool PopupEquipmentInfo::UpgradeItem(ItemList& spent, bool refreshNoti, bool showNoti) {
  spent.clear();
  if (Level() >= MaxLevelEquipment) {
    if (showNoti) PopupUtility::ShowToast({"common", "equipment_max_level"});
    return false;
  }
  const int type = static_cast<int>(Type());
  // The slot's own shards go first: a price of 10 takes 6 own and 4 generic shards when 6 are
  // held, and 10 own and no generic ones when 15 are held.
  const int64_t own = std::min<int64_t>(HeldShards(type), NextLevel().shard);
  const int64_t missing = NextLevel().shard - own;
  ItemList cost;
  if (missing > 0) cost.push_back(MakeItem(ItemType::EquipmentShard, missing, Currencies::kPoolId));
  if (own > 0) cost.push_back(MakeItem(ItemType::EquipmentShard, own, type));
  if (!Currencies::CanSpentCurrency(cost)) {
    PopupUtility::ShowToastMaterialNotEnough();
    return false;
  }
  cost.push_back(NextLevel().GetGold());
  // The last entry is the gold that was just added, so nothing may be appended in between.
  if (!PopupUtility::CanSpentCurrency(cost.back(), showNoti)) return false;
  Currencies::SpentCurrency(cost, refreshNoti);
  spent = std::move(cost);
  return true;
}

void PopupEquipmentInfo::HandleOnClickButtonQuickUpgrade() {
  // The count is only an upper bound, as the loop in Upgrade also ends at the top level or when a
  // price cannot be paid.
  if (IsOwned()) Upgrade(MaxLevelEquipment, false);
}

void PopupEquipmentInfo::Upgrade(int levels, bool showNoti) {
  auto& inventory = PlayerData::Manager().InventoryRoammingData;
  ItemList spent, step;
  int gained = 0;
  // The price is looked up again in each pass, because it depends on the level that the slot has
  // reached. With showNoti the top level is left to UpgradeItem, which shows its toast; without it
  // the loop ends before that call.
  while (gained < levels && (showNoti || Level() < MaxLevelEquipment) && UpgradeItem(step, false, showNoti)) {
    inventory->UpgradeSlot(Type(), 1);
    std::ranges::move(step, std::back_inserter(spent));
    ++gained;
  }
  if (gained == 0) return;
  // One save covers all the levels gained, and it comes before anyone is told of them.
  inventory.Save();
  AnnounceUpgrade(gained, spent);
}

void PopupEquipmentInfo::AnnounceUpgrade(int levels, const ItemList& spent) {
  // The prices of several levels are merged first, so that tracking gets totals and not one entry
  // for each step.
  for (const ItemPtr& each : Utils::MergeRewards(spent)) {
    Utils::TrackingSpentReward(*each, ZQAnalyticsService::ItemLevelUp);
  }
  Utils::TickDoneTut(Equipment_Upgrade);
  sTut->ResetRequest();
  SoundFXWrapper::PlaySFXUpgradeItem();
  // The slot's level has changed, so the bonus is renewed before listeners receive data.
  data->UpdateBonusMastery(Level(), HeroController::GetBonusMastery(*data));
  Bus::Publish(CheckNotiChangePower{});
  Bus::Publish(ChangeStageItemState{data});
  // Switching it off and on restarts the effect if it is still active from the upgrade before.
  fxUpgrade->SetActive(false);
  fxUpgrade->SetActive(true);

  static const std::map<int, TriggerBundleType> kWeaponOffers{{40000, TriggerBundleType::BasicSwordLevel},
                                                              {40001, TriggerBundleType::DaggerLevel},
                                                              {40003, TriggerBundleType::KatanaLevel}};
  const auto offer = kWeaponOffers.find(data->DbKey);
  // Three weapons have an offer of their own, while the general one below is checked for every
  // piece.
  if (offer != kWeaponOffers.end()) Bus::Publish(CheckConditionBundle{offer->second});
  Bus::Publish(CheckConditionBundle{TriggerBundleType::EquipmentLevel});

  questManager->Trigger(QuestType::UpgradeAnyEquipment, levels);
  questManager->Trigger(QuestType::AnyLevelEquipment, PlayerData::Manager().InventoryRoammingData->GetMaxLevelSlot());
  const std::string action = EnumSnakeName(EquipmentProgressionAction::LevelUp);
  ZQAnalyticsService::equipment(0, data->DbKey, Level() + 1, action, "-1", "null");
  ZQAnalyticsService::equipment_all("equipment", 0, data->DbKey, Level() + 1, action, "-1", "null");
  Bus::Publish(ChangeCurrency{});  // which redraws this popup too
  Bus::Publish(UserUpdateInventory{});
}

void PopupEquipmentInfo::HandleOnClickButtonEquip() {
  if (!IsOwned()) return;
  Inventories::DoEquip(*data);
  PlayerData::Manager().FeatureTutorialRoamingData->FixData();
  Bus::Publish(EquipAccessory{data});
  questManager->Trigger(QuestType::EquipEquipmentRarity, 1, {}, true, static_cast<int>(data->rarity));
  questManager->TriggerQuestEquipEquipmentRarityPlus();
  AnnounceWear();
}

void PopupEquipmentInfo::HandleOnClickButtonbuttonUnequip() {
  if (!IsOwned()) return;
  Inventories::DoUnequip(*data);
  Bus::Publish(UnequipAccessory{data});
  AnnounceWear();
}

void PopupEquipmentInfo::AnnounceWear() {
  Bus::Publish(CheckNotiChangePower{});
  Bus::Publish(ChangeStageItemState{data});
  Bus::Publish(UserUpdateInventory{});
  // Closing comes last, after the listeners have been told of the change.
  Close();
}

void PopupEquipmentInfo::FuseEquipment() {
  if (!Inventories::CanFuseEquipment(*data)) return;
  Inventories::FuseEquipment(*data);
  Refresh();
}

void PopupEquipmentInfo::DidPushEnter(Args args) {
  WearableInfoPopup::DidPushEnter(std::move(args));
  RunTutorial().Forget();
}

Task<> PopupEquipmentInfo::RunTutorial() {
  co_await DelayUnscaled(kTutorialDelay, DestroyToken());
  // This is read once, before a step starts here. A lesson that is already running shuts out the
  // others, and only its own step may go on in this popup.
  const bool isRunning = sTut->IsRunningTut();
  const auto isOpenTo = [&](ETutorialCategory tutorial) { return !isRunning || sTut->IsCurrentTut(tutorial); };
  // ShowUpgrade shows this button only when the next level can be paid for, so its being active
  // also tells that the upgrade lesson can be carried out.
  if (_quickUpgradeButton->Owner().IsActive() && isOpenTo(Equipment_Upgrade)) {
    co_await ShowStep(Equipment_Upgrade);
    // Who has never upgraded anything is shown how, also before that lesson is due.
    PlayerData& player = PlayerData::Manager();
    const bool isNew =
        !player.InventoryRoammingData->HasFirstUpgrade() && !player.FeatureTutorialRoamingData->isSkipAll;
    // The service is asked again here, because the step just shown may itself be running now.
    if (isNew && !sTut->IsRunningTut()) co_await ShowStep(First_Equipment);
  } else if (IsOwned() && !data->IsEquiped() && isOpenTo(Equipment_Equip)) {
    co_await ShowStep(Equipment_Equip);
  }
}

Task<> PopupEquipmentInfo::ShowStep(ETutorialCategory tutorial) {
  TutorialRequest request{.feature = tutorial, .step = 2, .view = GetTransform()};
  request.handSignHorizontal = tutorial == Equipment_Equip;
  request.isSkipTrigger = tutorial == First_Equipment;
  if (tutorial == Equipment_Equip && _switchButton->Owner().IsActive()) {
    request.targetGameobject = _switchButton->buttonClick;
  }
  // The callback holds the service and not the popup, so it does not depend on the popup still
  // being there.
  request.callback = [service = sTut](const TutorialRequest& done) {
    service->ResetRequest();
    Utils::TickDoneTut(done.feature);
  };
  sTut->ResetRequest();
  sTut->RequestTutorial({request}).Forget();
  co_await DelayUnscaled(kUntilShown, DestroyToken());
  // The lesson counts as done once it is on display, even if the player leaves without finishing
  // it. The short wait above gives the service time to make it current.
  if (sTut->IsCurrentTut(tutorial)) Utils::TickDoneTut(tutorial);
}

void PopupEquipmentInfo::DidPopExit(Args args) {
  WearableInfoPopup::DidPopExit(std::move(args));
  // The hand may belong to the window below, whose lesson goes on.
  const auto step = sTut->GetCurrentTut();
  // ShowStep passes this popup's transform as the view, and by that its own step is told from
  // those of other windows.
  if (!step || step->Request().view != &GetTransform()) return;
  Utils::TickDoneTut(step->Category());
  sTut->ResetRequest();
}

REGISTER_COMPONENT(PopupEquipmentInfo)
