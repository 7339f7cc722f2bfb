/*
 * Takes a window from template or pool through one showing and back. Acquire takes an idle window,
 * which Preload builds if there is none, and activates it at zero alpha; Prepare awaits its
 * Initialize, Animate fades it, and Release pools or destroys it. InTurn lines up the changes of a
 * container. Hooks may destroy the window, so its Ref is tested again after they are awaited.
 */
#include "platform/navigation/window_container.h"

#include "platform/assets/assets.h"
#include "platform/assets/instantiate.h"
#include "platform/core/clock.h"
#include "platform/core/log.h"
#include "platform/core/wait.h"
#include "platform/navigation/window_layers.h"
#include "platform/tween/ease.h"
#include "platform/ui/canvas_group.h"
#include "platform/ui/selectable.h"

namespace {

constexpr float kPopStartScale = 0.9f;

}  // namespace

// A change must not await another change of the same container: that one waits for this turn,
// which ends only after the change does.
Task<> WindowContainer::InTurn(std::function<Task<>()> change) {
  const TaskSource<> turn;
  ++changes;
  OnTransitionChanged();
  // Each call leaves its own turn as the last and awaits the one it replaces: of A, B and C, B
  // waits for A and C for B.
  co_await std::exchange(lastChange, turn.GetTask());
  std::exception_ptr failure;
  try {
    co_await change();
  } catch (...) {
    failure = std::current_exception();
  }
  --changes;
  OnTransitionChanged();
  // The turn is passed on before the failure is rethrown; otherwise one failed change would hold
  // up all that follow.
  turn.SetResult();
  if (failure) std::rethrow_exception(failure);
}

Task<> WindowContainer::Tolerate(std::function<Task<>()> hook) {
  try {
    co_await hook();
  } catch (...) {
    Log::Exception("a window's hook");
  }
}

Ref<Window> WindowContainer::Build(const std::string& key) {
  const Ref<Window> window = Instantiate<Window>(key, {.parent = GetTransform(), .active = false});
  SceneObject& object = window->Owner();
  if (!Accepts(*window)) {
    object.DestroyNow();
    throw AssetError(fmt::format("{}: it is no window for a {} container", Assets::FileOf(key), settings.kind));
  }
  window->key = key;
  // A toast with a RectTransform of its own keeps its layout; other windows are stretched over the
  // layer.
  if (settings.kind != ContainerKind::Toast || !object.GetComponent<RectTransform>()) RectTransform::Of(object).Fill();
  return window;
}

Task<> WindowContainer::Preload(WindowOptions options) {
  if (options.loadAsync) co_await Assets::Fetch(options.key);
  if (std::ranges::none_of(idle, [&](const auto& window) { return window && window->key == options.key; })) {
    idle.push_back(Build(options.key));
  }
}

Task<Ref<Window>> WindowContainer::Acquire(WindowOptions options) {
  co_await Preload(options);
  const auto found = std::ranges::find_if(idle, [&](const auto& other) { return other && other->key == options.key; });
  const Ref<Window> window = *found;
  idle.erase(found);
  window->pooled = options.pooling == PoolingPolicy::UseSettings ? settings.pooling
                                                                 : options.pooling == PoolingPolicy::EnablePooling;

  SceneObject& object = window->Owner();
  // The window has left the pool and no caller holds it yet, so a failed injection must destroy it
  // here.
  try {
    if (const Ref<Scope> scope = layers->CurrentScope()) object.Inject(*scope);
  } catch (...) {
    object.DestroyNow();
    throw;
  }
  // What is typed from now on is not meant for a field that the window covers.
  if (settings.kind != ContainerKind::Toast) Selectable::ClearSelection();
  const Ref<CanvasGroup> group = object.GetOrAddComponent<CanvasGroup>();
  // A window removed from below the top of a stack is pooled without fading, and so comes back
  // with its old alpha.
  group->alpha = 0;
  group->interactable = true;
  object.GetTransform().SetAsLastSibling();
  object.BeginRental();
  object.SetActive(true);
  Log::Info("Window: {}", options.key);
  co_return window;
}

Task<> WindowContainer::Prepare(Ref<Window> window, Args args) {
  try {
    co_await window->Initialize(args);
  } catch (...) {
    if (window) {
      window->Owner().SetActive(false);
      window->Owner().Destroy();
    }
    throw;
  }
}

Task<> WindowContainer::Animate(Ref<Window> window, bool entering, bool playAnimation,
                                std::function<void(float)> companion) {
  if (!window) co_return;
  const CancelToken replaced = window->fading.Renew();
  const WindowTransition transition = window->transition.value_or(settings.transition);
  const Ref<CanvasGroup> group = window->GetComponent<CanvasGroup>();
  // Starting from the present alpha avoids a jump: a window caught at 0.4 while entering leaves
  // from 0.4 to 0.
  const float startAlpha = group->alpha;
  const auto pose = [&](float progress) {
    group->alpha = std::lerp(startAlpha, entering ? 1.f : 0.f, Eased(Ease::OutQuad, progress));
    if (companion) companion(group->alpha);
    if (transition != WindowTransition::Pop) return;
    // OutBack swells a little beyond full size before it settles; on the way out the scale falls
    // evenly, to 0.95 halfway.
    const float grown = entering ? Eased(Ease::OutBack, progress) : 1 - progress;
    window->GetTransform().SetLocalScale(Vec3(std::lerp(kPopStartScale, 1.f, grown)));
  };
  const float seconds = playAnimation && transition != WindowTransition::None ? settings.seconds : 0;
  for (float elapsed = 0; elapsed < seconds; elapsed += Clock::UnscaledDeltaTime()) {
    pose(elapsed / seconds);
    co_await NextFrame();
    if (!window || replaced.IsCancelled()) co_return;
  }
  pose(1);
}

Task<> WindowContainer::Release(Ref<Window> window, Args args) {
  if (window) co_await Tolerate([&] { return window->Cleanup(args); });
  if (!window) co_return;
  SceneObject& object = window->Owner();
  object.SetActive(false);
  object.EndRental();
  if (window->pooled) {
    idle.push_back(window);
  } else {
    object.Destroy();
  }
}
