#pragma once

#include <string>
#include <vector>

#include "platform/core/task.h"
#include "platform/data/fields.h"
#include "platform/draw/sprite.h"
#include "platform/scene/component.h"

class Image;
class Label;
class TowerModeController;
struct BaseMapModConfig;

/// What a map modifier does to the fighters.
class UIChallengeItem : public Component {
 public:
  void SetData(const BaseMapModConfig& config);
  /// An empty text changes nothing.
  void SetDetail(const std::string& detail);
  void SetIcon(const Sprite& sprite);

 private:
  Task<> LoadIcon(std::string name);

  Ref<Image> iconImg;
  Ref<Label> detailTxt;
  FIELDS(UIChallengeItem, iconImg, detailTxt)
};

/// The modifiers of the player's current tower world: those of the enemies, then the hero's, each under their heading.
class UIListChallengeItem : public Component {
 public:
  void Init(const TowerModeController& towerModeController);
  void ResetUI();

 private:
  std::vector<Ref<UIChallengeItem>> challengeItems;
  Ref<Label> forEnemies;
  Ref<Label> forPlayer;
  FIELDS(UIListChallengeItem, challengeItems, forEnemies, forPlayer)
};
