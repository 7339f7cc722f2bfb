#pragma once

#include "config/core/config_constants.h"
#include "ui/framework/buttons/base_button.h"
#include "ui/framework/figures/hero_figure.h"

/// A hero with his name, level, stars, attack and health. All that it shows is handed to it, so it can show another
/// player's too.
class UIHeroInventory : public Component {
 public:
  void SetData(int hero, float attack, float health, int level, int star, int weaponId);
  /// Ends when the figure shows.
  Task<> Refresh();
  UIHeroInventory& SetAnimation(const std::string& name, bool loop);
  UIHeroInventory& AddAnimation(const std::string& name, bool loop);

  void OnStart() override;

 private:
  /// Between the figure that fights and the portrait.
  Task<> ChangeSplashArtActionHandler();

  Ref<Label> textLevel;
  Ref<Label> textName;
  std::vector<Ref<SceneObject>> stars;
  Ref<UIListSkeletonHero> SkeletonHero;
  Ref<Label> textAttack;  // the hero page has its own
  Ref<Label> textHealth;
  Ref<BaseButton> changeSplashArtButton;
  FIELDS(UIHeroInventory, textLevel, textName, stars, SkeletonHero, textAttack, textHealth, changeSplashArtButton)

  int m_HeroSelect = 0;
  float m_Attack = 0;
  float m_Health = 0;
  int m_Level = 0;
  int m_Star = 0;
  int m_WeaponId = ConfigConstants::StarterWeapon;
  CancelSource ctsChangeSkin;
  bool changeSplashArtClickable = true;
};
