/*
 * Registers gallery entries that open the operator screens and popups in set states. Four of them
 * open ScreenOperator and steer it with a tap script; two popups get their arguments from lambdas.
 */
#include "domain/player/player_data.h"
#include "ui/framework/menu_gallery.h"

GALLERY(Operators) {
  AddOverMenu(gallery, "ScreenOperator", "ScreenOperator", {}, "tap BanUser");
  AddOverMenu(gallery, "ScreenOperatorGiftCodes", "ScreenOperator", {}, "tap Tabs/2 \n tap AddAllUnlock \n wait 1");
  AddOverMenu(gallery, "ScreenOperatorBans", "ScreenOperator", {}, "tap Tabs/3");
  AddOverMenu(gallery, "ScreenOperatorReports", "ScreenOperator", {}, "tap Tabs/4");
  AddOverMenu(gallery, "ScreenAdminLiveops", "ScreenAdminLiveops");
  AddOverMenu(gallery, "PopupOperatorGiftcodeReceivedInfo", "PopupOperatorGiftcodeReceivedInfo", [] {
    return Args{std::string("WELCOME"), std::vector<std::string>{"7F3A90C251B0E7D4", "51B0E7D47F3A90C2"}};
  });
  // The store is built when the lambda runs, not at registration, and becomes argument 0.
  AddOverMenu(gallery, "PopupOperatorUserInfoView", "PopupOperatorUserInfoView", [] {
    const auto store = std::make_shared<PlayerData>();
    store->Initialize(false);
    return Args{store};
  });
}
