/*
 * Shows one promotion bonus as claimed or still locked, with the level that brings it. SetData
 * sets the whole state and ends with the effect off, so ShowFX must come after it.
 */
#include "meta/heroes/ui_upgrade_hero_stat.h"

#include "config/core/localize_utils.h"
#include "config/heroes/hero_upgrade_table.h"
#include "meta/heroes/skill_texts.h"
#include "platform/ui/image.h"
#include "platform/ui/label.h"
#include "ui/framework/icons/sprites.h"
#include "ui/framework/widgets/show.h"

void UIUpgradeHeroStat::SetData(int index, const HeroPromoteBonusStatItem& config, bool isUnlock) {
  background->color = isUnlock ? colorBackgroundActive : colorBackgroundDeactive;
  Utils::ShowSprite(icon, Utils::GetSpriteAttributeType(config.attributeType)).Forget();
  textStat->SetText(SkillTexts::DescribeBonus(config));
  ShowPart(goAllHero, config.isAllHero);
  ShowPart(goClaimed, isUnlock);
  ShowPart(goLevelUnlock, !isUnlock);
  // Index 0 reads level 10 and index 1 level 20.
  textLevelUnlock->SetText(LocalizeUtils::GetLocalizeCommon("level_sort", {10 * index + 10}));
  fxUnlock->SetActive(false);
}

void UIUpgradeHeroStat::ShowFX() {
  // Switching it off first restarts an effect that is still on.
  fxUnlock->SetActive(false);
  fxUnlock->SetActive(true);
}

REGISTER_COMPONENT(UIUpgradeHeroStat)
