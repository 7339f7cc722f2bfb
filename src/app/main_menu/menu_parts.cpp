// Small components that the main menu's template is put together from.

#include "platform/core/wait.h"
#include "platform/scene/component.h"
#include "ui/framework/windows/base_menu.h"

/// Tells the screen on its object that its parts have slid in, as they do each time that it shows.
class EntryAnimation : public Component {
 public:
  void OnEnable() override {
    CallAfter(seconds, DisableToken(), [this] { GetComponent<BaseMenu>()->OnAnimatedFinished(); }, TimeKind::Unscaled);
  }

 private:
  float seconds = 0.5f;
  FIELDS(EntryAnimation, seconds)
};

REGISTER_COMPONENT(EntryAnimation)
