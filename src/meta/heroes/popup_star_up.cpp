/*
 * Shows a hero with his stars and the gain in two stats after a star-up. The record must already
 * hold the new star when the popup opens, because the old values are worked out by going one star
 * back. The button that closes it is hidden during Initialize and comes back when the popup has
 * entered, so a tap cannot cut the entry short.
 */
#include <algorithm>

#include "config/core/config_utils.h"
#include "config/core/localize_utils.h"
#include "config/heroes/hero_collection.h"
#include "config/heroes/hero_upgrade_table.h"
#include "config/sound/sound_fx_wrapper.h"
#include "domain/player/player_data.h"
#include "domain/records/hero_record.h"
#include "meta/heroes/hero_entrance.h"
#include "platform/core/wait.h"
#include "platform/ui/button.h"
#include "platform/ui/label.h"
#include "ui/framework/figures/hero_list.h"
#include "ui/framework/widgets/show.h"
#include "ui/framework/windows/base_popup.h"

/// Celebrates a hero's new star, and what it adds to his base attack and health. Its argument is his id.
class PopupStarUp : public BasePopup {
 public:
  Task<> Initialize(Args args) override {
    _heroId = args.Get<int>(0);
    ShowPart(buttonTapToClose, false);
    co_await NextFrame(DestroyToken());
    Fill();
    co_await BasePopup::Initialize(args);
  }

  void DidPushEnter(Args args) override {
    BasePopup::DidPushEnter(std::move(args));
    ShowTapToClose();
  }

  Task<> WillPopExit(Args) override {
    PlayerData::StoreCachedFile();
    return {};
  }

  void ShowTapToClose() { ShowPart(buttonTapToClose, true); }

 private:
  static constexpr const char* stat_format = "{0} <color=#F1E2CF>{1}</color> <color=#4EC734>+{2}</color>";

  void Fill() {
    const HeroUserData& record = PlayerData::Manager().HeroRoammingData->GetHeroUserData(_heroId);
    const HeroCollectionItem& config = ConfigUtils::GetDatabase<HeroCollection>()->heroes.at(_heroId);
    hero->SetData(_heroId, false);
    textName->SetText(config.localizedName.Text());
    ShowStat(textStat, AttributeType::Attack, &HeroUpgradeConfig::GetBaseAttack);
    ShowStat(textStat1, AttributeType::HealthMax, &HeroUpgradeConfig::GetBaseMaxHealth);

    // Index of the newest star: a hero who starts with 1 star and now has 3 gives 2. One of the
    // two counts must be at least 1, or the index is -1 and `at` throws.
    const int newest = std::max(config.startingStar, record.Star) - 1;
    fxStar->GetTransform().SetParent(stars.at(newest)->GetTransform().Parent(), false);
    // The count leaves out the newest star, whose place the effect has just taken: for index 2 the
    // first two are shown.
    ShowFirstParts(stars, newest);
    SoundFXWrapper::PlaySFXStarUpHeroBGM();
    // Not awaited, so the popup goes on opening while the hero makes his entrance; the reward
    // sound follows when that ends.
    ShowHero().Forget();
  }

  Task<> ShowHero() {
    co_await PlayHeroEntrance(SkeletonHero, _heroId, entrance);
    SoundFXWrapper::PlaySFXRewardItem();
  }

  // The member pointer lets attack and health share this code. Both values use the current level,
  // so the difference is due to the star alone: 100 before and 120 after are written as 100 and
  // +20. At star 0 the step back stops at 0 and the gain is 0.
  void ShowStat(const Ref<Label>& text, AttributeType stat, float (HeroUpgradeConfig::*valueOf)(int, int, int) const) {
    const HeroUserData& record = PlayerData::Manager().HeroRoammingData->GetHeroUserData(_heroId);
    const HeroUpgradeConfig& table = *ConfigUtils::GetDatabase<HeroUpgradeConfig>();
    const float before = (table.*valueOf)(_heroId, std::max(record.Star - 1, 0), record.Level);
    const float after = (table.*valueOf)(_heroId, record.Star, record.Level);
    text->SetText(Format(stat_format,
                         LocalizeUtils::GetLocalizeCommon("with_colon", {LocalizeUtils::GetAttribute(stat)}), before,
                         after - before));
  }

  std::vector<Ref<SceneObject>> stars;
  Ref<UIHero> hero;
  Ref<Label> textName;
  Ref<Label> textStat;
  Ref<Label> textStat1;
  Ref<SceneObject> fxStar;
  Ref<UIListSkeletonHero> SkeletonHero;
  HeroEntrance entrance;
  FIELDS(PopupStarUp, stars, hero, textName, textStat, textStat1, fxStar, SkeletonHero, entrance)
  int _heroId = 0;
};

REGISTER_COMPONENT(PopupStarUp)
