// The common windows in `playtest --gallery`.

#include "config/core/localize_utils.h"
#include "platform/core/global.h"
#include "ui/framework/features/popup_unlock_feature.h"
#include "ui/framework/gallery_support.h"
#include "ui/framework/menu_gallery.h"
#include "ui/framework/popups/popup_force_update.h"
#include "ui/framework/popups/popup_item_select_data.h"
#include "ui/framework/popups/popup_loading_process.h"
#include "ui/framework/popups/popup_machine_wheel.h"
#include "ui/framework/popups/popup_yes_no_data.h"
#include "ui/framework/popups/reward_popups.h"

namespace {

using LocalizeUtils::GetLocalizeCommon;

// A prize for show: its claim is empty, so winning it gives nothing.
struct SamplePrize : IWheelItem {
  SamplePrize(const char* icon, int amount) : icon(icon) { quantity = amount; }
  Task<Sprite> GetIcon() override { return Completed(Sprite::Get(icon)); }
  void Claim() override {}

  // A bare pointer, so the text must outlive the prize, as a literal does.
  const char* icon;
};

// Six prizes, three kinds in two sizes: 200, 10 and 1, then 1000, 50 and 5.
Args SampleWheel() {
  PopupMachineWheelData wheel;
  for (const int factor : {1, 5}) {
    wheel._wheelDatas.push_back(std::make_shared<SamplePrize>("icon:two-coins|gold", 200 * factor));
    wheel._wheelDatas.push_back(std::make_shared<SamplePrize>("icon:cut-diamond|cold", 10 * factor));
    wheel._wheelDatas.push_back(std::make_shared<SamplePrize>("icon:health-potion|health", factor));
  }
  return {wheel};
}

// Four item types in one list, with amounts from 1 to 15000, so that short and long numbers are
// seen side by side.
ItemList SampleRewards() {
  return {MakeItem(ItemType::Gem, 120), MakeItem(ItemType::Coin, 15000), MakeItem(ItemType::HeroShard, 10, 1),
          std::make_shared<BaseItem>(40001, 1, ItemType::Equipment, 3)};
}

}  // namespace

// Arguments come from functions, so what they read, such as a localized text, is fetched when one
// is called and not when it is passed.
GALLERY(CommonWindows) {
  for (const char* key : {"ScreenLoading", "LoadingIndicator", "FadeTransitionActivity", "PopupInAppReview"}) {
    gallery.AddWindow(key);
  }
  // AddWindow returns the new entry, so its settling time can be set on the spot.
  gallery.AddWindow("ScreenMiniLoading").settleSeconds = 6;
  gallery.AddWindow("toast_message", [] { return Args{GetLocalizeCommon("connect_internet")}; });
  gallery.AddWindow("ToastLevelUp", [] { return Args{12}; });
  gallery.AddWindow("PopupForceUpdate", [] { return Args{GameVersionRemote{.version = "1.2.0"}}; });
  gallery.AddWindow("PopupNoticeBanUser", [] { return Args{"3f2504e0-4f89-41d3-9a0c-0305e82c3301", 100}; });
  // Both callbacks are empty functions rather than null, so either can be called.
  gallery.AddWindow("PopupActivityYesNo", [] {
    return Args{PopupYesNoData(GetLocalizeCommon("abandon"), GetLocalizeCommon("abandon_desc"), [] {}, [] {}), true, 0};
  });
  // The task's source is not completed here, so the window has a process that is still under way.
  gallery.AddWindow("PopupLoadingProcess",
                    [] { return Args{PopupLoadingProcessData{Global<TaskSource<ResponsePtr>>().GetTask()}}; });
  gallery.AddWindow("PopupMachineWheel", SampleWheel);
}

GALLERY(RewardPopups) {
  // These four take the same arguments: the items, a null, an empty text and a sentence.
  for (const char* key : {"PopupRewardItem", "PopupUseItem", "PopupGiftcodeInfo", "PopupOpenBox"}) {
    AddOverMenu(gallery, key, key,
                [] { return Args{SampleRewards(), nullptr, "", GetLocalizeCommon("you_have_received")}; });
  }
  AddOverMenu(gallery, "PopupConfirmReward", "PopupConfirmReward",
              [] { return Args{PopupConfirmRewardData{.rewards = SampleRewards()}}; });
  AddOverMenu(gallery, "PopupItemSelect", "PopupItemSelect", [] {
    return Args{PopupItemSelectData{.dataInput = MakeItem(ItemType::ItemSelect, 1, 2), .CanClaim = true}};
  });
  // Both entries share one window key, so the feature's name is added as a suffix to tell them
  // apart. The function copies `feature`, which is gone once the loop moves on.
  for (const EFeature feature : {EFeature::Mastery, EFeature::Battle_Pass}) {
    GalleryWithTables::AddWindow(
        gallery, "PopupUnlockFeature", [=] { return Args{PopupUnlockFeatureData{{FeatureIconData{feature}}}}; },
        "_" + EnumName(feature));
  }
}
