#pragma once

#include <map>
#include <string>
#include <vector>

#include "platform/navigation/window_container.h"

/// The activities, at most one to a key. Shows and hides take place in the order in which they were asked for.
class ActivityContainer : public WindowContainer {
 public:
  /// Does nothing for an activity that is showing already.
  Task<> Show(WindowOptions options, Args args = {});
  /// Does nothing for one that is not.
  Task<> Hide(std::string key, bool playAnimation = true);

  /// An activity is found from before its `Initialize` until it starts to leave.
  Ref<ActivityWindow> Find(const std::string& key) const;
  int Count() const;

 protected:
  bool Accepts(const Window& window) const override { return dynamic_cast<const ActivityWindow*>(&window); }

 private:
  Task<> RunShow(WindowOptions options, Args args);
  Task<> RunHide(std::string key, bool playAnimation);

  std::map<std::string, Ref<ActivityWindow>> activities;
};

/// The toasts. They do not wait for each other, and one may hide itself at any time, even in its `Initialize`.
class ToastContainer : public WindowContainer {
 public:
  Task<Ref<ToastWindow>> Show(WindowOptions options, Args args = {});
  /// Does nothing for a toast that is not showing.
  Task<> Hide(Ref<ToastWindow> toast, bool playAnimation = true);
  /// Every toast of that key.
  Task<> HideAll(std::string key, bool playAnimation = true);

  std::vector<Ref<ToastWindow>> Toasts() const;

 protected:
  bool Accepts(const Window& window) const override { return dynamic_cast<const ToastWindow*>(&window); }

 private:
  std::vector<Ref<ToastWindow>> toasts;
};
