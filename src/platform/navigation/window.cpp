#include "platform/navigation/window.h"

#include <algorithm>

#include "platform/assets/assets.h"
#include "platform/assets/template_node.h"
#include "platform/core/clock.h"
#include "platform/core/wait.h"

bool Window::Exists(std::string_view key) {
  return Assets::Exists(key) && std::ranges::any_of(TemplateNode::Load(key)->components, [](const auto& component) {
           return TypeRegistry::Derives(*component->type->type, typeid(Window));
         });
}

Task<> ToastWindow::StartEffect(float duration, std::function<void(float)> onChangeValue,
                                std::function<void()> onFinish, CancelToken cancel) {
  const CancelToken token = cancel | DestroyToken();
  for (float elapsed = 0; elapsed < duration; elapsed += Clock::PhysicsStep()) {
    onChangeValue(elapsed / duration);
    co_await NextFrame(token);
  }
  onChangeValue(1);
  if (onFinish) onFinish();
}

REGISTER_COMPONENT(ScreenWindow)
REGISTER_COMPONENT(ModalWindow)
REGISTER_COMPONENT(ActivityWindow)
REGISTER_COMPONENT(ToastWindow)
