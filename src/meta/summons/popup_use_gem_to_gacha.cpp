#include "config/core/localize_utils.h"
#include "platform/ui/label.h"
#include "ui/framework/buttons/base_button.h"
#include "ui/framework/buttons/price.h"
#include "ui/framework/windows/base_popup.h"

/// Asks before gems are spent on a summon. Arguments: the price, what to do on a yes, and perhaps how many it opens.
class PopupUseGemToGacha : public BasePopup {
 public:
  void OnCreate() override {
    BasePopup::OnCreate();
    buttonYes->AddListener(this, [this] {
      Close([yes = _onClickYes] {
        if (yes) yes();
      });
    });
  }

  Task<> Initialize(Args args) override {
    args.Read(_price, _onClickYes);
    number = args.GetOr<int>(2, 1);
    textOpen->SetText(LocalizeUtils::GetLocalizeCommon("open_format", {number}));
    ShowPrice(textPrice, MakeItem(ItemType::Gem, _price));
    return BasePopup::Initialize(args);
  }

 private:
  Ref<BaseButton> buttonYes;
  Ref<Label> textOpen;
  Ref<Label> textPrice;
  FIELDS(PopupUseGemToGacha, buttonYes, textOpen, textPrice)

  int number = 1;
  int64_t _price = 0;
  std::function<void()> _onClickYes;
};

REGISTER_COMPONENT(PopupUseGemToGacha)
