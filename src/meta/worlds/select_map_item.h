#pragma once

#include "platform/draw/sprite.h"
#include "platform/ui/recycling_list.h"

class BaseButton;
class FigureGraphic;
class Image;
class Label;
class ProgressBar;
class UIBaseItem;
class UIListBaseItem;
class UINoti;

struct WorldMapData {
  int worldId = 0;
  bool isEnable = false;  // false while it is "coming soon"
};

/// One of a world's three goals: how far the player has come, what it pays and the button that claims it.
class UIMapReward : public Component {
 public:
  void SetData(int id, int worldId, std::function<void(int)> onClick);

  void OnCreate() override;

 private:
  void ShowProgress(int target);

  Ref<Label> textName;
  Ref<ProgressBar> progress;
  Ref<UIBaseItem> singleReward;
  Ref<UIListBaseItem> listReward;
  Ref<SceneObject> thirdRewardDecoration;
  Ref<SceneObject> claimedMark;
  Ref<BaseButton> buttonClaim;
  Ref<UINoti> claimBadge;
  FIELDS(UIMapReward, textName, progress, singleReward, listReward, thirdRewardDecoration, claimedMark, buttonClaim,
         claimBadge)

  int goal = 0;
  int world = 0;
  std::function<void(int)> onClaim;
};

/// A world's card in the world selection.
class UISelectMapItem : public ListCell {
 public:
  void SetData(WorldMapData world, int rooms, bool canSelect, std::function<void(int worldId)> onClickWorld,
               std::function<void(int worldId, int index)> onClaimed);
  void OnClickReward(int index);

  void OnCreate() override;

 private:
  void OnClickSelect();

  Ref<Image> background;
  std::vector<Sprite> spritesBg;  // by world
  Sprite spriteComingSoon;
  Ref<FigureGraphic> map;
  Ref<Label> textName;
  Ref<Label> textRooms;
  Ref<Label> textBonus;
  Ref<BaseButton> buttonSelect;
  Ref<SceneObject> chosen;  // around the world that a run would start in
  std::vector<Ref<UIMapReward>> goals;
  FIELDS(UISelectMapItem, background, spritesBg, spriteComingSoon, map, textName, textRooms, textBonus, buttonSelect,
         chosen, goals)

  WorldMapData data;
  bool isSelectable = false;
  std::function<void(int)> selected;
  std::function<void(int, int)> claimed;
};
