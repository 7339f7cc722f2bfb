/*
 * Carries a figure through its life: Initialize hides it, Appear shows it, a touch starts its
 * offer through the virtual Attach, and Dettach reports the end and destroys it. Touches count
 * only from the end of the appearing clip until the departure, and isAttached lets just one of
 * them through until the next Initialize. The base Attach stops the clock and Dettach starts it
 * again, so an offer has to end in Dettach on every path.
 */
#include "map/events/event_stage.h"

#include "combat/vitals/agent.h"
#include "combat/vitals/agent_vitals.h"
#include "domain/run/battle_data.h"
#include "map/events/event_stage_service.h"
#include "platform/animation/figure_renderer.h"
#include "platform/core/clock.h"
#include "platform/core/scope.h"
#include "platform/core/wait.h"
#include "platform/math/random.h"
#include "platform/physics/collider_2d.h"
#include "platform/physics/physics_2d.h"
#include "services/analytics/analytics_service.h"

namespace {
constexpr float kPauseBeforeAppearing = 0.05f;
}

void BaseEventStage::Initialize(const GameEventStageConfig& config) {
  Config = config;
  isAttached = false;
  _isAllowTrigger = false;
  _skeleton->SetEnabled(false);
}

Task<> BaseEventStage::Appear() {
  co_await Delay(kPauseBeforeAppearing, DestroyToken());
  _skeleton->SetEnabled(true);
  _skeleton->figure.SetAnimation(0, Random::Pick(appearClips), false).completed.Subscribe(this, [this] {
    _isAllowTrigger = true;
    _skeleton->figure.SetAnimation(0, Random::Pick(idleClips), true);
  });
}

Task<> BaseEventStage::Attach(Ref<IAgent> agent) {
  Clock::SetTimeScale(0);
  _currentAgent = std::move(agent);
  return {};
}

Task<> BaseEventStage::Dettach() {
  // One that was sent away unanswered must not make its offer on the way out.
  _isAllowTrigger = false;
  // The callback is emptied before it is called, so a second Dettach, even one from within it,
  // does not call it again.
  if (const auto callback = std::exchange(Callback, nullptr)) callback();
  Clock::SetTimeScale(1);
  _eventService->FinishEvent();
  // The object stays until this clip completes, so a subclass can still use its members right
  // after calling Dettach.
  _skeleton->figure.SetAnimation(0, Random::Pick(leaveClips), false).completed.Subscribe(this, [this] {
    Owner().Destroy();
  });
  return {};
}

void BaseEventStage::Inject(Scope& scope) {
  _eventService = scope.Resolve<IEventStageService>();
  _battleData = scope.Resolve<BattleData>();
  host = scope.Resolve<IEventStageHost>();
}

void BaseEventStage::OnCreate() {
  // Listens to the repeated touch, not the first contact, so a hero who already stands there when
  // the figure becomes touchable is still noticed.
  Physics2D::TouchesOf(Owner()).OnTriggerStay.Subscribe(this, &BaseEventStage::HandleOnTouch);
}

void BaseEventStage::ReportChoice(const std::string& source, int id) const {
  ZQAnalyticsService::boon_event(EnumSnakeName(_battleData->gameMode), _battleData->WorldId, _battleData->RoomId,
                                 _battleData->RunId, source, id);
}

void BaseEventStage::HandleOnTouch(Collider2D& other) {
  if (!_isAllowTrigger || isAttached || !layerCollider.Contains(other.Layer())) return;
  const Ref<IAgent> agent = other.GetComponent<IAgent>();
  // An offer to a fallen hero would lie over that of his revival. Once he stands again, he touches it still.
  if (!agent || agent->Vitals()->IsDead) return;
  // Set before Attach, because the touch repeats while the hero stays and would otherwise start
  // another offer.
  isAttached = true;
  Attach(agent).Forget();
}
