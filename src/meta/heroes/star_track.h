#pragma once

#include "ui/framework/widgets/small_widgets.h"

class Button;
class Image;
class Label;
class ProgressBar;
struct SkillTreeItem;

/// A node of a hero's skill tree on the star track.
class UIStarUpItem : public Component {
 public:
  void SetData(int heroId, const SkillTreeItem& node, std::function<void(int)> onClick);
  int Id() const { return id; }
  void OnStart() override;

 private:
  int id = -1;
  Ref<Image> icon;
  Ref<Label> textLevel;
  std::vector<Ref<SceneObject>> Blacks;  // while it is not bought
  Ref<Button> buttonClick;
  Ref<SceneObject> activeGO;
  Ref<SceneObject> notiUpgradeGO;
  bool isShowNoti = false;
  FIELDS(UIStarUpItem, icon, textLevel, Blacks, buttonClick, activeGO, notiUpgradeGO, isShowNoti)
  std::function<void(int)> _onClick;
};

/// A star of the track with the nodes that it opens.
class UIStarItem : public Component {
 public:
  /// `isActive`: the hero has the star.
  void SetData(int index, bool isActive, int heroId);
  bool HasNode(int id) const;

 private:
  void HandleOnClickStarup(int nodeId) const;

  Ref<Label> textStar;
  Ref<UIListStar> stars;
  std::vector<Ref<SceneObject>> CurrentGO;
  std::vector<Ref<SceneObject>> PassedGO;
  std::vector<Ref<SceneObject>> LockGO;
  std::vector<Ref<UIStarUpItem>> starUpItemsLeft;
  Ref<ProgressBar> bar;
  FIELDS(UIStarItem, textStar, stars, CurrentGO, PassedGO, LockGO, starUpItemsLeft, bar)
  int _heroId = 0;
};
