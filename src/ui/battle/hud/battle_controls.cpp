#include "domain/messages/control_layout_messages.h"
#include "platform/core/bus.h"
#include "platform/data/fields.h"
#include "platform/input/input.h"
#include "platform/scene/transform.h"
#include "platform/ui/rect_transform.h"
#include "ui/framework/widgets/control_layout.h"

/// Gives the screen to the fight while the player uses keys or a gamepad: only the buttons that also tell how ready
/// something is stay, small and in the corner. A touch brings all controls back to where the player keeps them.
class BattleControls : public Component {
 public:
  void OnStart() override {
    Input::DeviceChanged().Subscribe(this, &BattleControls::Refresh);
    // The layout's own list has heard them first, and has put its buttons back.
    Bus::Subscribe<SaveRequestEditButtonChanged>(this, [this] { Refresh(); });
    Bus::Subscribe<UpdateSizeButton>(this, [this] { Refresh(); });
    Refresh();
  }

 private:
  void Refresh() {
    const bool byTouch = Input::Device() == InputDevice::Touch;
    for (const Ref<SceneObject>& control : touchOnly) control->SetActive(byTouch);
    if (byTouch) {
      layout->UpdatePos();
      layout->UpdateSize();
      return;
    }
    Vec2 place = corner;
    for (const Ref<RectTransform>& gauge : gauges) {
      gauge->SetAnchoredPosition(place);
      gauge->GetTransform().SetLocalScale(Vec3(scale));
      place.x -= spacing;
    }
  }

  Ref<UIListButtonProfile> layout;
  std::vector<Ref<SceneObject>> touchOnly;
  std::vector<Ref<RectTransform>> gauges;  // from the right
  Vec2 corner{-74, 70};
  float spacing = 116;
  float scale = 0.72f;
  FIELDS(BattleControls, layout, touchOnly, gauges, corner, spacing, scale)
};

REGISTER_COMPONENT(BattleControls)
