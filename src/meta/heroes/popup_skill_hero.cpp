/*
 * Fills a popup with the names, texts, icons and facts of a hero's active and passive skill.
 * Initialize keeps the hero's id, and Refresh draws everything from that id, the config tables and
 * the player's record. The unlock button sells nothing itself: it opens the popup of the first
 * skill tree node, and when that one closes Refresh runs again and picks up whatever was bought.
 */
#include "config/core/config_utils.h"
#include "config/core/localize_utils.h"
#include "config/heroes/hero_collection.h"
#include "config/heroes/hero_upgrade_table.h"
#include "domain/player/player_data.h"
#include "domain/records/hero_record.h"
#include "meta/heroes/skill_texts.h"
#include "platform/ui/button.h"
#include "platform/ui/image.h"
#include "platform/ui/label.h"
#include "ui/framework/buttons/base_button.h"
#include "ui/framework/icons/sprites.h"
#include "ui/framework/navigation/screen_navigator.h"
#include "ui/framework/widgets/show.h"
#include "ui/framework/windows/base_popup.h"

using LocalizeUtils::GetLocalizeHero;

/// A fact about a skill.
class UISkillHero : public Component {
 public:
  void SetData(const std::string& info, const std::string& stat) {
    textInfo->SetText(info);
    textStat->SetText(stat);
  }

 private:
  Ref<Label> textInfo;
  Ref<Label> textStat;
  FIELDS(UISkillHero, textInfo, textStat)
};

/// Tells about a hero's two skills. His passive sleeps until the first node of his skill tree is bought. Its argument
/// is his id.
class PopupSkillHero : public BasePopup {
 public:
  void OnCreate() override {
    BasePopup::OnCreate();
    buttonUnlock->AddListener(this, &PopupSkillHero::UnlockPassive);
  }

  Task<> Initialize(Args args) override {
    _heroId = args.Get<int>(0);
    Refresh();
    return BasePopup::Initialize(args);
  }

  Task<> WillPopExit(Args) override {
    PlayerData::StoreCachedFile();
    return {};
  }

 private:
  void Refresh() {
    const HeroCollectionItem& hero = ConfigUtils::GetDatabase<HeroCollection>()->heroes.at(_heroId);
    const HeroPassiveItem& passive = *ConfigUtils::GetDatabase<HeroUpgradeConfig>()->GetHeroPassiveItem(_heroId);
    // Never below 0, so a passive that still sleeps is described with the values of level 0. The
    // same level picks the text and the number in the facts.
    const int level = SkillTexts::PassiveLevel(_heroId);
    textActiveSkillName->SetText(LocalizeUtils::GetSkillActiveName(_heroId));
    textActiveSkillDesc->SetText(LocalizeUtils::GetSkillActiveDescription(_heroId));
    textPassiveSkillName->SetText(passive.GetLocalizeName());
    textPassiveSkillDesc->SetText(passive.GetLocalizeDescription(level));
    // A hero without an icon for his active skill has that whole part hidden, and no sprite is
    // asked for.
    ShowPart(activeSkill, !hero.iconSkill.empty());
    if (!hero.iconSkill.empty()) Utils::ShowSprite(iconActive, Utils::GetSpriteAtlasHero(hero.iconSkill)).Forget();
    Utils::ShowSprite(iconPassive, Utils::GetSpriteAtlasHero(hero.iconSkillPassive)).Forget();

    // `SkillTree` counts the bought nodes; at 0 the passive is covered and the unlock button
    // shows, from 1 on both are gone.
    const bool isAsleep = PlayerData::Manager().HeroRoammingData->GetHeroUserData(_heroId).SkillTree < 1;
    ShowPart(black, isAsleep);
    ShowPart(buttonUnlock, isAsleep);
    // The active rows set the count. The passive list is read with `at` at the same index, so it
    // must be at least as long or this throws.
    for (int i = 0; i < std::ssize(skillActiveHeros); ++i) ShowFacts(i, passive, passive.level.at(level));
  }

  // Fills one row on both sides. The table may have no entry for the row, which hides both facts;
  // an entry with an empty name hides just that side.
  void ShowFacts(int row, const HeroPassiveItem& passive, float value) {
    const SkillStatInfo* info = ConfigUtils::GetDatabase<HeroUpgradeConfig>()->GetSkillStatInfo(_heroId, row);
    const bool hasActive = info && !info->activeName.empty();
    const bool hasPassive = info && !info->passiveName.empty();
    ShowPart(skillActiveHeros[row], hasActive);
    ShowPart(skillPassiveHeros.at(row), hasPassive);
    if (hasActive) skillActiveHeros[row]->SetData(GetLocalizeHero(info->activeName), GetLocalizeHero(info->activeStat));
    if (hasPassive) {
      // The flag `passiveStat` picks the fixed `value_y` over the value that grows with the
      // passive's level. `passiveParam` is put right behind the number.
      skillPassiveHeros[row]->SetData(GetLocalizeHero(info->passiveName),
                                      ToText(info->passiveStat ? passive.value_y : value) + info->passiveParam);
    }
  }

  void UnlockPassive() {
    // Spelled out as a `std::function` because the popup asks its arguments for exactly that type;
    // a bare lambda would be stored as another. The Ref is tested because this popup may be gone
    // by the time the other closes.
    const std::function<void()> onClosed = [self = Ref(this)] {
      if (self) self->HandleOnUnlockPassive();
    };
    ScreenNavigator::ContainerManager()->LoadModalAsync("PopupUpgradeSkillTree", {_heroId, 0, onClosed}).Forget();
  }

  void HandleOnUnlockPassive() { Refresh(); }

  Ref<SceneObject> activeSkill;
  Ref<Image> iconActive;
  Ref<Label> textActiveSkillName;
  Ref<Label> textActiveSkillDesc;
  std::vector<Ref<UISkillHero>> skillActiveHeros;
  Ref<Image> iconPassive;
  Ref<Label> textPassiveSkillName;
  Ref<Label> textPassiveSkillDesc;
  std::vector<Ref<UISkillHero>> skillPassiveHeros;
  Ref<SceneObject> black;
  Ref<BaseButton> buttonUnlock;
  FIELDS(PopupSkillHero, activeSkill, iconActive, textActiveSkillName, textActiveSkillDesc, skillActiveHeros,
         iconPassive, textPassiveSkillName, textPassiveSkillDesc, skillPassiveHeros, black, buttonUnlock)
  int _heroId = 0;
};

REGISTER_COMPONENT(UISkillHero)
REGISTER_COMPONENT(PopupSkillHero)
