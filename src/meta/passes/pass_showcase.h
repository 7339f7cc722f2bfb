#pragma once

#include "config/core/base_item.h"
#include "platform/scene/component.h"

class Image;
class Label;
class UIListSkeletonHero;

/// The reward that a season's pass is advertised with: a hero, or any other item.
class UIPassShowcase : public Component {
 public:
  void SetData(const ItemPtr& reward);

 private:
  std::vector<Ref<SceneObject>> goHero;
  Ref<UIListSkeletonHero> Hero;
  Ref<Label> textName;
  Ref<Image> iconElement;
  Ref<Image> iconRarity;  // optional
  std::vector<Ref<SceneObject>> stars;
  Ref<Image> iconEquipment;
  FIELDS(UIPassShowcase, goHero, Hero, textName, iconElement, iconRarity, stars, iconEquipment)
};
