/*
 * Draws the star track: a row for each star, holding the skill tree nodes that belong to it.
 * UIStarItem looks up its nodes in the config, hands each to a UIStarUpItem and gets the node's id
 * back on a click, which opens the popup. What is bought follows from one number in the record,
 * `SkillTree`: nodes with a lower id are owned.
 */
#include "meta/heroes/star_track.h"

#include <algorithm>

#include "config/core/config_utils.h"
#include "config/core/localize_utils.h"
#include "config/heroes/hero_upgrade_table.h"
#include "domain/player/player_data.h"
#include "domain/records/hero_record.h"
#include "meta/heroes/upgrade_checks.h"
#include "platform/ui/button.h"
#include "platform/ui/label.h"
#include "platform/ui/progress_bar.h"
#include "ui/framework/icons/item_icons.h"
#include "ui/framework/icons/sprites.h"
#include "ui/framework/navigation/screen_navigator.h"
#include "ui/framework/widgets/show.h"

namespace {

const HeroUserData& Record(int hero) { return PlayerData::Manager().HeroRoammingData->GetHeroUserData(hero); }

std::string ShortText(const SkillTreeItem& node) {
  // Levels are stored from 0 and shown from 1, so a value of 2 reads as level 3.
  if (node.skillTreeType == SkillTreeType::PassiveLevel) return LocalizeUtils::GetLevel(ToText(node.value + 1));
  const bool isPercent = node.attributeType == AttributeType::BonusEquipmentDrop ||
                         AttributeExtensions::IsAttributePercent(node.attributeType, node.operation);
  return Format(isPercent ? "+{0}%" : "+{0}", node.value);
}

}  // namespace

void UIStarUpItem::OnStart() {
  buttonClick->onClick.Subscribe(this, [this] {
    // Works on a copy, since the click may lead to SetData, which replaces `_onClick`. It is empty
    // for a node without a popup, and the click then does nothing.
    if (const auto action = _onClick) action(id);
  });
}

void UIStarUpItem::SetData(int heroId, const SkillTreeItem& node, std::function<void(int)> onClick) {
  id = node.skillTreeId;
  const bool isBought = id < Record(heroId).SkillTree;
  ShowParts(Blacks, !isBought);
  ShowPart(activeGO, isBought);
  ShowPart(notiUpgradeGO, isShowNoti && !isBought && Utils::CanUpgradeSkillTree(id, heroId));
  // A node that finds equipment has neither a picture nor a popup.
  const bool isShown = node.skillTreeType != SkillTreeType::DropEquipment;
  _onClick = isShown ? std::move(onClick) : nullptr;
  textLevel->SetText(isShown ? ShortText(node) : "");
  Utils::ShowSprite(icon, Utils::GetIconSkillTree(node, heroId)).Forget();
}

void UIStarItem::SetData(int index, bool isActive, int heroId) {
  _heroId = heroId;
  const HeroUserData& hero = Record(heroId);
  const auto& nodes =
      ConfigUtils::GetDatabase<HeroUpgradeConfig>()->GetHeroStarConfig(heroId)->GetStarItemByStarId(index).skillTree;
  textStar->SetText(std::to_string(index));
  ShowPart(stars, isActive);
  if (isActive) stars->SetStar(index);

  ShowFirstParts(starUpItemsLeft, static_cast<int>(nodes.size()));
  // Stops at the shorter list, so nodes beyond the items laid out in the row are not drawn.
  for (size_t i = 0; i < std::min(nodes.size(), starUpItemsLeft.size()); ++i) {
    starUpItemsLeft[i]->SetData(heroId, nodes[i], [this](int node) { HandleOnClickStarup(node); });
  }
  // Share of this star's nodes that are bought: for ids 3, 4 and 5 and a `SkillTree` of 5 the bar
  // stands at 2/3. A star without nodes gets 0 rather than a division by zero.
  const auto bought = std::ranges::count_if(nodes, [&](const auto& node) { return node.skillTreeId < hero.SkillTree; });
  bar->SetValue(nodes.empty() ? 0 : static_cast<float>(bought) / static_cast<float>(nodes.size()));

  // The three comparisons exclude each other, so a row shows as current, passed or locked, never
  // as two of them.
  ShowParts(CurrentGO, index == hero.Star);
  ShowParts(PassedGO, index < hero.Star);
  ShowParts(LockGO, index > hero.Star);
}

bool UIStarItem::HasNode(int id) const {
  // Hidden items are skipped because they may still carry the id of a node from an earlier
  // SetData.
  return std::ranges::any_of(starUpItemsLeft,
                             [id](const auto& node) { return node->Owner().IsActiveSelf() && node->Id() == id; });
}

void UIStarItem::HandleOnClickStarup(int nodeId) const {
  // Looked up at the click rather than when the row was drawn, so a node bought since then opens
  // the right template.
  const bool isBought = nodeId < Record(_heroId).SkillTree;
  ScreenNavigator::ContainerManager()
      ->LoadModalAsync(isBought ? "PopupUpgradeSkillTree_Unlocked" : "PopupUpgradeSkillTree", {_heroId, nodeId})
      .Forget();
}

REGISTER_COMPONENT(UIStarUpItem)
REGISTER_COMPONENT(UIStarItem)
