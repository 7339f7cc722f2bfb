#pragma once

#include "meta/summons/banners.h"

class HeroBannerController;
class IFeatureTutorialService;
class Image;

/// The summon of the heroes who can always be drawn. The tutorial of the summons leads through it.
class UIShopHeroBox : public UISummonBox {
 public:
  UIShopHeroBox() : UISummonBox(GachaBoxType::HeroNormal) {}
  void Inject(Scope& scope) override;
  void OnEnable() override { RunTutorial(); }
  void OnDisable() override;

 private:
  void SetDescription() override;
  void ApplyRules(int64_t held) override { PreferKeys(held); }
  void OnAfterGacha(const std::string& source) override;

  void RunTutorial();
  void FinishTutorial(int stepFinish);

  FIELDS(UIShopHeroBox)

  bool isRunFirstTutorial = false;
  Ref<IFeatureTutorialService> sFeatureTut;
  int currentTutId = 2;
  bool isTriggerTutBack = true;
};

/// Names a featured hero, and how long he is.
class UIHeroRateUpTitle : public Component {
 public:
  /// Hides itself while no banner is up. `refres` is told when this one ends.
  void Setup(int heroRateUp, HeroBannerController& controller, Ref<IRefresh> refres);

 private:
  Ref<UITimeRemain> m_TimeRemain;
  Ref<Image> m_HeroRateUpImg;
  FIELDS(UIHeroRateUpTitle, m_TimeRemain, m_HeroRateUpImg)
};

/// What shines behind a hero on the banner's art while he is featured.
struct HeroRateUpUI {
  int heroId = 0;
  Ref<SceneObject> effects;
  FIELDS(HeroRateUpUI, heroId, effects)
};

/// The summon with the featured heroes.
class UIShopBoxHeroBanner : public UIShopBoxBanner {
 public:
  UIShopBoxHeroBanner() : UIShopBoxBanner(GachaBoxType::HeroBanner) {}
  Task<> Refresh() override;

 private:
  /// The festival, after which the longer guarantee may also bring a hero who is not featured.
  int64_t Offer() const override;
  std::string Describe(int level) const override;

  Ref<UIHeroRateUpTitle> rateUpTitle;
  std::vector<HeroRateUpUI> listUIEffect;
  FIELDS(UIShopBoxHeroBanner, rateUpTitle, listUIEffect)
};

/// The summon of a hero event, which draws as the hero banner does.
class UIShopBoxHeroEventBanner : public UIShopBoxBanner {
 public:
  UIShopBoxHeroEventBanner() : UIShopBoxBanner(GachaBoxType::HeroBanner) {}

 private:
  const SummonRule& Rule() const override;

  Ref<UITimeRemain> m_TimeRemainSeason;
  FIELDS(UIShopBoxHeroEventBanner, m_TimeRemainSeason)
};
