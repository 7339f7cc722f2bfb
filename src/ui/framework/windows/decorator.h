#pragma once

#include <optional>
#include <vector>

#include "platform/core/task.h"
#include "platform/scene/component.h"

/// A component that adds behaviour to whichever screen or popup it lies in, without a subclass of that window.
class IDecorator {
 public:
  virtual ~IDecorator() = default;
  /// At each opening of `source`, the window. The token is cancelled when it closes.
  virtual Task<> Setup(Ref<Component> source, CancelToken token) = 0;
};

/// The decorators of one window.
class WindowDecorators {
 public:
  void Start(Component& window);
  void Stop() const { showing.Cancel(); }

 private:
  std::optional<std::vector<Ref<IDecorator>>> found;
  CancelSource showing;
};
