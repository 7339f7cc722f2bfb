#pragma once

#include <memory>
#include <vector>

#include "platform/ui/recycling_list.h"
#include "ui/framework/windows/ui_base_tab_content.h"

class BaseButton;
class Button;
class BundleRuntime;
class IAPController;
class Image;
class Label;
class UIListBaseItem;
class UINoti;
class UITimeRemain;

/// An offer in the shop, with the bell that marks it as seen. Each offer has a template of its own.
class UIShopBestDealItem : public ListCell {
 public:
  void SetData(std::shared_ptr<BundleRuntime> offer);
  void OnCreate() override;

 private:
  void Buy();
  void TurnOffNoti();

  std::vector<Ref<Image>> background;
  std::vector<Ref<Image>> icons;
  std::vector<Ref<Label>> textTitles;
  Ref<Label> textLimit;
  Ref<Label> textProfit;
  Ref<UIListBaseItem> ListBaseItem;
  Ref<UIListBaseItem> ListBaseItemLong;  // for four rewards or more
  Ref<UITimeRemain> TimeRemain;
  Ref<Label> textPrice;
  Ref<Button> buttonTurnOffNoti;
  Ref<BaseButton> buttonClick;
  Ref<UINoti> noti;
  FIELDS(UIShopBestDealItem, background, icons, textTitles, textLimit, textProfit, ListBaseItem, ListBaseItemLong,
         TimeRemain, textPrice, buttonTurnOffNoti, buttonClick, noti)

  std::shared_ptr<BundleRuntime> data;
  // A second press on the same offer is ignored for a moment.
  int64_t timeClick = 0;
  std::string productIdClick;
};

/// The shop's page of the offers that are on, cheapest first.
class UIShopBestDeal : public UIBaseTabContent, public IListDelegate {
 public:
  Task<> Refresh() override;
  Task<> OnRefresh() override { return Refresh(); }
  void Inject(Scope& scope) override;

  int GetNumberOfCells(RecyclingList&) override { return static_cast<int>(datas.size()); }
  float GetCellViewSize(RecyclingList&, int) override { return 560; }
  Task<Ref<ListCell>> GetCellView(Ref<RecyclingList> list, int dataIndex) override;

 private:
  Ref<RecyclingList> scrollRect;
  Ref<SceneObject> empty;
  FIELDS(UIShopBestDeal, scrollRect, empty)

  std::vector<std::shared_ptr<BundleRuntime>> datas;
  Ref<IAPController> iapController;
};
