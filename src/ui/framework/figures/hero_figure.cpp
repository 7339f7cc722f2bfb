/*
 * Shows a hero in menus as an animated figure, in a chibi or a splash art style. A list fetches
 * the template for the current style, builds it once per template key, and has the figure's
 * adapter fetch and set its rig. The hero's skin goes on after that. Loads may overlap, so the
 * wanted rig and hero are stored before each wait and read again after it. The list's animation
 * and skin calls go to the current figure, so they need a completed load first.
 */
#include "ui/framework/figures/hero_figure.h"

#include "config/core/config_utils.h"
#include "config/equipment/base_equipment.h"
#include "config/heroes/hero_collection.h"
#include "domain/items/item_state.h"
#include "domain/player/player_data.h"
#include "domain/records/hero_record.h"
#include "foundation/datalab/hero_skeleton_keys.h"
#include "platform/animation/figure_graphic.h"
#include "platform/assets/asset_check.h"
#include "platform/assets/assets.h"
#include "platform/assets/instantiate.h"
#include "platform/core/wait.h"
#include "platform/ui/button.h"
#include "ui/framework/widgets/show.h"

using namespace HeroSkeletonDataAssetKey;

namespace {

constexpr const char* kRestingClip = "idle";

}  // namespace

ASSET_CHECK(HeroFigures) {
  check.Each("data/hero_figures", [](const std::string& key) { Assets::Load<Rig>(key); });
}

void UIBaseHeroSkeletonAdapter::OnBind() { _skeletonGraphic = GetComponent<FigureGraphic>(); }

void UIBaseHeroSkeletonAdapter::Clear() { _skeletonGraphic->figure.ClearTracks(); }

void UIBaseHeroSkeletonAdapter::SetSkin(const std::string& skinName) { _skeletonGraphic->figure.SetSkin(skinName); }

void UIBaseHeroSkeletonAdapter::SetAnimation(int track, const std::string& animation, bool loop) {
  _skeletonGraphic->figure.SetAnimation(track, animation, loop);
}

void UIBaseHeroSkeletonAdapter::AddAnimation(int track, const std::string& animation, bool loop, float delay) {
  _skeletonGraphic->figure.AddAnimation(track, animation, loop, delay);
}

// Does nothing until LoadRig has stored a key. LoadRig also fetches the asset before it calls
// this, because the load here does not wait. A rig without the resting clip is set but starts no
// animation.
void UIBaseHeroSkeletonAdapter::ForceInit() {
  if (rigKey.empty()) return;
  _skeletonGraphic->figure.SetRig(Assets::Load<Rig>(rigKey));
  if (_skeletonGraphic->figure.FindClip(kRestingClip)) SetAnimation(0, kRestingClip, true);
}

Task<> UIBaseHeroSkeletonAdapter::LoadRig(std::string key) {
  // Stored before the wait, so that overlapping loads agree on the latest key. If A is asked for
  // and then B, and A's fetch ends last, A's call resumes with B in rigKey and leaves B in place.
  rigKey = key;
  co_await Assets::Fetch(key).WithCancellation(DestroyToken());
  // A page that only brings its numbers up to date does not interrupt the hero.
  const Figure& figure = _skeletonGraphic->figure;
  // Rigs are compared by address. The same rig keeps its running clip, and only a missing or
  // different one is set and started at rest.
  if (!figure.HasRig() || &figure.GetRig() != Assets::Load<Rig>(rigKey).get()) ForceInit();
}

Task<> UIHeroChibiSekeletonAdapter::InitSkeletonDataAsset(int, std::string heroType) {
  // The argument of value_or is evaluated on each call, so the lookup for "Sword" must succeed
  // even when heroType has a rig of its own.
  return LoadRig(GetSplashArtHeroSkeletonChibi(heroType).value_or(*GetSplashArtHeroSkeletonChibi("Sword")));
}

Task<> UIHeroSplashArtSkeletonAdapter::InitSkeletonDataAsset(int heroId, std::string) {
  return LoadRig(GetSlashArtHeroDataAssetKey(heroId));
}

void UIHeroSplashArtSkeletonAdapter::OnCreate() {
  if (const Ref<Button> button = GetComponent<Button>())
    button->onClick.Subscribe(this, &UIHeroSplashArtSkeletonAdapter::ClickToSplashArt);
}

void UIHeroSplashArtSkeletonAdapter::ClickToSplashArt() {
  // The action plays once, and the resting loop is queued behind it on the same track, so the hero
  // returns to rest without a callback.
  SetAnimation(0, "action", false);
  AddAnimation(0, kRestingClip, true, 0);
}

void UISkeletonHero::SetAnimation(const std::string& animation, bool isLoop) {
  Adapter().Clear();
  Adapter().SetAnimation(0, animation, isLoop);
}

Task<> UIListSkeletonHero::SetData(int heroId, std::shared_ptr<ItemState> weapon) {
  // Set before the load, because dress reads it afterwards. If hero 1 and then hero 2 are asked
  // for, both calls dress the figure for hero 2.
  currentHeroId = heroId;
  co_await SetDataWeapon(weapon ? weapon->Definition().weaponType : WeaponType::Sword, heroId);
  // In the latest hero's skin, however late this load ended, and at once, so that no frame shows the rig's own.
  const auto dress = [this] { SetSkin(ConfigUtils::GetDatabase<HeroCollection>()->heroes.at(currentHeroId).skin); };
  dress();
  // Dresses the figure a second time one frame later. Disabling or destroying the list during that
  // frame cancels the wait, and the second pass is left out.
  if (!co_await NextFrame(_cts.Renew() | DestroyToken()).WasCancelled()) dress();
}

Task<> UIListSkeletonHero::SetDataWeapon(WeaponType weaponType, int heroId) {
  const Ref<UISkeletonHero> shown = co_await GetSkeleton(weaponType, heroId);
  for (const auto& [key, figure] : skeletons) ShowPart(figure, figure == shown);
}

std::string UIListSkeletonHero::TemplateKey() const {
  const bool splash =
      IsSplashArtAvailable && PlayerData::Manager().HeroRoammingData->selectDisplayType == SkeletonType::SplashArt;
  return splash ? "UISkeletonHero (SplashArt)" : "UISkeletonHero (Skeleton)";
}

Task<Ref<UISkeletonHero>> UIListSkeletonHero::GetSkeleton(WeaponType weaponType, int heroId) {
  const std::string key = TemplateKey();
  // Hides the figures before the first wait, so the previous hero is not on view while the new one
  // loads. SetDataWeapon shows the result; a direct caller gets a figure that is still hidden.
  for (const auto& [name, figure] : skeletons) ShowPart(figure, false);
  co_await Assets::Fetch(key).WithCancellation(DestroyToken());
  // Checked after the fetch and not before it, because another call may have built this template
  // in the meantime. The new figure starts inactive, so it is not seen without its rig.
  if (!skeletons.contains(key))
    skeletons[key] = Instantiate<UISkeletonHero>(key, {.parent = GetTransform(), .active = false});
  co_await skeletons.at(key)->InitializeDataAsset(heroId, EnumName(weaponType));
  co_return currentSkeleton = skeletons.at(key);
}

UIListSkeletonHero& UIListSkeletonHero::SetAnimation(const std::string& animation, bool loop) {
  currentSkeleton->SetAnimation(animation, loop);
  return *this;
}

UIListSkeletonHero& UIListSkeletonHero::AddAnimation(const std::string& animation, bool loop) {
  currentSkeleton->AddAnimation(animation, loop);
  return *this;
}

REGISTER_COMPONENT(UIHeroChibiSekeletonAdapter)
REGISTER_COMPONENT(UIHeroSplashArtSkeletonAdapter)
REGISTER_COMPONENT(UISkeletonHero)
REGISTER_COMPONENT(UIListSkeletonHero)
