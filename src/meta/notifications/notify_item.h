#pragma once

#include <functional>
#include <memory>
#include <string>

#include "foundation/helpers/notify.h"
#include "platform/core/bus.h"
#include "platform/data/args.h"

/// An entry of the main menu's queue that shows a popup.
class INotifyPopup : public INotify {};

/// Carries an entry to the main menu's queue.
struct OnINotifyEvent {
  std::shared_ptr<INotify> notify;
};

template <class Item, class... Arguments>
void QueueNotify(Arguments&&... arguments) {
  Bus::Publish(OnINotifyEvent{std::make_shared<Item>(std::forward<Arguments>(arguments)...)});
}

using FinishNotify = std::function<void()>;

/// Opens a window through `open`, and ends on the frame after the action given to `open` has been called.
Task<> ShowUntilFinished(std::function<Task<>(FinishNotify finish)> open);
/// Opens a popup, and ends when it has closed. False if it did not open.
Task<bool> ShowPopupUntilClosed(std::string key, Args args = {});
