#pragma once

#include <functional>

#include "combat/boons/boon_view.h"
#include "platform/core/task.h"
#include "platform/data/fields.h"
#include "platform/scene/component.h"
#include "platform/ui/back_key.h"

class Button;
class Image;
class Label;
class ScrollView;
class SizeFitter;

/// The tile of one boon that the hero holds.
class UIBoonSelected : public Component {
 public:
  void SetData(BoonViewItemData entry, std::function<void(UIBoonSelected&)> click);

  void OnCreate() override;

  BoonViewItemData data;

 private:
  Ref<Button> buttonClick;
  Ref<Image> icon;
  std::vector<Ref<Image>> bg;
  Ref<SceneObject> goX2;
  Ref<Label> textX2;
  Ref<SceneObject> super;
  Ref<SceneObject> duo;
  Ref<Image> rarityBg;
  Ref<Label> rarityText;
  FIELDS(UIBoonSelected, buttonClick, icon, bg, goX2, textX2, super, duo, rarityBg, rarityText)

  std::function<void(UIBoonSelected&)> onClick;
};

/// A row of such tiles, which scrolls when there are many. A tap on one tells what it does.
class UIListBoon : public Component {
 public:
  void SetData(std::vector<BoonViewItemData> entries);
  /// Hides every tile.
  void RefreshBoons();

  void OnFrame() override;

 private:
  static constexpr float sizeDefault = 1368;

  Ref<Transform> content;
  AssetRef rowTemplate = "UIBoonSelected";
  // These four may be absent.
  Ref<::SizeFitter> SizeFitter;
  Ref<SceneObject> goNext;
  Ref<SceneObject> goPrev;
  Ref<ScrollView> scrollRect;
  FIELDS(UIListBoon, content, rowTemplate, SizeFitter, goNext, goPrev, scrollRect)

  std::vector<Ref<UIBoonSelected>> Boons;
  std::vector<BoonViewItemData> boonDatas;
  bool isShowScrollView = false;
};

/// The panel of a boon popup that unfolds to show what the hero holds already.
class UIBoonCollected : public Component, public IBackKeyHandler {
 public:
  /// Also folds it.
  void SetData(std::vector<BoonViewItemData> entries);
  bool HandleBackKey() override;

  void OnCreate() override;

 private:
  void SetOpen(bool open);

  Ref<Button> buttonCollectedBoon;
  Ref<Button> buttonHideBoon;
  Ref<UIListBoon> ListBoons;
  Ref<SceneObject> goBg;
  Ref<SceneObject> noBoons;
  FIELDS(UIBoonCollected, buttonCollectedBoon, buttonHideBoon, ListBoons, goBg, noBoons)
};
