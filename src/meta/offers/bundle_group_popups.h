#pragma once

#include "platform/ui/recycling_list.h"
#include "ui/framework/windows/base_popup.h"

class BaseButton;
class Image;
class Label;
class SimplePagination;
class UIBundle;
class UIListBaseItem;
struct BundleCategoryDatas;
struct BundleConfigItem;

/// The base of the popups that show the offers of one category, which is their argument.
class BundleGroupPopup : public BasePopup {
 public:
  Task<> Initialize(Args args) override;
  void OnCreate() override;

 protected:
  /// At each opening, after every purchase, and when an offer ends.
  virtual void Restart() = 0;

  std::shared_ptr<BundleCategoryDatas> bundleDatas;
};

/// One view, and a button for each offer.
class PopupBundleGroup : public BundleGroupPopup {
 public:
  void OnCreate() override;

 private:
  void Restart() override;
  void Refresh();

  Ref<UIBundle> content;
  std::vector<Ref<BaseButton>> buttonBundles;
  FIELDS(PopupBundleGroup, content, buttonBundles)

  int selectBundle = 0;
};

/// A list of views, side by side.
class PopupBundleGroupScrolling : public BundleGroupPopup, public IListDelegate {
 public:
  int GetNumberOfCells(RecyclingList&) override { return bundleCount; }
  float GetCellViewSize(RecyclingList&, int) override;
  Task<Ref<ListCell>> GetCellView(Ref<RecyclingList> list, int dataIndex) override;

 private:
  void Restart() override;

  Ref<UIBundle> contentPrefab;
  Ref<RecyclingList> scroller;  // snaps with a "SnapEventEnhancedScrollerSupport"
  Ref<SceneObject> empty;
  FIELDS(PopupBundleGroupScrolling, contentPrefab, scroller, empty)

  int bundleCount = 0;
};

/// One view at a time, to be paged through. Each offer has its own.
class PopupBundleGroupScrollingNew : public BundleGroupPopup {
 public:
  void OnCreate() override;
  void Inject(Scope& scope) override;

 private:
  void Restart() override;
  void Step(int bundles);
  Task<> Refresh();
  Task<> ShowBundle(int index);
  Task<Ref<UIBundle>> GetView(const BundleConfigItem* offer);

  Ref<Transform> contentPlacement;
  Ref<Transform> reusePlacement;  // of the views that are not shown
  Ref<SimplePagination> pagination;
  Ref<SceneObject> empty;
  Ref<Button> prevButton;
  Ref<Button> nextButton;
  FIELDS(PopupBundleGroupScrollingNew, contentPlacement, reusePlacement, pagination, empty, prevButton, nextButton)

  Ref<UIBundle> currentBundle;
  std::vector<Ref<UIBundle>> inActiveBundle;  // every view that was built
  int selectBundle = 0;
  int bundleCount = 0;
  int requests = 0;  // views that were asked for
  bool isNextClickForAnalytics = false;
  Ref<Scope> resolver;
};

/// An offer as a plain list of what is in it.
class UIBundleGroupContent : public Component {
 public:
  void SetUp(const BundleConfigItem& offer);
  void OnCreate() override;

 private:
  Ref<UIListBaseItem> m_ListRewards;
  Ref<BaseButton> m_IAPButton;
  Ref<Label> m_TitleTxt;
  Ref<Label> m_DescTxt;
  Ref<Image> m_IconImg;
  FIELDS(UIBundleGroupContent, m_ListRewards, m_IAPButton, m_TitleTxt, m_DescTxt, m_IconImg)

  std::string product;
};
