#pragma once

#include <string>
#include <vector>

#include "config/core/base_item.h"
#include "platform/assets/string_tables.h"
#include "platform/data/fields.h"
#include "platform/draw/sprite.h"
#include "platform/scene/component.h"

class BaseButton;
class Image;
class Label;
class TowerModeController;
class UIListBaseItem;
struct TowerChestRewardsConfig;

/// The ten floors that a climb leads through.
class UITowerFloorController : public Component {
 public:
  void Init(const TowerModeController& controller);
  void SetFloorTitle(int start, int end);
  void SetBackground(const Sprite& sprite);
  void SetChallengeTitle(const std::string& text);

 private:
  Ref<Image> backGroundImage;
  Ref<Label> floorTitleTxt;
  Ref<Label> challengeTitleTxt;
  std::vector<Ref<Transform>> floors;  // the highest first
  FIELDS(UITowerFloorController, backGroundImage, floorTitleTxt, challengeTitleTxt, floors)
};

/// What the current world pays.
class UITowerRewardController : public Component {
 public:
  void Init(Ref<TowerModeController> controller);
  void SetUIListItemData(ItemList items);
  /// Grants the rewards of those worlds that have not paid yet. False without any worlds.
  bool CheckUserClaimReward(const std::vector<int>& lstWorldIdPass) const;

 private:
  Ref<UIListBaseItem> uiListBaseItem;
  FIELDS(UITowerRewardController, uiListBaseItem)

  Ref<TowerModeController> _towerController;
};

/// The next chest on the way up: the one to open now, or else the next to reach.
class UITowerChestRewardController : public Component {
 public:
  void Init(Ref<TowerModeController> controller);
  void DisplayMilestoneID(int floorID);
  void EnableCanClaimFx(bool canClaimed) { canClaimGo->SetActive(canClaimed); }

  void OnStart() override;

 private:
  void RefeshUI();
  void HandleOnClick();
  void OnClickBtnClaim();

  Ref<Label> passFloorNumberTxt;
  Ref<BaseButton> btnChest;
  Ref<SceneObject> canClaimGo;
  LocalizedString chestTitle;
  FIELDS(UITowerChestRewardController, passFloorNumberTxt, btnChest, canClaimGo, chestTitle)

  Ref<TowerModeController> _towerModeController;
  const TowerChestRewardsConfig* _targetRewards = nullptr;
  std::string _tempChestTitle;
  bool _canClaim = false;
};
