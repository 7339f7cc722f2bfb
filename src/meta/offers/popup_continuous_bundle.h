#pragma once

#include "platform/draw/sprite.h"
#include "ui/framework/windows/base_popup.h"

class BaseButton;
class ButtonAds;
class ContinuousBundleController;
class ContinuousBundleLevelController;
class IAPController;
class Image;
class Label;
class UIListBaseItem;
class UITimeRemain;

/// A step of a trail.
class UIContinuousBundle : public Component {
 public:
  void SetData(int index, std::shared_ptr<ContinuousBundleLevelController> level);
  void Inject(Scope& scope) override;
  void OnCreate() override;

 private:
  void WatchAd();

  Ref<Image> background;
  std::vector<Sprite> backgroundSprites;  // by kind of price
  Ref<Label> title;
  Ref<UIListBaseItem> listBaseItem;
  Ref<BaseButton> buttonBuyFree;
  Ref<BaseButton> buttonBuyIAP;
  Ref<ButtonAds> buttonAds;
  Ref<SceneObject> goLock;
  std::vector<Ref<SceneObject>> goArrows;  // by direction
  std::vector<Ref<SceneObject>> goNoti;
  FIELDS(UIContinuousBundle, background, backgroundSprites, title, listBaseItem, buttonBuyFree, buttonBuyIAP, buttonAds,
         goLock, goArrows, goNoti)

  std::shared_ptr<ContinuousBundleLevelController> levelController;
  Ref<IGameData> gameData;
};

/// The trails that are on show, one to a page. Its optional argument is the one to begin with, which then counts as
/// introduced in this season.
class PopupContinuousBundle : public BasePopup {
 public:
  Task<> Initialize(Args args) override;
  /// Closes at once when no trail is on show any more.
  void DidPushEnter(Args args) override;
  void Inject(Scope& scope) override;
  void OnCreate() override;

 private:
  void Step(int pages);
  void Refresh();

  Ref<Label> title;
  Ref<Label> textProfit;
  Ref<Button> buttonLeft;
  Ref<Button> buttonRight;
  std::vector<Ref<UIContinuousBundle>> bundles;
  std::vector<Ref<SceneObject>> goNodes;  // the pages' dots; the first child marks the open one
  Ref<UITimeRemain> timeRemain;
  FIELDS(PopupContinuousBundle, title, textProfit, buttonLeft, buttonRight, bundles, goNodes, timeRemain)

  std::vector<std::shared_ptr<ContinuousBundleController>> pages;
  int page = 0;
  Subscription onClaim;
  Ref<IAPController> iapController;
};
