/*
 * Three independent aids to an enemy's looks: one swaps the skins of its figure, one moves a
 * bone's target after the hero within a box, and one delays the trails of a pooled object.
 */
#include "ai/abilities/figure_helpers.h"

#include "foundation/helpers/component_utilities.h"
#include "foundation/helpers/tags.h"
#include "foundation/logging/debug.h"
#include "platform/animation/figure_renderer.h"
#include "platform/core/wait.h"
#include "platform/scene/scenes.h"

REGISTER_COMPONENT(SkeletonHelper)
REGISTER_COMPONENT(BoneFollowTarget)
REGISTER_COMPONENT(DelayShowTrail)

namespace {

const Skin* FindSkin(const Figure& figure, const std::string& name) {
  const Skin* skin = figure.GetRig().FindSkin(name);
  if (!skin) Debug::LogWarning("Skin '" + name + "' not found!");
  return skin;
}

}  // namespace

void SkeletonHelper::OnBind() { _skeletonAnimation = ComponentUtilities::GetComponentInBranch<FigureRenderer>(*this); }

void SkeletonHelper::ChangeSkin(const std::string& newSkinName) const {
  Figure& figure = _skeletonAnimation->figure;
  if (const Skin* skin = FindSkin(figure, newSkinName)) figure.SetSkin(*skin);
}

// Merges the named skins in list order into one new skin, which replaces the current one. Blank
// names are skipped silently and unknown ones with a warning; an empty list leaves the figure as
// it is.
void SkeletonHelper::ChangeMultipleSkins(const std::vector<std::string>& newSkinNames) const {
  if (newSkinNames.empty()) return Debug::LogWarning("Skin names are empty!");
  Figure& figure = _skeletonAnimation->figure;
  Skin combined{.name = "combined"};
  for (const std::string& name : newSkinNames) {
    if (const Skin* skin = name.empty() ? nullptr : FindSkin(figure, name)) combined.Add(*skin);
  }
  figure.SetSkin(std::move(combined));
}

void BoneFollowTarget::OnStart() {
  if (_target) return;
  // The hero is looked up just once; without one, OnFrame leaves the follower where it is.
  if (const Ref<SceneObject> hero = Scenes::FindWithTag(Tags::Player)) _target = hero->GetTransform();
}

void BoneFollowTarget::OnFrame() {
  if (_target) boneFollower->SetPosition(LimitInBounds(_target->Position()));
}

void DelayShowTrail::OnEnable() {
  // The token drops the pending call if the object is disabled before the delay is over, so trails
  // do not come on after OnDisable has hidden them.
  CallAfter(timeDelay, DisableToken(), [this] { Show(true); });
}

void DelayShowTrail::Show(bool active) const {
  for (const Ref<SceneObject>& trail : trails) {
    if (trail) trail->SetActive(active);
  }
}
