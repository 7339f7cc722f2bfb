#include "map/objects/hero_touch.h"

#include "foundation/helpers/tags.h"
#include "platform/physics/collider_2d.h"
#include "platform/physics/physics_2d.h"

void WhenHeroEnters(Component& component, std::function<void()> handler) {
  const auto onEnter = [handler = std::move(handler)](Collider2D& other) {
    if (other.Owner().tag == Tags::Player) handler();
  };
  Physics2D::TouchesOf(component.Owner()).OnTriggerEnter.Subscribe(&component, onEnter).Until(component.DisableToken());
}
