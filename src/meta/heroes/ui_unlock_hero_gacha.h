#pragma once

#include "meta/heroes/hero_entrance.h"
#include "platform/draw/sprite.h"
#include "platform/math/color.h"

class Button;
class Image;
class Label;
struct HeroCollectionItem;
enum class ItemRarity;

/// A backdrop in the colours of a rarity.
class UIBackground : public Component {
 public:
  /// A rarity beyond the lists takes their last entries.
  void SetData(ItemRarity rarity);

 private:
  std::vector<Color> color;
  std::vector<Sprite> spriteLoop;
  Ref<Image> backgroundImg;
  Ref<Image> backgroundLoopImg;
  Ref<Image> backgroundDecorImg;
  FIELDS(UIBackground, color, spriteLoop, backgroundImg, backgroundLoopImg, backgroundDecorImg)
};

/// Presents a hero who has joined the player.
class UIUnlockHeroGacha : public Component {
 public:
  /// Ends when it can be closed, which `onClose` does: the reveal does not hide itself.
  Task<> SetData(HeroCollectionItem config, std::function<void()> onClose);
  void OnCreate() override;

 private:
  void ShowRarity(ItemRarity rarity);

  Ref<UIBackground> Background;
  Ref<Label> textName;
  Ref<Image> iconElement;
  Ref<UIListSkeletonHero> SkeletonHero;
  std::vector<Ref<SceneObject>> stars;
  Ref<Button> buttonClose;
  std::vector<Ref<SceneObject>> goNormal;
  std::vector<Ref<SceneObject>> goSupper;  // for a Rare hero
  Ref<Image> raritySuper;
  Ref<Image> rarityNormal;
  float timeDelay = 1;
  Ref<Label> textDesc;
  HeroEntrance entrance;
  FIELDS(UIUnlockHeroGacha, Background, textName, iconElement, SkeletonHero, stars, buttonClose, goNormal, goSupper,
         raritySuper, rarityNormal, timeDelay, textDesc, entrance)

  std::function<void()> _onClose;
  bool _canClick = false;
};
