/*
 * Passes a figure's clip events on to the reactions registered for their names. Constructors of
 * the derived handlers register routes, OnBind finds the renderer, and OnEnable subscribes until
 * the handler is disabled. HandleEvent then runs each route whose name matches.
 */
#include "movement/animation/animation_handler.h"

#include "platform/animation/figure_renderer.h"
#include "platform/draw/camera.h"

REGISTER_COMPONENT(EnemyAnimationHandler)
REGISTER_COMPONENT(MeleeAnimationHandler)
REGISTER_COMPONENT(ShootAnimationHandler)

void AnimationHandler::OnBind() {
  if (!skeletonAnimation) skeletonAnimation = GetComponentInChildren<FigureRenderer>(Inactive::Include);
}

void AnimationHandler::OnEnable() {
  // Tied to the disable token, so enabling again does not leave two subscriptions that would
  // report each event twice.
  GetFigure().event.Subscribe(this, &AnimationHandler::HandleEvent).Until(DisableToken());
  GetFigure().completed.Subscribe(this, &AnimationHandler::HandleAnimationCompleted).Until(DisableToken());
}

Figure& AnimationHandler::GetFigure() const { return skeletonAnimation->figure; }

void AnimationHandler::Route(const std::string& eventName, std::function<void(TrackEntry&)> reaction) {
  // Keeps the address of the name, because constructors run before loaded data can change the
  // field. The string must therefore live as long as the handler; a temporary would dangle.
  routes.emplace_back(&eventName, std::move(reaction));
}

void AnimationHandler::Route(const std::string& eventName, Event<>& notification) {
  Route(eventName, [&notification](TrackEntry&) { notification(); });
}

void AnimationHandler::HandleEvent(TrackEntry& trackEntry, const AnimationEvent& event) {
  for (const auto& [eventName, reaction] : routes) {
    // The search goes on after a match, since one name may have several routes.
    if (*eventName == event.name) reaction(trackEntry);
  }
}

EnemyAnimationHandler::EnemyAnimationHandler() {
  // The lambda reads impulseSource when the event comes, as OnBind may set it only after
  // construction.
  Route(vibrationEventName, [this](TrackEntry&) { impulseSource->GenerateImpulse(); });
  Route(vibrationEventName, OnVibranium);
  Route(fallEventName, OnFall);
  Route(moveEventName, OnMove);
  Route(jumpEventName, OnJump);
  Route(teleportEventName, OnTeleport);
  Route(dashEventName, OnDash);
  Route(slamEventName, OnSlam);
  Route(shootEventName, OnShoot);
}

void EnemyAnimationHandler::OnBind() {
  AnimationHandler::OnBind();
  if (!impulseSource) impulseSource = GetComponent<ImpulseSource>();
}

MeleeAnimationHandler::MeleeAnimationHandler() {
  Route(moveEventName, OnMove);
  Route(dashEventName, OnDash);
}
