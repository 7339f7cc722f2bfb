/*
 * Shows one skill tree node with its star requirement and price, and buys it. SetData only stores
 * which hero and node are meant; Record, Star and Cost look everything up from those two on each
 * call, so Refresh and the button depend on it having run. A purchase moves the hero's SkillTree
 * counter on by one, publishes the change and then calls the owner back.
 */
#include "meta/heroes/ui_upgrade_skill_tree.h"

#include <algorithm>

#include "config/core/config_utils.h"
#include "config/core/localize_utils.h"
#include "config/heroes/hero_upgrade_table.h"
#include "domain/messages/item_messages.h"
#include "domain/player/player_data.h"
#include "domain/records/currency_record.h"
#include "domain/records/hero_record.h"
#include "domain/rewards/rewards.h"
#include "foundation/helpers/number_extensions.h"
#include "meta/heroes/hero_report.h"
#include "meta/heroes/upgrade_checks.h"
#include "platform/core/bus.h"
#include "platform/ui/label.h"
#include "platform/ui/progress_bar.h"
#include "services/analytics/analytics_sources.h"
#include "ui/framework/figures/hero_list.h"
#include "ui/framework/items/item_slot.h"
#include "ui/framework/popup_utility.h"
#include "ui/framework/utils/text_utils.h"
#include "ui/framework/widgets/show.h"

void UIUpgradeSkillTree::OnStart() {
  buttonUpgrade->AddListener(this, &UIUpgradeSkillTree::HandleOnClickButtonbuttonUpgrade);
}

HeroUserData& UIUpgradeSkillTree::Record() const {
  return PlayerData::Manager().HeroRoammingData->GetHeroUserData(_heroId);
}

// Both lookups are dereferenced, so the hero must have a star table and the node an entry in it.
const HeroStarItem& UIUpgradeSkillTree::Star() const {
  return *ConfigUtils::GetDatabase<HeroUpgradeConfig>()->GetHeroStarConfig(_heroId)->GetStarItemBySkillTreeId(
      _skillTreeId);
}

ItemPtr UIUpgradeSkillTree::Cost() const {
  return MakeItem(ItemType::DragonScale,
                  ConfigUtils::GetDatabase<HeroUpgradeConfig>()->costSkillTreeUp.at(_skillTreeId));
}

void UIUpgradeSkillTree::SetData(int heroId, int nodeId, std::function<void()> onComplete) {
  _heroId = heroId;
  _skillTreeId = nodeId;
  _onComplete = std::move(onComplete);
}

void UIUpgradeSkillTree::Refresh() {
  const HeroUserData& record = Record();
  const int starNeeded = Star().star;
  hero->SetData(_heroId, false, {}, true);
  ShowPart(needs, starNeeded > 0);
  ShowFirstParts(stars, starNeeded);
  // Tells that the hero has the stars, not that the node is bought.
  ShowPart(goClaimed, record.IsUnlock && record.Star >= starNeeded);

  const ItemPtr cost = Cost();
  const int64_t held = PlayerData::Manager().CurrencyRoammingData->GetQuantityCurrency(cost->ItemType);
  uiItemCurrency->SetData(cost).Forget();
  textCurrency->SetText(
      Utils::GetProgresion(NumberExtensions::FormatNumber(held), NumberExtensions::FormatNumber(cost->Quantity)));
  // A price of zero is taken as 1 here, to avoid dividing by zero.
  progressionCurrency->SetValue(static_cast<float>(held) / static_cast<float>(std::max<int64_t>(cost->Quantity, 1)));

  // SkillTree is both the count of nodes bought and the id of the next one: at 3, nodes 0 to 2 are
  // bought, 3 can be bought and 4 has to wait.
  const bool isBought = _skillTreeId < record.SkillTree;
  ShowPart(buttonUpgrade, !isBought);
  ShowPart(goRequip, !isBought);
  buttonUpgrade->SetActiveButton(Utils::CanUpgradeSkillTree(_skillTreeId, _heroId), true);
}

// Asks the same questions as CanUpgradeSkillTree, but one by one, so that the player hears which
// of them failed.
void UIUpgradeSkillTree::HandleOnClickButtonbuttonUpgrade() {
  HeroUserData& record = Record();
  if (!record.IsUnlock) return PopupUtility::ShowToast({"hero", "need_unlock_hero"});
  if (record.Star < Star().star) {
    return PopupUtility::ShowToastMessage(LocalizeUtils::GetLocalizeInventory("hero_star_format", {Star().star}))
        .Forget();
  }
  // Keeps the nodes in order, and also stops a node from being bought twice.
  if (record.SkillTree != _skillTreeId) return PopupUtility::ShowToast({"inventory", "unlock_prev_skill_tree"});
  const ItemPtr cost = Cost();
  if (!PopupUtility::CanSpentCurrency(cost, true)) return;

  ++record.SkillTree;
  PlayerData::Manager().HeroRoammingData.Save();
  Utils::SettlePrice({cost}, ZQAnalyticsServiceSource::upgrade_skill_tree);
  Bus::Publish(ChangeHeroStat{PlayerData::Manager().HeroRoammingData->HeroSelected});
  Bus::Publish(UpgradeHeroSkillTree{});
  ReportHeroProgress(_heroId, CharacterProgressionAction::TalentLevelUp, _skillTreeId, record.SkillTree);
  // Called through a copy, since the owner may call SetData again from inside it and so replace
  // the member.
  if (const auto onComplete = _onComplete) onComplete();
}

REGISTER_COMPONENT(UIUpgradeSkillTree)
