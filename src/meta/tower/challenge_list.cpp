/*
 * Shows map modifiers as items with a text and an icon, and fills the tower's list of them from
 * the current world. The list joins the ids of both sides into one row, enemies first, so that an
 * item's index alone tells whose it is.
 */
#include "meta/tower/challenge_list.h"

#include "config/core/config_constants.h"
#include "config/core/config_utils.h"
#include "config/map_modifiers/map_modifier_table.h"
#include "config/modes/tower_table.h"
#include "foundation/logging/debug.h"
#include "meta/tower/tower_mode_controller.h"
#include "platform/ui/image.h"
#include "platform/ui/label.h"
#include "ui/framework/icons/sprites.h"
#include "ui/framework/widgets/show.h"

REGISTER_COMPONENT(UIChallengeItem)
REGISTER_COMPONENT(UIListChallengeItem)

void UIChallengeItem::SetData(const BaseMapModConfig& config) {
  SetDetail(config.GetLocalize());
  LoadIcon(config.iconPath).Forget();
}

// The name is taken by value because the coroutine may outlive the caller's string. The wait is
// tied to the item's being enabled.
Task<> UIChallengeItem::LoadIcon(std::string name) {
  SetIcon(co_await Utils::GetSpriteAtlasCommon(name).WithCancellation(DisableToken()));
}

void UIChallengeItem::SetDetail(const std::string& detail) {
  if (!detail.empty()) detailTxt->SetText(detail);
}

void UIChallengeItem::SetIcon(const Sprite& sprite) {
  if (sprite) iconImg->sprite = sprite;
}

void UIListChallengeItem::ResetUI() {
  ShowParts(challengeItems, false);
  ShowPart(forEnemies, false);
  ShowPart(forPlayer, false);
}

void UIListChallengeItem::Init(const TowerModeController& towerModeController) {
  // Everything is hidden first, so a missing world leaves an empty list rather than the last one
  // shown.
  ResetUI();
  const WorldMapBuffConfig* world = towerModeController.GetAllWorldChallenged();
  if (!world) return Debug::LogWarning("No World Challenge Found");
  std::vector<std::string> ids = world->GetTeam(ConfigConstants::TeamEnemy);
  const size_t ofEnemies = ids.size();  // The same modifier may be on both sides.
  for (std::string& id : world->GetTeam(ConfigConstants::TeamPlayer)) ids.push_back(std::move(id));

  const auto table = ConfigUtils::GetDatabase<MapModifierScriptableObject>();
  if (ofEnemies < challengeItems.size()) {  // The hero's heading goes above the first of his.
    // Moving the heading to the end first keeps the target index right. With the heading at 1 and
    // the item at 4, the item slides to 3 and the heading then goes in at 3, just above it.
    forPlayer->GetTransform().SetAsLastSibling();
    forPlayer->GetTransform().SetSiblingIndex(challengeItems[ofEnemies]->GetTransform().SiblingIndex());
  }
  for (size_t index = 0; index < std::min(ids.size(), challengeItems.size()); ++index) {
    const bool isOfEnemies = index < ofEnemies;
    const BaseMapModConfig* modifier = table->GetMapModConfig(ids[index]);
    if (!modifier) Debug::LogWarning("##This mod has not been found.");
    // A skipped modifier leaves its slot hidden instead of closing the gap, as the later indexes
    // must still match their side.
    if (!modifier || modifier->GetLocalize().empty()) continue;
    UIChallengeItem& item = *challengeItems[index];
    item.Owner().SetActive(true);
    item.SetData(*modifier);
    ShowPart(isOfEnemies ? forEnemies : forPlayer, true);
    ShowState(item, "Curse", isOfEnemies);
  }
}
