/*
 * Turns the trigger events of an object into calls for the hero alone, told by his tag. The three
 * functions subscribe the caller's handler to entering, leaving or staying. Each subscription ends
 * with the component's disable token, so a component that is enabled again has to subscribe again,
 * as the gate does in `OnEnable`.
 */
#include "map/objects/hero_touch.h"

#include "combat/vitals/agent.h"
#include "combat/vitals/agent_vitals.h"
#include "foundation/helpers/tags.h"
#include "platform/physics/collider_2d.h"
#include "platform/physics/physics_2d.h"

namespace {

void WhenHero(Event<Collider2D&>& touch, Component& component, std::function<void()> handler) {
  const auto onTouch = [handler = std::move(handler)](Collider2D& other) {
    if (other.Owner().tag == Tags::Player) handler();
  };
  touch.Subscribe(&component, onTouch).Until(component.DisableToken());
}

}  // namespace

void WhenHeroEnters(Component& component, std::function<void()> handler) {
  WhenHero(Physics2D::TouchesOf(component.Owner()).OnTriggerEnter, component, std::move(handler));
}

void WhenHeroLeaves(Component& component, std::function<void()> handler) {
  WhenHero(Physics2D::TouchesOf(component.Owner()).OnTriggerExit, component, std::move(handler));
}

void WhileHeroStandsIn(Component& component, std::function<void()> handler) {
  const auto onTouch = [handler = std::move(handler)](Collider2D& other) {
    // The tag is tested first, so the component lookup is spared for other colliders, which can
    // touch at every physics step. A player collider without an agent is passed over.
    const Ref<IAgent> hero = other.Owner().tag == Tags::Player ? other.GetComponent<IAgent>() : nullptr;
    if (hero && !hero->Vitals()->IsDead) handler();
  };
  Physics2D::TouchesOf(component.Owner()).OnTriggerStay.Subscribe(&component, onTouch).Until(component.DisableToken());
}
