/*
 * Shows a yes button that closes the popup and passes on the action given as its argument.
 */
#include "platform/ui/button.h"
#include "ui/framework/menu_gallery.h"
#include "ui/framework/windows/base_popup.h"

/// Asks before an ad is shown. Argument: what to do on a yes.
class PopupConfirmWatchAds : public BasePopup {
 public:
  void OnStart() override {
    // The action is looked up at the click, not when subscribing, so Initialize may set it after
    // OnStart has run.
    buttonYes->onClick.Subscribe(this, [this] { Close(_onClick); });
  }

  Task<> Initialize(Args args) override {
    // Takes the action out before the base class gets the arguments.
    args.Read(_onClick);
    return BasePopup::Initialize(args);
  }

 private:
  Ref<Button> buttonYes;
  FIELDS(PopupConfirmWatchAds, buttonYes)
  std::function<void()> _onClick;
};

REGISTER_COMPONENT(PopupConfirmWatchAds)

GALLERY(ConfirmWatchAds) {
  AddOverMenu(gallery, "PopupConfirmWatchAds", "PopupConfirmWatchAds",
              [] { return Args{std::function<void()>([] {})}; });
}
