#pragma once

#include "combat/boons/boon.h"
#include "meta/worlds/map_unlock_data.h"
#include "platform/math/curve.h"
#include "ui/framework/windows/base_popup.h"

class FigureGraphic;
class Image;
class Label;

/// The icon of a boon that a world brings. A tap tells what it does.
class UIBoonUnlocked : public Component {
 public:
  void SetData(BoonPtr shown);

  void OnCreate() override;

 private:
  Ref<Image> icon;
  Ref<Button> button;
  Ref<Label> title;  // none where many stand in a row
  FIELDS(UIBoonUnlocked, icon, button, title)

  BoonPtr boon;
};

/// Boons that grow in one after another.
class UIListBoonUnlocked : public Component {
 public:
  /// Ends when the last has grown. Boons without a slot are left out.
  Task<> SetData(BoonList boons);

 private:
  std::vector<Ref<UIBoonUnlocked>> boonUnlocked;
  float timeDelayScale = 0.05f;
  float timeScale = 0.2f;
  Curve curveScale = Curve::Linear();
  FIELDS(UIListBoonUnlocked, boonUnlocked, timeDelayScale, timeScale, curveScale)
};

/// Presents a world that has just opened, and cannot be left until it has. Its argument is a `MapUnlockData`.
class PopupNewMap : public BasePopup {
 public:
  Task<> Initialize(Args args) override;
  void DidPopExit(Args args) override;

 private:
  Task<> SetUI();
  void ShowWorld();
  Task<> ShowBoons();

  Ref<Image> m_Glow;
  std::vector<Ref<Image>> m_MapIcons;
  Ref<Label> m_MapName;
  Ref<UIListBoonUnlocked> m_BoonUnlocked;    // one row
  Ref<UIListBoonUnlocked> m_BoonUnlocked_2;  // for more than fit in one
  float delaySpawnBoon = 0;
  Ref<FigureGraphic> m_MapSkeleton;
  FIELDS(PopupNewMap, m_Glow, m_MapIcons, m_MapName, m_BoonUnlocked, m_BoonUnlocked_2, delaySpawnBoon, m_MapSkeleton)

  MapUnlockData data;
};
