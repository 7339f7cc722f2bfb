/*
 * Groups the controller's offers by category and shows a menu button for each category that has an
 * offer counting down, as far as there are buttons. Each refresh builds new categories and hands
 * them to the buttons; a press sorts the category and passes the same object to the popup, which
 * may reorder it again. Shared ownership lets an open popup keep its category after the menu has
 * rebuilt its own. The offers inside are the controller's, so their state is common to all.
 */
#include "meta/offers/bundle_groups.h"

#include <algorithm>

#include "config/core/localize_utils.h"
#include "domain/messages/menu_messages.h"
#include "domain/player/player_data.h"
#include "domain/records/analytics_record.h"
#include "domain/records/shop_record.h"
#include "foundation/helpers/app_scope.h"
#include "meta/shop/bundle_runtime.h"
#include "meta/shop/iap_controller.h"
#include "platform/core/bus.h"
#include "platform/core/scope.h"
#include "platform/ui/image.h"
#include "platform/ui/label.h"
#include "ui/framework/badges/ui_noti.h"
#include "ui/framework/icons/sprites.h"
#include "ui/framework/menu_gallery.h"
#include "ui/framework/navigation/screen_navigator.h"

REGISTER_COMPONENT(UIButtonBundleGroup)
REGISTER_COMPONENT(UIButtonBundleGroupMainMenu)

namespace {

constexpr const char* kNamePrefix = "bundle_group_";

// Gives the holder, not the record: the arrow reaches the record's data, while Save is called on
// the holder itself.
auto& Statistics() { return PlayerData::Manager().AnalyticsRoamingData; }

/// An offer that has ended or was bought may have time left all the same.
bool IsCountingDown(const std::shared_ptr<BundleRuntime>& offer) {
  return offer->GetTimeRemain() > 0 && offer->CanShowBundle();
}

int MoveToFront(std::vector<std::shared_ptr<BundleRuntime>>& offers, auto matches) {
  // Matching offers move to the front and both parts keep their inner order. The returned range is
  // the part that doesn't match, so its start is the number of matches: if only B and C match in A
  // B C D, the result is B C A D and 2.
  const auto rest = std::ranges::stable_partition(offers, matches);
  return static_cast<int>(rest.begin() - offers.begin());
}

}  // namespace

// Uses the same test as SortCountingDown, so it is true just when that would return more than 0.
bool BundleCategoryDatas::HasContent() const { return std::ranges::any_of(bundles, IsCountingDown); }

// Wider than SortCountingDown: an offer with no time left still counts if it can show.
int BundleCategoryDatas::SortShown() {
  return MoveToFront(bundles, [](const auto& offer) { return offer->CanShowBundle(); });
}

int BundleCategoryDatas::SortCountingDown() { return MoveToFront(bundles, IsCountingDown); }

void UIButtonBundleGroup::SetData(std::shared_ptr<BundleCategoryDatas> category) {
  data = std::move(category);
  // One name serves as the key of the text and as the name of the sprite, so a new category needs
  // both.
  const std::string name = kNamePrefix + EnumLowerName(data->id);
  // The badge identifies the category by its number.
  m_Noti->SetData(static_cast<int>(data->id));
  m_NameGroupTxt->SetText(LocalizeUtils::GetLocalizeShop(name));
  Utils::ShowSprite(m_SpriteIcon, Utils::GetSpriteAtlasMainMenu(name)).Forget();
}

void UIButtonBundleGroup::OnClicked() {
  // The latest triggered offer comes first: triggers 100, 300, 200 become 300, 200, 100. The
  // popups' own sorting is stable, so this order survives among the offers they show.
  std::ranges::stable_sort(data->bundles, std::ranges::greater(),
                           [](const auto& offer) { return offer->UserData().timeTrigger; });
  ScreenNavigator::ContainerManager()->LoadModalAsync("PopupGroupBundleScrolling", {data}).Forget();
  BundleCategoryStatistics& category = Statistics()->GetBundleCategoryStatistics(data->id);
  // Only the first press on a new category changes the record and saves it.
  if (!category.isNew) return;
  category.SetNew(false);
  Statistics().Save();
}

void UIButtonBundleGroupMainMenu::Inject(Scope& scope) { iapController = scope.Resolve<IAPController>(); }

Task<> UIButtonBundleGroupMainMenu::OnRefresh() {
  // Built from scratch, so offers that left the controller disappear as well. Categories stand in
  // the order in which their first offer appears.
  m_Categories.clear();
  for (const auto& offer : iapController->BundleRuntimes) {
    const BundleCategory id = offer->Config()->bundleGroup;
    if (id == BundleCategory::None) continue;
    auto category = std::ranges::find(m_Categories, id, [](const auto& known) { return known->id; });
    if (category == m_Categories.end()) {
      // insert returns the place of the new category, so the line after this block works for a
      // found and a new one alike. Offers of Key, None and Key give one category with two offers.
      category = m_Categories.insert(category, std::make_shared<BundleCategoryDatas>(id));
    }
    (*category)->bundles.push_back(offer);
  }
  for (size_t i = 0; i < m_AllButtons.size(); ++i) {
    // Button i belongs to category i, and one without content leaves a gap instead of moving the
    // others up: if only the second of two categories counts down, only the second button shows.
    // Surplus buttons are hidden, and categories beyond the last button aren't shown.
    const bool hasContent = i < m_Categories.size() && m_Categories[i]->HasContent();
    // The button's parent is switched, which hides everything around the button with it.
    m_AllButtons[i]->GetTransform().Parent()->Owner().SetActive(hasContent);
    if (hasContent) m_AllButtons[i]->SetData(m_Categories[i]);
  }
  return {};
}

GALLERY(BundleGroup) {
  // A function rather than ready arguments, so the records are set and the category is gathered
  // when it is called.
  const auto keySale = [] {
    PlayerData::Manager().AnalyticsRoamingData->openChestGold = 30;
    PlayerData::Manager().AnalyticsRoamingData->openChestHero = 20;
    const Ref<IAPController> offers = Global<AppScope>().scope->Resolve<IAPController>();
    offers->CheckConditionBundle();
    const auto keys = std::make_shared<BundleCategoryDatas>(BundleCategory::Key);
    std::ranges::copy_if(offers->BundleRuntimes, std::back_inserter(keys->bundles),
                         [](const auto& offer) { return offer->Config()->bundleGroup == BundleCategory::Key; });
    return Args{keys};
  };
  for (const char* window : {"PopupGroupBundleScrolling", "PopupGroupBundle", "PopupGroupBundleScrolling 1"}) {
    AddOverMenu(gallery, std::string("offers/") + window, window, keySale);
  }
  AddInMenu(gallery, "MainMenu_sales", [](Playtest&) {
    PlayerData::Manager().AnalyticsRoamingData->openChestGold = 30;
    PlayerData::Manager().AnalyticsRoamingData->roomStatistics.push_back(
        {.roomIdentifier = {.WorldId = 1}, .loseCount = 3});
    const Ref<IAPController> offers = Global<AppScope>().scope->Resolve<IAPController>();
    offers->GetBundleRuntime<BundleRuntime>("bundle_stamina")->CheckAndResetSaveData();
    for (const char* offer : {"bundle_keys", "bundle_second_wind", "bundle_stamina"}) {
      PlayerData::Manager().ShopRoammingData->GetBundleUserData(offer).isFirstShowPopup = true;
    }
    // Sent last, so that the menu refreshes with the records set above.
    Bus::Publish(OnRefreshMainMenu{});
  });
}
