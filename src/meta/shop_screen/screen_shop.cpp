/*
 * Shows the shop as a row of tabs and leads players through its tutorials. kShopTabs ties each tab
 * to its page, feature and network needs, and TabSelect holds the open one, which the tab bar, the
 * music and the tutorials go by. Open either switches a screen that exists or loads one, and
 * Initialize then settles which tab it starts on. The tab bar reports clicks to OnClickTab or, for
 * locked tabs, to OnClickFailedTab. Entering tries two tutorials, and leaving runs the caller's
 * callback and resets the tutorial request.
 */
#include "meta/shop_screen/screen_shop.h"

#include <algorithm>

#include "config/core/config_utils.h"
#include "config/tables/feature_unlock_table.h"
#include "domain/messages/app_messages.h"
#include "domain/messages/economy_messages.h"
#include "domain/messages/menu_messages.h"
#include "domain/player/player_data.h"
#include "domain/records/feature_tutorial_record.h"
#include "domain/records/feature_unlock_record.h"
#include "meta/gacha/gacha_tutorials.h"
#include "meta/shop_screen/ui_shop_raw.h"
#include "meta/summons/summon_tabs.h"
#include "platform/core/bus.h"
#include "platform/core/scope.h"
#include "platform/core/wait.h"
#include "platform/ui/scroll_view.h"
#include "services/analytics/analytics_service.h"
#include "services/analytics/button_click.h"
#include "ui/framework/features/feature_checks.h"
#include "ui/framework/features/go_to.h"
#include "ui/framework/navigation/screen_navigator.h"
#include "ui/framework/popup_utility.h"
#include "ui/framework/tabs/tab_bar.h"
#include "ui/framework/tutorials/feature_tutorials.h"
#include "ui/framework/tutorials/tutorial_rules.h"
#include "ui/framework/utils/layout_utils.h"
#include "ui/framework/widgets/show.h"

REGISTER_COMPONENT(ScreenShop)

namespace {

using enum ShopTabType;

constexpr const char* kScreen = "ScreenShop";
constexpr float kTutorialDelay = 0.02f;
constexpr int kSummonTutorialEnd = 10;

struct ShopTab {
  const char* page;
  EFeature feature;
  bool opensOnline;  // the shop does not come back to it without a network
  bool isOnline;     // nor can it be chosen then
  const char* name;
};
// Rows are found by the value of ShopTabType, so both must keep the same order; the assert below
// checks only their number. The alchemist's row shows why there are two network flags: its tab can
// be chosen offline, but reopening the shop on it offline falls back to Raw.
constexpr ShopTab kShopTabs[] = {
    {"UIShopBestDeal.prefab", EFeature::Best_Deal, true, true, ButtonClick::best_deal},
    {"UIShopOffers.prefab", EFeature::Offer, true, true, ButtonClick::offers},
    {"UIGachaEquipment.prefab", EFeature::Equipment_Gacha, false, false, ButtonClick::equipment_chest},
    {"UIShopHeroSummonTab.prefab", EFeature::Hero_Gacha, false, false, ButtonClick::hero_summon},
    {"UIArtifactShopTab.prefab", EFeature::Rune, true, false, ButtonClick::alchemist},
    {"UIShopRuneOffers.prefab", EFeature::Rune, true, true, ButtonClick::rune_offer},
    {"UIShopRaw.prefab", EFeature::None, false, false, ButtonClick::currency_shop}};

static_assert(std::size(kShopTabs) == static_cast<int>(Raw) + 1, "each tab needs its row");

// An index out of range lands on the nearest tab: -1 gives the first row, and 9 gives Raw, which
// is 6.
const ShopTab& Tab(int index) { return kShopTabs[std::clamp(index, 0, static_cast<int>(Raw))]; }
const ShopTab& Tab(ShopTabType type) { return Tab(static_cast<int>(type)); }

bool HasNetwork(bool showNoti = false) { return PopupUtility::ConnectInternet(showNoti, true); }

// A feature without a row in the unlock table counts as switched off. Whether the player has
// unlocked it is a separate question, which IsUnlockedFeature answers.
bool IsActive(const ShopTab& tab) {
  if (tab.feature == EFeature::None) return true;
  const auto* feature = ConfigUtils::GetDatabase<FeatureUnlockScriptableObject>()->GetFeatureRequirement(tab.feature);
  return feature && feature->is_active;
}

// Without a tab, a new screen opens on the one that Initialize picks, and an existing one stays
// where it is.
GotoTarget ToShop(GotoType type, std::optional<ShopTabType> tab = {}) {
  return {.type = type, .feature = EFeature::Shop, .open = [tab](int, Arg) { return ScreenShop::Open(tab); }};
}

Task<> OpenAlchemist(int summon) {
  co_await ScreenShop::Open(Alchemist);
  const Ref<ScreenShop> shop = ScreenNavigator::ContainerManager()->GetScreen<ScreenShop>();
  // The screen may be missing or have fallen back to Raw, and then there is no alchemist page to
  // scroll.
  if (!shop || shop->TabType() != Alchemist) co_return;
  const Ref<UIBaseTabContent> page = co_await shop->GetTabContent(static_cast<int>(Alchemist));
  page.As<UIArtifactShopTab>()->ScrollTo(summon);
}

GotoTarget ToAlchemist(GotoType type, EFeature feature, int summon) {
  return {.type = type, .feature = feature, .open = [summon](int, Arg) { return OpenAlchemist(summon); }};
}

// Runes and artifacts lead to the same page and differ in the summon it scrolls to, 0 or 1.
const GotoTargets kTargets{ToShop(GotoType::Shop),
                           ToShop(GotoType::ShopRaw, Raw),
                           ToShop(GotoType::ShopOffer, Offers),
                           ToShop(GotoType::ShopLimitBundle, BestDeal),
                           ToShop(GotoType::ShopGachaEquipment, EquipmentBox),
                           ToShop(GotoType::ShopGachaHero, HeroBox),
                           ToAlchemist(GotoType::ShopGachaRune, EFeature::Shop, 0),
                           ToAlchemist(GotoType::ShopGachaArtifact, EFeature::Artifact, 1)};

}  // namespace

EFeature ShopTabTypeExtensions::ParseToFeature(ShopTabType type) { return Tab(type).feature; }

bool ShopTabTypeExtensions::IsUnlockedFeature(ShopTabType type) {
  const EFeature feature = ParseToFeature(type);
  return feature == EFeature::None || PlayerData::Manager().FeatureUnlockRoamingData->FeatureIsUnlocked(feature);
}

Task<> ScreenShop::Open(std::optional<ShopTabType> tab) {
  const Ref<WindowContainerManager> windows = ScreenNavigator::ContainerManager();
  if (const Ref<ScreenShop> shop = windows->GetScreen<ScreenShop>()) {
    if (tab) shop->OnClickTab(*tab);
    return {};
  }
  // It is kept, with its pages and the tab that was open.
  return windows->LoadScreenAsync({kScreen, true, true, PoolingPolicy::EnablePooling}, tab ? Args{*tab} : Args());
}

void ScreenShop::Inject(Scope& scope) {
  BaseLoadingMenu::Inject(scope);
  sFeatureTut = scope.Resolve<IFeatureTutorialService>();
}

void ScreenShop::OnStart() {
  BaseLoadingMenu::OnStart();
  // A hidden screen can skip these messages, because Initialize refreshes it when it opens again.
  const auto refreshIfOpen = [this] {
    if (IsActiveAndEnabled()) Refresh().Forget();
  };
  Bus::Subscribe<RefreshScreenShop>(this, refreshIfOpen);
  Bus::Subscribe<AfterBuyIAPComplete>(this, refreshIfOpen);
  Bus::Subscribe<NewDay>(this, refreshIfOpen);
}

// A tab from the arguments wins. Without one, the first opening goes to Raw and later ones to the
// tab left open, if ValidateTabType lets it stay. A tab that is switched off in the table becomes
// Raw in the end. Note that isFirstShow is true once the screen has been shown.
Task<> ScreenShop::Initialize(Args args) {
  ShopTabType tab = ValidateTabType();
  if (!args.Empty()) {
    tab = args.Get<ShopTabType>(0);
    _onClose = args.GetOr<std::function<void()>>(1, {});
  } else if (!isFirstShow) {
    tab = Raw;
  }
  isFirstShow = true;
  TabSelect = static_cast<int>(IsActive(Tab(tab)) ? tab : Raw);
  Refresh().Forget();
  // The row scrolls in proportion to the tab's index: of seven tabs, Raw gets 6 / 7, about 0.86.
  scrollrect->SetNormalizedOffset({0, static_cast<float>(TabSelect) / std::size(kShopTabs)});
  return BaseLoadingMenu::Initialize(args);
}

// Besides giving the tab, it moves TabSelect itself to Raw when the kept tab needs a network that
// is missing.
ShopTabType ScreenShop::ValidateTabType() {
  if (Tab(TabSelect).opensOnline && !HasNetwork()) TabSelect = static_cast<int>(Raw);
  return TabType();
}

Task<> ScreenShop::Refresh() {
  const bool knowsSummons = FeatureTutorialExtension::IsDone(ETutorialCategory::Hero_Gacha);
  canClick.resize(std::size(kShopTabs));
  for (int i = 0; i < std::ssize(kShopTabs); ++i) {
    const auto type = static_cast<ShopTabType>(i);
    const bool isShown = IsActive(Tab(i)) && (knowsSummons || (type != Alchemist && type != RuneOffers));
    // A tab can be shown and still be locked: without a network the rune offers keep their button,
    // with the lock on it.
    canClick[i] = isShown && ShopTabTypeExtensions::IsUnlockedFeature(type) && (!Tab(i).isOnline || HasNetwork());
    ShowPart(ListButtonTab->GetButton(i), isShown);
    ShowState(*ListButtonTab->GetButton(i), "Lock", !canClick[i]);
  }
  ListButtonTab->Init(
      TabSelect, canClick, [this](int tab) { OnClickTab(static_cast<ShopTabType>(tab)); },
      [this](int tab) { OnClickFailedTab(tab); });
  return BaseLoadingMenu::Refresh();
}

std::string ScreenShop::MusicName() const {
  const ShopTabType tab = TabType();
  return tab == EquipmentBox || tab == HeroBox || tab == Alchemist ? "Summons" : kScreen;
}

std::string ScreenShop::GetKey(int index) { return Tab(index).page; }

void ScreenShop::OnClickTab(ShopTabType newTab) {
  // The bar is given the old tab again, since the click is refused and TabSelect has not changed.
  if ((newTab == BestDeal || newTab == Offers) && !HasNetwork(true)) return ListButtonTab->SetData(TabSelect);
  if (newTab != TabType()) {
    // Set before the music and the refresh, as MusicName and Refresh both go by it.
    TabSelect = static_cast<int>(newTab);
    PlayMusic();
    Refresh().Forget();
  }
  // Runs on a repeated click too, so choosing Raw while it is open takes it back to its start.
  if (newTab == Raw) ScrollCurrenciesToStart().Forget();
  ZQAnalyticsService::button_click(ButtonClickCategory::shop, Tab(newTab).name, 0);
}

Task<> ScreenShop::ScrollCurrenciesToStart() {
  const Ref<UIBaseTabContent> page = co_await GetTabContent(static_cast<int>(Raw));
  page.As<UIShopRaw>()->ScrollToStart();
}

void ScreenShop::OnClickFailedTab(int index) const {
  const ShopTab& tab = Tab(index);
  Utils::IsOpen(tab.feature, true);
  if (tab.opensOnline) HasNetwork(true);
}

void ScreenShop::DidPushEnter(Args args) {
  BaseLoadingMenu::DidPushEnter(std::move(args));
  // Loaded ahead without waiting, so that entering the shop is not held up.
  for (const char* result : {"PopupGachaEquipmentListItem", "PopupListGachaItem", "PopupGachaItem"}) {
    ScreenNavigator::ContainerManager()->PreLoadScreenAsync(result).Forget();
  }
  RunTutorial().Forget();
  LeadToSilverChest().Forget();
}

// The flag is cleared as it is read, so the player is led back once for each time step 3 was
// completed.
void ScreenShop::DidPopEnter(Args args) {
  BaseLoadingMenu::DidPopEnter(std::move(args));
  // What the chest held is of use elsewhere.
  if (std::exchange(hasBeenLedToChest, false)) LeadBack(*sFeatureTut, ETutorialCategory::Equipment_Gacha, *this);
}

void ScreenShop::DidPopExit(Args args) {
  BaseLoadingMenu::DidPopExit(std::move(args));
  // Taken out of the field before the call, so that it runs once and a callback that opens the
  // shop again can store a new one.
  if (const auto callback = std::exchange(_onClose, {})) callback();
  sFeatureTut->ResetRequest();
  FeatureTutorialUserData& summons =
      PlayerData::Manager().FeatureTutorialRoamingData->Get(ETutorialCategory::Hero_Gacha);
  // An unfinished tutorial keeps its step; only a finished one is moved to the end and saved.
  if (!summons.isDone) return;
  summons.step = kSummonTutorialEnd;
  summons.SaveData();
}

Task<> ScreenShop::RunTutorial() {
  using enum ETutorialCategory;
  if (FeatureTutorialExtension::IsDone(Hero_Gacha) || TabType() == HeroBox) co_return;
  // A request for this step that is still current is dropped and made again below; otherwise a
  // short wait comes first, tied to the screen being enabled.
  if (sFeatureTut->IsCurrentTut(Hero_Gacha, 1)) {
    sFeatureTut->ResetRequest();
  } else {
    co_await Delay(kTutorialDelay, DisableToken());
  }
  const auto done = [service = sFeatureTut](const TutorialRequest&) { service->ResetRequest(); };
  co_await sFeatureTut->RequestTutorial({{.feature = Hero_Gacha, .step = 1, .view = GetTransform(), .callback = done}})
      .WithCancellation(DestroyToken());
}

// Works in up to three steps. On another tab, step 1 is requested and its callback calls this
// method again. On EquipmentBox, step 2 is shown on the chest page, and its callback asks for step
// 3 at the chest itself. The trigger is checked on each call, so the repeat ends if it no longer
// holds.
Task<> ScreenShop::LeadToSilverChest() {
  using enum ETutorialCategory;
  if (!FeatureTutorialTrigger::IsTrigger(Equipment_Gacha)) co_return;
  sFeatureTut->ResetRequest();
  if (TabType() != EquipmentBox) {
    const auto goOn = [self = Ref(this)](const TutorialRequest&) {
      if (self) self->LeadToSilverChest().Forget();
    };
    co_return co_await sFeatureTut->RequestTutorial(
        {{.feature = Equipment_Gacha, .step = 1, .view = GetTransform(), .callback = goOn}});
  }
  // Step 2 is shown on this page's transform, so the page has to be there first.
  const Ref<UIBaseTabContent> chests = co_await GetTabContent(static_cast<int>(EquipmentBox));
  const auto show = [](const FeatureTutorialStep& step, const TutorialRequest& request) {
    return std::make_shared<FeatureTutorialGachaEquipment_2>(step, request);
  };
  // Set by the callback of step 3; DidPopEnter reads it to lead the player back.
  const auto opened = [self = Ref(this)](const TutorialRequest&) {
    if (self) self->hasBeenLedToChest = true;
  };
  // The lesson is ticked off before step 3 is requested, so it counts as done even if the page is
  // gone and the hand never appears.
  const auto done = [service = sFeatureTut, chests, opened](const TutorialRequest& request) {
    Utils::TickDoneTut(request.feature);
    if (!service || !chests) return;
    // The lesson is learned, but the hand goes on to the button that opens the chest.
    const Ref<Transform> chest = Utils::FindChildByRecursion(chests->GetTransform(), "SilverChest");
    service
        ->RequestTutorial({{.feature = request.feature,
                            .step = 3,
                            .view = chest,
                            .callback = opened,
                            .handSignHorizontal = false,
                            .isSkipTrigger = true}})
        .Forget();
  };
  co_await sFeatureTut->RequestTutorial({{.feature = Equipment_Gacha,
                                          .step = 2,
                                          .view = chests->GetTransform(),
                                          .callback = done,
                                          .funcCreate = show,
                                          .handSignHorizontal = false}});
}
