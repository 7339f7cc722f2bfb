/*
 * Opens the popup of the first purchase, in the variant that the remote config picks, and defines
 * when the menu entries for it and for the starter pack are shown.
 */
#include "app/remote_records.h"
#include "domain/player/player_data.h"
#include "domain/records/shop_record.h"
#include "domain/records/starter_pack_record.h"
#include "platform/text/format.h"
#include "ui/framework/menu/open_window_button.h"
#include "ui/framework/navigation/screen_navigator.h"

namespace {

/// Which of its gifts the first purchase brings.
struct FirstPurchaseValueConfig {
  int fp_rewards = 0;
  FIELDS(FirstPurchaseValueConfig, fp_rewards)
};

// A missing record and one that cannot be parsed both give 0, so the button still opens a popup.
int GiftOf(const IRemoteConfigService& service) {
  try {
    return ReadRemoteRecord<FirstPurchaseValueConfig>(service, "ab_first_purchase")
        .value_or(FirstPurchaseValueConfig())
        .fp_rewards;
  } catch (const JsonError&) {
    return 0;
  }
}

const MenuEntryRule kFirstPurchase{
    "FirstPurchase", [](Scope&) { return !PlayerData::Manager().ShopRoammingData->isClaimFirstPurchase; }};
const MenuEntryRule kStarterPack{"StarterPack", [](Scope&) {
                                   StarterPackRoammingData& packs = *PlayerData::Manager().StarterPackRoammingData;
                                   // Expiry is asked only when the selected version is not
                                   // negative.
                                   return packs.VersionSelectedPack >= 0 && !packs.IsExpired();
                                 }};

}  // namespace

/// Opens the popup of the first purchase's gift.
class FirstPurchaseButton : public OpenWindowButton {
 protected:
  Task<> Open() override {
    const int gift = GiftOf(*scope->Resolve<IRemoteConfigService>());
    // There are two popups, but the gift is passed on unchanged: a gift of 3 opens
    // PopupFirstPurchase_AB_1 with 3.
    return ScreenNavigator::ContainerManager()->LoadModalAsync(Format("PopupFirstPurchase_AB_{0}", gift == 0 ? 0 : 1),
                                                               {gift});
  }

 private:
  FIELDS(FirstPurchaseButton)
};

REGISTER_COMPONENT(FirstPurchaseButton)
