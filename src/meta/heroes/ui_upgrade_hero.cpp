/*
 * Fills the hero page for the chosen hero and carries out a level-up. Refresh is the hub: it fills
 * the tabs, promotion bonuses and skills, then RefreshUpgradeLevel turns the table row for the
 * hero's level into three costs. The tooltips and the upgrade press read those costs later, so a
 * refresh must have come before them. A press checks and pays them, raises the stored level and
 * hands over to AnnounceLevel, which publishes the change and refreshes again. Messages from
 * elsewhere only mark a refresh as due, and OnLateFrame runs it.
 */
#include "meta/heroes/ui_upgrade_hero.h"

#include <algorithm>

#include "combat/attributes/agent_attributes.h"
#include "combat/attributes/attribute_modifier.h"
#include "combat/heroes/hero_controller.h"
#include "config/core/config_utils.h"
#include "config/core/localize_utils.h"
#include "config/enums/feature.h"
#include "config/heroes/hero_collection.h"
#include "config/heroes/hero_upgrade_table.h"
#include "config/quests/quest_types.h"
#include "config/shop/bundle_condition.h"
#include "config/sound/sound_fx_wrapper.h"
#include "domain/messages/economy_messages.h"
#include "domain/messages/item_messages.h"
#include "domain/player/player_data.h"
#include "domain/records/currency_record.h"
#include "domain/records/hero_record.h"
#include "domain/rewards/rewards.h"
#include "foundation/helpers/number_extensions.h"
#include "meta/game_data/game_data.h"
#include "meta/heroes/hero_report.h"
#include "meta/heroes/hero_shards.h"
#include "meta/heroes/ui_upgrade_hero_stat.h"
#include "meta/quests/quest_manager.h"
#include "platform/core/bus.h"
#include "platform/core/scope.h"
#include "platform/ui/label.h"
#include "platform/ui/progress_bar.h"
#include "services/analytics/analytics_service.h"
#include "services/analytics/analytics_sources.h"
#include "services/analytics/button_click.h"
#include "ui/framework/badges/ui_noti.h"
#include "ui/framework/buttons/price.h"
#include "ui/framework/features/feature_checks.h"
#include "ui/framework/icons/item_icons.h"
#include "ui/framework/icons/sprites.h"
#include "ui/framework/navigation/screen_navigator.h"
#include "ui/framework/popup_utility.h"
#include "ui/framework/tutorials/tutorial_rules.h"
#include "ui/framework/utils/text_utils.h"
#include "ui/framework/widgets/show.h"

using NumberExtensions::FormatNumber;

namespace {

// The key of the wild shards, which fill a gap in the shards of any element.
constexpr int kAnyElement = -1;
// Levels from one promotion bonus to the next. UIUpgradeHeroStat writes the same ten into its
// level label, so the two must change together.
constexpr int kPromotionSteps = 10;

const HeroUpgradeConfig& Table() { return *ConfigUtils::GetDatabase<HeroUpgradeConfig>(); }

// An id of 0 serves the currencies that have no kinds.
int64_t Held(ItemType type, int id = 0) {
  return PlayerData::Manager().CurrencyRoammingData->GetQuantityCurrency(type, id);
}

void TellAbout(const Ref<BaseButton>& button, const ItemPtr& item) {
  PopupUtility::ShowToolTip(item, button->GetTransform().Position()).Forget();
}

}  // namespace

EFeature UpgradeHeroTabExtensions::ParseFeature(UpgradeHeroTab tab) {
  switch (tab) {
    case UpgradeHeroTab::Level:
      return EFeature::HeroLevelUp;
    case UpgradeHeroTab::Star:
      return EFeature::HeroStarUp;
    case UpgradeHeroTab::Skin:
      return EFeature::Skin;
  }
  return EFeature::CommingSoon;
}

void UIUpgradeHero::Inject(Scope& scope) {
  HeroPage::Inject(scope);
  questManager = scope.Resolve<QuestManager>();
}

void UIUpgradeHero::OnCreate() {
  HeroPage::OnCreate();
  // One payment can publish several messages, so they only raise a flag and the page is filled
  // once.
  const auto refreshSoon = [this] { isRefreshDue = true; };
  Bus::Subscribe<ChangeCurrency>(this, refreshSoon);
  Bus::Subscribe<UpgradeHeroSkillTree>(this, refreshSoon);
  // The index becomes the enum value, so the buttons must be listed in the order Level, Star,
  // Skin.
  for (int i = 0; i < std::ssize(tabs); ++i) {
    tabs[i]->AddListener(this, [this, i] { OpenTab(static_cast<UpgradeHeroTab>(i)); });
  }
  buttonUpgrade->AddListener(this, &UIUpgradeHero::HandleOnClickButtonUpgrade);
  buttonStarUp->AddListener(this, &UIUpgradeHero::HandleOnClickButtonStarUp);
  for (const Ref<BaseButton>& skill : {buttonSkillActive, buttonSkillPassive}) {
    skill->AddListener(
        this, [this] { ScreenNavigator::ContainerManager()->LoadModalAsync("PopupSkillHero", {_heroId}).Forget(); });
  }
  // Reads the costs at the time of the press, as each refresh makes new ones. A level that takes
  // no elemental shards is paid in medals, so the tooltip tells about those.
  costButtonTooltipUpgrade_Main->AddListener(this, [this] {
    TellAbout(costButtonTooltipUpgrade_Main, _heroShardCost->Quantity < 1 ? _medalCost : _heroShardCost);
  });
  costButtonTooltipUpgrade_Rainbow->AddListener(
      this, [this] { TellAbout(costButtonTooltipUpgrade_Rainbow, MakeItem(ItemType::HeroElement, 1, kAnyElement)); });
  buttonHeroShardPromoteAllUsedInfo->AddListener(
      this, [this] { TellAbout(buttonHeroShardPromoteAllUsedInfo, MakeItem(ItemType::HeroShard, 1, kAnyStarShard)); });
}

void UIUpgradeHero::OnEnable() {
  HeroPage::OnEnable();
  currentTutId = 2;
  _indextab = UpgradeHeroTab::Level;
}

// The page may close in the middle of a level-up effect or while the tutorial holds input back,
// and neither may still be in force when it opens again.
void UIUpgradeHero::OnDisable() {
  fxUpgradeHero->SetActive(false);
  SetInput(true);
  HeroPage::OnDisable();
}

void UIUpgradeHero::OnLateFrame() {
  if (std::exchange(isRefreshDue, false)) Refresh(false).Forget();
}

const HeroCollectionItem& UIUpgradeHero::Config() const {
  return ConfigUtils::GetDatabase<HeroCollection>()->heroes.at(_heroId);
}

// Fills the whole page from the stored record, so it can be called after any change. An inactive
// page is left as it is.
Task<> UIUpgradeHero::Refresh(bool autoScroll) {
  if (!Owner().IsActive()) co_return;
  // Cleared here too, so that a refresh asked for earlier in the frame is not run a second time.
  isRefreshDue = false;
  // Begun first and awaited last: the rest of the page need not wait for the hero, yet the task
  // ends only when he shows.
  const Task<> showing = ShowHero();
  if (!FeatureTutorialExtension::IsDone(ETutorialCategory::Hero_Upgrade)) StartTutorial().Forget();

  const HeroUserData& hero = Record();
  const auto& bonuses = Table().promoteBonusStats.at(_heroId).HeroPromoteBonusStatItem;
  ShowFirstParts(stats, static_cast<int>(bonuses.size()));
  for (size_t i = 0; i < std::min(stats.size(), bonuses.size()); ++i) {
    // Stored levels count from zero, so bonus 0 is reached at 9, which the player reads as level
    // 10, and bonus 1 at 19.
    const int reachedAt = kPromotionSteps * static_cast<int>(i) + kPromotionSteps - 1;
    stats[i]->SetData(static_cast<int>(i), bonuses[i], hero.Level >= reachedAt);
  }
  for (int i = 0; i < std::ssize(tabs); ++i) {
    const auto tab = static_cast<UpgradeHeroTab>(i);
    tabs[i]->SetActiveButton(tab == _indextab, true);
    // There may be fewer panels than tab buttons.
    if (i < std::ssize(goTab)) goTab[i]->SetActive(tab == _indextab);
  }
  Utils::ShowSprite(element, Utils::GetSpriteAtlasHeroElement(Config().heroElementalType)).Forget();
  Utils::ShowSprite(tier, Utils::GetSpriteAtlasHeroElement(Config().tier)).Forget();
  ShowSkills();
  RefreshUpgradeLevel();
  RefreshStar(autoScroll);
  co_await showing;
}

// The press is reported before the lock is checked, so presses on a locked tab count as well. A
// locked tab tells what opens it and leaves the current one open.
void UIUpgradeHero::OpenTab(UpgradeHeroTab tab) {
  constexpr const char* kNames[] = {ButtonClick::level, ButtonClick::star, ButtonClick::skin};
  ZQAnalyticsService::button_click(ButtonClickCategory::hero, kNames[static_cast<int>(tab)], 0);
  const EFeature feature = UpgradeHeroTabExtensions::ParseFeature(tab);
  if (!Utils::IsUnlockFeature(feature)) {
    return PopupUtility::ShowToastMessage(Utils::LocalizeUnlockFeature(feature)).Forget();
  }
  if (tab == UpgradeHeroTab::Skin) return;
  _indextab = tab;
  Refresh(true).Forget();
}

void UIUpgradeHero::OnUnlockHero(bool) {
  if (Owner().IsActive()) Refresh(true).Forget();
}

// A hero without an icon for an active skill loses that button. The passive has no such way out:
// its table entry is dereferenced, so every hero shown here needs one.
void UIUpgradeHero::ShowSkills() {
  const HeroCollectionItem& hero = Config();
  ShowPart(buttonSkillActive, !hero.iconSkill.empty());
  if (!hero.iconSkill.empty()) Utils::ShowSprite(iconSkillActive, Utils::GetSpriteAtlasHero(hero.iconSkill)).Forget();
  Utils::ShowSprite(iconSkillPassive, Utils::GetSpriteAtlasHero(hero.iconSkillPassive)).Forget();
  textSkillActive->SetText(LocalizeUtils::GetSkillActiveName(_heroId));
  textSkillPassive->SetText(Table().GetHeroPassiveItem(_heroId)->GetLocalizeName());
}

void UIUpgradeHero::RefreshUpgradeLevel() {
  const HeroUserData& hero = Record();
  const bool isMax = hero.IsMaxLevel();
  const bool isPromote = hero.IsPromote() && !isMax;
  // The row at the hero's level holds the price of leaving that level. At the top there is no next
  // level to price, so the table is not asked and a default row stands in.
  const HeroUpgradeCost row = isMax ? HeroUpgradeCost() : Table().cost.at(hero.Level);
  _coinCost = MakeItem(ItemType::Coin, row.coin);
  _heroShardCost = MakeItem(ItemType::HeroElement, row.elementalShard, static_cast<int>(Config().heroElementalType));
  _medalCost = MakeItem(ItemType::HeroMedal, row.medal);
  textCost->SetText(PriceText(*_coinCost, FormatNumber(row.coin, 1)));
  textButtonUpgrade->SetText(LocalizeUtils::GetLocalizeCommon(isPromote ? "promote" : "upgrade"));

  // A promotion is measured in medals, any other level in the shards of the hero's element.
  const ItemPtr& material = isPromote ? _medalCost : _heroShardCost;
  Utils::ShowSprite(iconHeroShard, Utils::GetIcon(*material)).Forget();
  ShowNextLevel();
  RefreshUpgrade(material, isPromote);
}

// Works out the gain by building the hero as he would be one level up and comparing what the page
// would show for both.
void UIUpgradeHero::ShowNextLevel() {
  const HeroUserData& hero = Record();
  ShowParts(nextLevelParts, hero.IsUnlock && !hero.IsMaxLevel());
  if (hero.IsMaxLevel()) return;
  // One more for the count from zero and one more for the next level: a stored 4 is level 5 to the
  // player, and 6 is shown.
  textNextLevel->SetText(std::to_string(hero.Level + 2));

  // The same hero with the base stats of a level more, and the bonus that a promotion brings.
  const Ref<AgentAttributes> now = gameData->GetHeroAttributes();
  // The changes go to a local set, so the attributes that gameData hands out stay as they are.
  DefaultAgentAttributes next;
  next.CloneFromOthers(*now);
  next.OverrideBase(AttributeType::Attack, Table().GetBaseAttack(_heroId, hero.Star, hero.Level + 1), true);
  next.OverrideBase(AttributeType::HealthMax, Table().GetBaseMaxHealth(_heroId, hero.Star, hero.Level + 1), true);
  const auto& bonuses = Table().promoteBonusStats.at(_heroId).HeroPromoteBonusStatItem;
  // The bonus about to be reached: at a stored level of 8, 8 / 10 gives bonus 0, and at 18 it
  // gives bonus 1. A promotion past the end of the list adds no bonus.
  const size_t promotion = hero.Level / kPromotionSteps;
  if (hero.IsPromote() && promotion < bonuses.size()) {
    const StatConfig& bonus = bonuses[promotion];
    next.AttachBaseModifier(MakeModifier(bonus.attributeType, bonus.operation, bonus.value, "The next promotion"),
                            true);
  }
  // Between the whole numbers that the page shows before and after.
  const auto gain = [&](AttributeType stat) {
    return "+" + FormatNumber(HeroController::ShownPower(next, stat) - HeroController::ShownPower(*now, stat));
  };
  textAttackAfter->SetText(gain(AttributeType::Attack));
  textHealthAfter->SetText(gain(AttributeType::HealthMax));
}

void UIUpgradeHero::RefreshUpgrade(const ItemPtr& itemSpent, bool isPromote) {
  const HeroUserData& hero = Record();
  const bool isMax = hero.IsMaxLevel();
  ShowPart(heroMaxLevel, hero.IsUnlock && isMax);
  ShowPart(upgrade, hero.IsUnlock && !isMax);
  ShowPart(buttonUpgrade, hero.IsUnlock);
  ShowPart(price, !isMax);
  ShowPart(unlockHero, !hero.IsUnlock);
  // Switched off before the early returns, or a locked hero or one at the top level would keep the
  // line of the hero shown before.
  rainbowUsed->SetActive(false);
  if (!hero.IsUnlock) return ShowUnlockArea();
  if (isMax) return buttonUpgrade->SetActiveButton(false, true);

  const int64_t own = Held(itemSpent->ItemType, itemSpent->DbKey);
  const int64_t need = itemSpent->Quantity;
  // With a need of 100, 70 held and 50 wild, 30 are missing and 30 wild ones are used, so the bar
  // is full. With only 10 wild, 10 are used and the bar stands at 80 of 100. Medals have no wild
  // kind, so a promotion counts only what is held.
  const int64_t missing = std::max<int64_t>(need - own, 0);
  const int64_t wild = isPromote ? 0 : Held(ItemType::HeroElement, kAnyElement);
  const int64_t used = std::min(missing, wild);
  if (used > 0) {
    rainbowUsed->SetActive(true);
    textHeroElementRainbowUsed->SetText(
        DescribeStandIn(BaseItem(kAnyElement, 1, ItemType::HeroElement), FormatNumber(used), FormatNumber(wild)));
  }
  // A level that takes none of the material shows a full bar, which also avoids a division by
  // zero.
  imageProgression->SetValue(need > 0 ? static_cast<float>(own + used) / static_cast<float>(need) : 1);
  textProgression->SetText(Utils::GetProgresion(std::to_string(own + used), FormatNumber(need)));

  ItemList materials{itemSpent};
  if (!isPromote && missing > 0) {
    // Splits the price into wild and own shards, 30 and 70 in the case above. The whole gap is
    // asked for in wild ones, even when fewer are held, so the price is never understated.
    materials = {MakeItem(ItemType::HeroElement, missing, kAnyElement),
                 MakeItem(ItemType::HeroElement, own, itemSpent->DbKey)};
  }
  buttonUpgrade->SetActiveButton(_coinCost, materials);
}

void UIUpgradeHero::ShowUnlockArea() {
  // Zero or less once the hero's own shards are enough, and then the line about wild shards stays
  // hidden. With 50 to unlock, 40 held and 25 wild, it tells of 10 used out of 25.
  const int64_t missing = Config().shardUnlock - HeldHeroShards(_heroId);
  const int64_t wild = HeldHeroShards(kAnyHeroShard);
  const bool usesWild = missing > 0 && wild > 0;
  ShowPart(textHeroShardAllUsed, usesWild);
  if (usesWild) {
    textHeroShardAllUsed->SetText(DescribeStandIn(BaseItem(kAnyHeroShard, 1, ItemType::HeroShard),
                                                  FormatNumber(std::min(missing, wild)), FormatNumber(wild)));
  }
}

void UIUpgradeHero::HandleOnClickButtonUpgrade() {
  if (Record().IsMaxLevel()) return PopupUtility::ShowToast({"hero", "hero_max_level"});
  // All three costs are checked before any is paid, so a lack of coins cannot cost the player his
  // shards.
  for (const ItemPtr& cost : {_heroShardCost, _medalCost, _coinCost}) {
    if (!PopupUtility::CanSpentCurrency(cost, true)) return;
  }
  // The level rises only once the payment has gone through.
  if (!Utils::SpentRewards({_coinCost, _heroShardCost->Quantity < 1 ? _medalCost : _heroShardCost},
                           ZQAnalyticsServiceSource::screen_inventory_upgrade_hero)) {
    return;
  }
  PlayerData::Manager().HeroRoammingData.Update(
      [id = _heroId](HeroRoammingData& heroes) { ++heroes.GetHeroUserData(id).Level; });
  AnnounceLevel();
}

// Expects the new level to be stored already, since the listeners, the refresh and the promotion
// test below all work from the record.
void UIUpgradeHero::AnnounceLevel() {
  Bus::Publish(CheckNotiChangePower{});
  Bus::Publish(ChangeHeroStat{_heroId});
  Bus::Publish(CheckConditionBundle{TriggerBundleType::LevelHero});
  Bus::Publish(CheckConditionBundle{TriggerBundleType::LevelAnyHero});
  Refresh(true).Forget();
  // Off and on again, so that the effect starts over when levels are bought in quick succession.
  fxUpgradeHero->SetActive(false);
  fxUpgradeHero->SetActive(true);

  const int level = Record().Level;
  // The level just reached, in the same count as in Refresh: 19 leaves 9 and picks bonus 1. The
  // effect has to follow the refresh, because SetData on each stat switches it off.
  const bool isPromoted = level % kPromotionSteps == kPromotionSteps - 1;
  const size_t bonus = level / kPromotionSteps;
  if (isPromoted && bonus < stats.size()) stats[bonus]->ShowFX();
  isPromoted ? SoundFXWrapper::PlaySFXPromoteHero() : SoundFXWrapper::PlaySFXUpgradeHero();

  questManager->Trigger(QuestType::LevelUpAnyHero, 1);
  questManager->Trigger(QuestType::LevelUpHeroId, 1, {}, true, _heroId);
  ReportHeroProgress(_heroId, CharacterProgressionAction::LevelUp);
}

REGISTER_COMPONENT(UIUpgradeHero)
