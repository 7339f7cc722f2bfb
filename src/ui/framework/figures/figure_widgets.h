#pragma once

#include "platform/animation/skin.h"
#include "platform/core/task.h"
#include "platform/data/fields.h"
#include "platform/scene/component.h"

class FigureGraphic;

/// Plays clips one after another on unscaled time, from the first each time it is shown.
class UISkeleton : public Component {
 public:
  /// From the clip that it has reached.
  Task<> SetAnimation();
  /// 0 for a clip that the figure lacks.
  float GetTimeAnimation(std::string_view name) const;

  void OnBind() override;
  void OnEnable() override;

 private:
  Ref<FigureGraphic> skeletonGraphic;  // the first below it, unless set
  std::vector<std::string> anims;
  bool isLoop = true;  // of the last
  FIELDS(UISkeleton, skeletonGraphic, anims, isLoop)
  int index = 0;
  CancelSource _cancellationTokenSource;
};

/// Dresses a figure in one of its rig's skins and in single parts on top of that.
class EquipsVisualsAnimation : public Component {
 public:
  /// Takes off all that was equipped.
  void Init();
  /// Another `skin` than before starts afresh from that one.
  void Equip(const std::string& attachmentName, Sprite attachment, const std::string& skin);
  /// Flattens the rig's default skin and what is equipped into one. Its pictures share the texture atlas already.
  void OptimizeSkin();
  void SetSkin(const std::string& strSkin);
  void RefreshSkeletonAttachments();

  void OnStart() override;

 private:
  /// Empty when the rig has none of that name.
  Skin PartsOf(const std::string& skin, std::string newName) const;

  Ref<FigureGraphic> skeletonGraphic;
  std::string templateSkinName;
  FIELDS(EquipsVisualsAnimation, skeletonGraphic, templateSkinName)
  Skin equipsSkin;
  bool IsInit = false;
};

/// The enemies of a stage, side by side. Each is the template "UISkeletonEnemy" with its key added.
class UIListSkeletonEnemy : public Component {
 public:
  static constexpr const char* UI_ASSET_NAME = "UISkeletonEnemy{0}";

  /// They appear together, once all have loaded.
  Task<> SetData(std::vector<std::string> lstEnemyKey);
  Task<Ref<SceneObject>> GetSkeleton(std::string enemyID);
  void ResetListSkeletons();
  void SetSkeletonScale(const std::map<int, float>& enemyScale);
  /// Side by side, and together as large as the rectangle has room for.
  void LineUp();

 private:
  std::map<std::string, Ref<SceneObject>> _skeletons;
  CancelSource loading;
};
