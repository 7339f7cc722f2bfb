/*
 * Stops the game while a popup introduces an actor, then resumes it, runs the callback and closes.
 * PopupActorIntro passes its argument to the timeline on its own object, but `duration` alone
 * decides when the intro ends. UIActorBossTimeline fills the banner from the boss's data and
 * creates a figure, which it destroys when disabled.
 */
#include "ui/battle/intro/actor_intro.h"

#include "platform/animation/figure.h"
#include "platform/animation/figure_graphic.h"
#include "platform/assets/instantiate.h"
#include "platform/core/wait.h"
#include "platform/scene/transform.h"
#include "platform/text/format.h"
#include "platform/ui/image.h"
#include "platform/ui/label.h"
#include "ui/framework/utils/time_utils.h"
#include "ui/framework/widgets/show.h"

REGISTER_COMPONENT(PopupActorIntro)
REGISTER_COMPONENT(UIActorBossTimeline)
REGISTER_COMPONENT(UISkeletonEnemy)

IActorTimeline& PopupActorIntro::Timeline() {
  // `NullIntro` stands in when the object has no timeline, so callers need no check.
  const Ref<IActorTimeline> timeline = GetComponent<IActorTimeline>();
  return timeline ? *timeline : NullIntro;
}

Task<> PopupActorIntro::Initialize(Args args) {
  dontHandleBackKey = true;
  if (!args.Empty()) {
    args.Read(data);
    co_await Timeline().SetUI(args[0]);
  }
  Utils::PauseTime();
  Timeline().PlayTimeline().Forget();
  DelayToClose().Forget();
  co_await BasePopup::Initialize(args);
}

Task<> PopupActorIntro::DelayToClose() {
  // Counts unscaled time, because game time stands still until the resume below.
  co_await DelayUnscaled(duration, DestroyToken());
  Utils::ResumeTime();
  if (data.callback) data.callback();
  dontHandleBackKey = false;
  Close();
}

Task<> UIActorBossTimeline::SetUI(Arg data) {
  const ActorInformationData info = data.As<ActorBossIntro>().information;
  m_NameTxt->SetKey(info.name);
  m_Name_Shadow->SetKey(info.name);
  m_Desc->SetKey(info.description);

  const Color color = colorBackgrounds.at(info.colorId);
  for (const Ref<Image>& image : replaceImages) image->color = color;
  for (const auto* choices : {&backgrounds, &backgrounds_mainSlide}) {
    ShowParts(*choices, false);
    // One entry is shown again after all were hidden. `colorId` must be a valid index in all three
    // lists, or `at` throws.
    choices->at(info.colorId)->SetActive(true);
  }
  m_NameTxt->SetTextColor({m_NameTxt->Style().color.top, color});

  skeleton = Instantiate(Format(skeletonEnemy, info.actorId), m_Holder);
  skeleton->GetTransform().SetLocalPosition(Vec3(0));
  skeleton->GetTransform().SetLocalScale(Vec3(info.scaleUi));
  skeleton->GetComponentInChildren<FigureGraphic>()->figure.SetAnimation(0, m_AppearAnimation, true);
  return {};
}

void UIActorBossTimeline::OnDisable() {
  if (skeleton) skeleton->Destroy();
}
