#include "platform/data/fields.h"
#include "platform/draw/screen.h"
#include "platform/scene/component.h"
#include "platform/ui/button.h"

/// Lets a finger turn what a pair of arrows turns: a swipe across this object clicks the one that points to where the
/// next page comes from.
class Swipe : public Component, public IDragHandler {
 public:
  bool AcceptsDrag(Vec2 direction) const override { return std::abs(direction.x) > std::abs(direction.y); }

  void OnEndDrag(const PointerEvent& event) override {
    const float way = event.position.x - event.pressPosition.x;
    if (std::abs(way) > kShortest * Screen::Height()) (way < 0 ? next : back)->Click();
  }

 private:
  static constexpr float kShortest = 0.06f;  // of the screen's height

  Ref<Button> back;
  Ref<Button> next;
  FIELDS(Swipe, back, next)
};

REGISTER_COMPONENT(Swipe)
