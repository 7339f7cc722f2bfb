#pragma once

#include "platform/ui/recycling_list.h"

class Button;
class IAPController;
class Image;
class Label;
class UIListBaseItem;
class UITimeRemain;
enum class TimeRemainFormatType;

/// How an offer advertises its bonus, in percent.
std::string OfferProfit(const std::string& profit);
/// Counts an offer down, if it runs out, and has the shop's windows refreshed at its end.
void ShowOfferTime(const Ref<UITimeRemain>& view, int64_t seconds, TimeRemainFormatType format);

/// One offer with everything in it, and the button that buys it. Each offer has a template of its own.
class UIBundle : public ListCell {
 public:
  /// With a `sourceAnalytic`, the showing is reported.
  void SetData(std::string shownProduct, const std::string& sourceAnalytic = {});
  const std::string& ProductID() const { return productId; }
  void HandleOnClickButtonIAP();
  /// Shows the view's own close button, for a popup that has none.
  void SetActiveButtonClose(bool isActive);

  void Inject(Scope& scope) override;
  void OnCreate() override;

 private:
  void Show(const std::string& sourceAnalytic);
  /// Gear shows its number too, once its view has loaded.
  Task<> ShowGearQuantities();

  Ref<Label> textProfit;
  Ref<Label> textTitle;
  Ref<Label> textDesc;
  Ref<UITimeRemain> TimeRemain;
  Ref<UIListBaseItem> ListBaseItem;
  Ref<Button> buttonIAP;
  Ref<Label> textPrice;
  Ref<Label> textOnce;
  Ref<Image> icon;  // none in a template with a picture
  Ref<Button> buttonClose;
  FIELDS(UIBundle, textProfit, textTitle, textDesc, TimeRemain, ListBaseItem, buttonIAP, textPrice, textOnce, icon,
         buttonClose)

  std::string productId;
  Ref<IAPController> iapController;
};
