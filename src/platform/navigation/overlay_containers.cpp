/*
 * Shows and hides two kinds of overlay window: activities, held one to a key, and toasts, which
 * may share a key. Showing acquires a window, records it, then prepares and animates it; hiding
 * removes the record first, then animates and releases. Activity requests pass through InTurn,
 * while toast requests run directly and may overlap.
 */
#include "platform/navigation/overlay_containers.h"

#include "platform/core/wait.h"

Task<> ActivityContainer::Show(WindowOptions options, Args args) {
  // Captures copies of the arguments, so the work does not depend on references to the caller's
  // variables.
  return InTurn([=, this] { return RunShow(options, args); });
}

Task<> ActivityContainer::Hide(std::string key, bool playAnimation) {
  return InTurn([=, this] { return RunHide(key, playAnimation); });
}

Ref<ActivityWindow> ActivityContainer::Find(const std::string& key) const {
  const auto found = activities.find(key);
  return found == activities.end() ? nullptr : found->second;
}

int ActivityContainer::Count() const {
  // An entry can hold a null reference, which is not counted. Find returns null for it too, so
  // RunShow can fill that key again.
  return static_cast<int>(std::ranges::count_if(activities, [](const auto& entry) { return bool(entry.second); }));
}

Task<> ActivityContainer::RunShow(WindowOptions options, Args args) {
  if (Find(options.key)) co_return;
  const Ref<Window> activity = co_await Acquire(options);
  activities[options.key] = activity.As<ActivityWindow>();
  try {
    co_await Prepare(activity, args);
  } catch (...) {
    // Frees the key after a failed preparation, so that a later Show is not taken for a repeat.
    activities.erase(options.key);
    throw;
  }
  co_await Animate(activity, true, options.playAnimation);
}

Task<> ActivityContainer::RunHide(std::string key, bool playAnimation) {
  const Ref<ActivityWindow> activity = Find(key);
  activities.erase(key);
  co_await Animate(activity, false, playAnimation);
  co_await Release(activity, {});
}

Task<Ref<ToastWindow>> ToastContainer::Show(WindowOptions options, Args args) {
  const auto toast = (co_await Acquire(options)).As<ToastWindow>();
  // Drops null references before adding the new toast, so they do not pile up.
  toasts = Toasts();
  toasts.push_back(toast);
  // It enters at once, because a toast may play its whole part within its Initialize.
  const Task<> entry = Animate(toast, true, options.playAnimation);
  co_await Prepare(toast, args);
  co_await entry;
  co_return toast;
}

Task<> ToastContainer::Hide(Ref<ToastWindow> toast, bool playAnimation) {
  // Removing the toast from the list claims it: a second Hide for the same toast finds nothing and
  // stops before releasing it again.
  if (std::erase(toasts, toast) == 0) co_return;
  co_await Animate(toast, false, playAnimation);
  co_await Release(toast, {});
}

Task<> ToastContainer::HideAll(std::string key, bool playAnimation) {
  std::vector<Task<>> hiding;
  // Toasts() returns a copy, so Hide can erase from `toasts` without upsetting this loop.
  for (const Ref<ToastWindow>& toast : Toasts()) {
    if (toast && toast->Key() == key) hiding.push_back(Hide(toast, playAnimation));
  }
  return WhenAll(hiding);
}

std::vector<Ref<ToastWindow>> ToastContainer::Toasts() const {
  std::vector<Ref<ToastWindow>> alive = toasts;
  std::erase(alive, nullptr);
  return alive;
}
