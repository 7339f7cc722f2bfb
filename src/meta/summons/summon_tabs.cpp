/*
 * Refreshes the shop's summon pages and hides the choices that the player cannot use yet or whose
 * event is over. A change of currency or of the selected choice leads to Refresh, which passes the
 * call on to the boxes and settles which choices show through ShowChoice. The equipment page also
 * builds a banner for an event set when it first needs one. There a toggle and its page must share
 * one index, as ShowChoice and the tabs address them by number.
 */
#include "meta/summons/summon_tabs.h"

#include <algorithm>

#include "domain/messages/economy_messages.h"
#include "domain/player/player_data.h"
#include "domain/records/feature_tutorial_record.h"
#include "meta/gacha/banner_controllers.h"
#include "meta/game_data/game_data.h"
#include "meta/summons/banners.h"
#include "platform/assets/assets.h"
#include "platform/assets/instantiate.h"
#include "platform/core/bus.h"
#include "platform/core/clock.h"
#include "platform/core/scope.h"
#include "platform/text/format.h"
#include "platform/ui/image.h"
#include "platform/ui/toggle.h"
#include "ui/framework/features/feature_checks.h"

namespace {

constexpr float kRefreshInterval = 0.2f;
constexpr int kArtifacts = 1;

}  // namespace

void UISummonTab::OnStart() {
  // Currency changes that arrive while the page is hidden start no refresh.
  Bus::Subscribe<ChangeCurrency>(this, [this] {
    if (IsActiveAndEnabled()) Refresh().Forget();
  });
  choices->onSelected.Subscribe(this, [this] { Refresh().Forget(); });
}

// The toggle is hidden before the search, so it cannot be found as its own replacement. An index
// out of range throws at the first access. If no toggle is left active, the selection stays as it
// was.
void UISummonTab::ShowChoice(int index, bool shown) {
  const std::vector<Toggle*> toggles = choices->Toggles();
  toggles.at(index)->Owner().SetActive(shown);
  if (shown || !toggles[index]->IsOn()) return;
  const auto first = std::ranges::find_if(toggles, [](const Toggle* toggle) { return toggle->Owner().IsActiveSelf(); });
  if (first != toggles.end()) (*first)->SetOn(true);
}

void UIGachaEquipmentShopTab::Inject(Scope& scope) {
  gameData = scope.Resolve<GameData>();
  resolver = scope;
}

Task<> UIGachaEquipmentShopTab::Refresh() {
  // Calls within 0.2 of the last finished refresh are dropped: after one that ended at 10.0, a
  // call at 10.15 returns here and one at 10.25 runs. The time is taken after the banners are
  // awaited, so this does not stop a second refresh from starting while the first still loads.
  if (Clock::Time() - llastTimeRefresh <= kRefreshInterval) co_return;
  m_BannerS->SetRefresh(this);
  for (const Ref<UISummonBox>& box : {m_SilverChest, m_NormalChest, m_BannerS}) box->Refresh().Forget();
  co_await RefreshBanner();
  llastTimeRefresh = Clock::Time();
}

Task<> UIGachaEquipmentShopTab::RefreshBanner() {
  std::vector<int> sets;
  if (!gameData->EquipmentBanner->HasEvent()) gameData->EquipmentBanner->Init();
  // The loop walks a copy because it can suspend in GetEventBanner, and a change to EventSets in
  // the meantime would invalidate its iterators.
  for (const auto& entity : std::vector(gameData->EquipmentBanner->EventSets)) {
    entity->Init();
    if (!entity->IsAvailable()) continue;
    const Ref<UIShopBoxEquipmentEventBanner> banner = co_await GetEventBanner(entity->SetCurrentId);
    if (!banner) break;
    banner->SetEntity(entity);
    banner->SetRefresh(this);
    banner->Refresh().Forget();
    sets.push_back(entity->SetCurrentId);
  }
  // Banners are kept once made, so those whose set did not come up in this round are hidden here
  // and shown again if it returns. The index is looked up afresh because each new banner shifts
  // the pages behind it.
  for (const auto& [set, banner] : m_cacheEventBanner) {
    const auto page = std::ranges::find(choices->pages, Ref<SceneObject>(banner->Owner()));
    ShowChoice(static_cast<int>(page - choices->pages.begin()), std::ranges::count(sets, set) > 0);
  }
}

Task<Ref<UIShopBoxEquipmentEventBanner>> UIGachaEquipmentShopTab::GetEventBanner(int setId) {
  if (const auto found = m_cacheEventBanner.find(setId); found != m_cacheEventBanner.end()) co_return found->second;
  const std::string key = Format(Path, setId);
  if (!Assets::Exists(key)) co_return nullptr;
  co_await Assets::Fetch(key).WithCancellation(DestroyToken());
  // Another refresh may have made this banner during the wait. Without the second look the set
  // would get two banners and two toggles.
  if (m_cacheEventBanner.contains(setId)) co_return m_cacheEventBanner[setId];

  // Event banners stand before the fixed pages in the order they were made: with two in the cache,
  // the third gets index 2. Toggle and page are both put at this place to keep their numbers
  // equal. Nothing suspends from here to the cache entry, so no other refresh sees a half-made
  // choice.
  const int place = static_cast<int>(m_cacheEventBanner.size());
  const auto banner = Instantiate<UIShopBoxEquipmentEventBanner>(
      key, {.parent = m_ContentEventBanner, .scope = resolver.Get(), .active = false});
  const auto choice =
      Instantiate<Toggle>("EventSummonChoice", {.parent = choices->GetTransform(), .scope = resolver.Get()});
  choice->GetTransform().SetSiblingIndex(place);
  choices->pages.insert(choices->pages.begin() + place, banner->Owner());
  choice->GetTransform().Find("Icon")->GetComponent<Image>()->sprite = banner->Icon();
  m_cacheEventBanner[setId] = banner;
  // The first event banner made takes the selection, and later ones leave the player's choice
  // alone.
  if (place == 0) choice->SetOn(true);
  co_return banner;
}

Task<> UIShopHeroSummonTab::Refresh() {
  heroNormalBox->Refresh().Forget();
  const bool knowsSummons = PlayerData::Manager().FeatureTutorialRoamingData->IsDone(ETutorialCategory::Hero_Gacha);
  // Choice 0 belongs to the banner box. Until the Hero_Gacha tutorial is done it stays hidden, its
  // box is not refreshed, and ShowChoice moves the selection on if it was open.
  ShowChoice(0, knowsSummons);
  if (knowsSummons) heroBannerBox->Refresh().Forget();
  return {};
}

Task<> UIArtifactShopTab::Refresh() {
  gachaRune->Refresh().Forget();
  // While the feature is locked the runes remain the choice, and the artifact box is not
  // refreshed.
  const bool hasArtifacts = Utils::IsUnlockFeature(EFeature::Artifact);
  ShowChoice(kArtifacts, hasArtifacts);
  if (hasArtifacts) gachaArtifact->Refresh().Forget();
  return {};
}

void UIArtifactShopTab::ScrollTo(int index) {
  // Other numbers are ignored and leave the open choice as it is.
  if (index == 0 || index == kArtifacts) choices->Select(index);
}

REGISTER_COMPONENT(UIGachaEquipmentShopTab)
REGISTER_COMPONENT(UIShopHeroSummonTab)
REGISTER_COMPONENT(UIArtifactShopTab)
