/*
 * Animates figures in the UI: a sequence of clips, a figure dressed part by part, and a row of
 * enemies. UISkeleton starts its sequence over at each enable. EquipsVisualsAnimation keeps an
 * equipsSkin, built from a template skin and changed by Equip, and sets it on the figure.
 * UIListSkeletonEnemy loads figures by id in SetData; SetSkeletonScale comes before LineUp, which
 * measures the scales it finds.
 */
#include "ui/framework/figures/figure_widgets.h"

#include <algorithm>

#include "platform/animation/figure_graphic.h"
#include "platform/assets/assets.h"
#include "platform/assets/instantiate.h"
#include "platform/core/wait.h"
#include "platform/ui/rect_transform.h"
#include "ui/framework/utils/text_utils.h"
#include "ui/framework/utils/un_register.h"

void UISkeleton::OnBind() {
  if (!skeletonGraphic) skeletonGraphic = GetComponentInChildren<FigureGraphic>(Inactive::Include);
}

void UISkeleton::OnEnable() {
  index = 0;
  SetAnimation().Forget();
}

Task<> UISkeleton::SetAnimation() {
  // Renew ends a run that is still waiting, so two runs do not step the shared index together.
  const CancelToken token = _cancellationTokenSource.Renew() | DisableToken();
  for (; index < std::ssize(anims); ++index) {
    // A name without a clip is passed over, since its time counts as 0. Just the last clip may
    // loop.
    if (const AnimationClip* clip = skeletonGraphic->figure.FindClip(anims[index])) {
      skeletonGraphic->figure.SetAnimation(0, *clip, isLoop && index + 1 == std::ssize(anims));
    }
    co_await DelayUnscaled(GetTimeAnimation(anims[index]), token);
  }
}

float UISkeleton::GetTimeAnimation(std::string_view name) const {
  const AnimationClip* clip = skeletonGraphic->figure.FindClip(name);
  return clip ? clip->Duration() : 0;
}

// The result is a new skin, so later changes do not reach the rig's own. An unknown name gives an
// empty one.
Skin EquipsVisualsAnimation::PartsOf(const std::string& skin, std::string newName) const {
  Skin copy{std::move(newName)};
  if (const Skin* found = skeletonGraphic->figure.GetRig().FindSkin(skin)) copy.Add(*found);
  return copy;
}

void EquipsVisualsAnimation::OnStart() {
  // Equip may have run first, and a second Init would drop the part it put on.
  if (!IsInit) Init();
}

void EquipsVisualsAnimation::Init() {
  IsInit = true;
  equipsSkin = PartsOf(templateSkinName, "Equips");
  RefreshSkeletonAttachments();
}

void EquipsVisualsAnimation::RefreshSkeletonAttachments() { skeletonGraphic->figure.SetSkin(equipsSkin); }

void EquipsVisualsAnimation::Equip(const std::string& attachmentName, Sprite attachment, const std::string& skin) {
  // A change of template rebuilds equipsSkin, and parts put on before are lost. The exchange
  // stands first so that Init already reads the new name.
  if (std::exchange(templateSkinName, skin) != skin || !IsInit) Init();
  equipsSkin.parts[attachmentName] = std::move(attachment);
  RefreshSkeletonAttachments();
}

void EquipsVisualsAnimation::OptimizeSkin() {
  Skin collected = PartsOf("default", "Repacked skin");
  collected.Add(equipsSkin);
  skeletonGraphic->figure.SetSkin(std::move(collected));
}

// This leaves equipsSkin alone, so the next Equip replaces the skin set here.
void EquipsVisualsAnimation::SetSkin(const std::string& strSkin) {
  skeletonGraphic->figure.SetSkin(PartsOf(strSkin, "character-combined"));
}

Task<> UIListSkeletonEnemy::SetData(std::vector<std::string> lstEnemyKey) {
  ResetListSkeletons();
  // Each figure stays hidden until the loop ends, so that they appear together. A repeated key
  // finds the figure already made and adds none.
  for (const std::string& key : lstEnemyKey) co_await GetSkeleton(key);
  for (const auto& [key, figure] : _skeletons) figure->GetComponentInChildren<FigureGraphic>()->SetEnabled(true);
}

Task<Ref<SceneObject>> UIListSkeletonEnemy::GetSkeleton(std::string enemyID) {
  const std::string key = Format(UI_ASSET_NAME, enemyID);
  // A reset also ends the wait, or the enemies of two stages would stand together.
  if (!_skeletons.contains(enemyID))
    co_await UnRegisterExtensions::UnRegister(Assets::Fetch(key), this).WithCancellation(loading.Token());
  // The map is asked again after the wait, because another call for the same enemy may have made
  // the figure meanwhile.
  if (!_skeletons.contains(enemyID)) {
    const Ref<SceneObject> figure = Instantiate(key, GetTransform());
    figure->GetComponentInChildren<FigureGraphic>()->SetEnabled(false);
    _skeletons[enemyID] = figure;
  }
  co_return _skeletons.at(enemyID);
}

void UIListSkeletonEnemy::ResetListSkeletons() {
  loading.Renew();
  for (const auto& [key, figure] : std::exchange(_skeletons, {})) figure->Destroy();
}

void UIListSkeletonEnemy::SetSkeletonScale(const std::map<int, float>& enemyScale) {
  for (const auto& [key, figure] : _skeletons) {
    if (const auto scale = enemyScale.find(Utils::ParseInt(key)); scale != enemyScale.end())
      figure->GetTransform().SetLocalScale(Vec3(scale->second));
  }
}

// Stands the figures side by side on the bottom edge, with one factor to fit them to the room.
// Drawn widths of 200 and 100 with a top of 300 give slots of 150 and 75, 225 in total. A room of
// 450 by 300 gives a fit of min(2, 1) = 1, so the row starts at -112.5 and the slot centres fall
// at -37.5 and 75.
void UIListSkeletonEnemy::LineUp() {
  constexpr float kOverlap = 0.25f;  // of tails and blades
  struct Place {
    RectTransform& transform;
    float scale;
    Rect bounds;  // as large as the figure is drawn, from its feet
  };
  std::vector<Place> line;
  Vec2 total{0};
  for (const auto& [key, figure] : _skeletons) {
    const Ref<FigureGraphic> graphic = figure->GetComponentInChildren<FigureGraphic>();
    const float scale = figure->GetTransform().LocalScale().x;
    const Rect rest = graphic->figure.RestBounds();
    const Affine drawn = graphic->FigureToLocal();
    line.push_back(
        {RectTransform::Of(*figure), scale, Rect::FromMinMax(drawn * rest.Min() * scale, drawn * rest.Max() * scale)});
    total = {total.x + line.back().bounds.width * (1 - kOverlap), std::max(total.y, line.back().bounds.YMax())};
  }
  const Vec2 room = RectTransform::Of(Owner()).Size();
  const float fit = std::min(room.x / total.x, room.y / total.y);
  float left = -total.x * fit / 2;
  for (const Place& place : line) {
    const float width = place.bounds.width * (1 - kOverlap) * fit;
    place.transform.SetAnchors(Anchors::Point({0.5f, 0}));
    // The drawing's centre need not lie on the transform's own position, so its offset is taken
    // off to centre the drawing in its slot.
    place.transform.SetAnchoredPosition({left + width / 2 - place.bounds.Center().x * fit, 0});
    place.transform.GetTransform().SetLocalScale(Vec3(place.scale * fit));
    left += width;
  }
}

REGISTER_COMPONENT(UISkeleton)
REGISTER_COMPONENT(EquipsVisualsAnimation)
REGISTER_COMPONENT(UIListSkeletonEnemy)
