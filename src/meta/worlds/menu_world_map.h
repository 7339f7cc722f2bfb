#pragma once

#include "platform/draw/sprite.h"
#include "platform/math/vector.h"
#include "ui/framework/windows/ui_base_tab_content.h"

class BaseButton;
class Button;
class FigureGraphic;
class Image;
class Label;
class ProgressBar;

/// The bar that fills through a world, and the chest at its end, which shakes while any world has a goal to claim.
class UIWorldMapChests : public Component {
 public:
  void SetData(int world, float progress);
  void Refresh();

  void OnCreate() override;

 private:
  void OnClickChest();

  Ref<BaseButton> m_Chests;
  Ref<ProgressBar> m_Progress;
  Sprite m_SprChestOpen;
  Sprite m_SprChestClose;
  Vec3 punch{0};  // degrees
  float duration = 1;
  int vibrato = 10;
  float elasticity = 1;
  FIELDS(UIWorldMapChests, m_Chests, m_Progress, m_SprChestOpen, m_SprChestClose, punch, duration, vibrato, elasticity)

  int shownWorld = 0;
  int worldCanClaim = -1;
};

/// The selected world on the main menu: its picture, name and best room, and the arrows to its neighbours.
class UIMenuWorldMap : public Component, public IRefresh {
 public:
  Task<> OnRefresh() override;

  void OnCreate() override;

 private:
  void ShowWorld(int world);
  void ShowComingSoon(int world);
  void TintFor(int world);
  void OnClickButtonSelectWorld();
  void OnClickButtonNextWorld() { Step(1); }
  void OnClickButtonPreviousWorld() { Step(-1); }
  void Step(int worlds);

  std::vector<Ref<Image>> imagesReplaceColor;
  Ref<Label> m_WorldNameTxt;
  Ref<Label> m_RoomNameTxt;
  Ref<FigureGraphic> m_WorldMapSkeleton;
  Ref<Button> m_WorldMapSelectButton;
  Ref<UIWorldMapChests> m_Chests;
  Ref<Button> m_NextWorldButton;
  Ref<Button> m_PreviousWorldButton;
  FIELDS(UIMenuWorldMap, imagesReplaceColor, m_WorldNameTxt, m_RoomNameTxt, m_WorldMapSkeleton, m_WorldMapSelectButton,
         m_Chests, m_NextWorldButton, m_PreviousWorldButton)
};
