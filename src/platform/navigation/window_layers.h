#pragma once

#include <vector>

#include "platform/core/scope.h"
#include "platform/navigation/window_container.h"

/// The root of all windows: it makes one container for each entry of its settings, and outlives every scene. The game's
/// navigator derives from it. There is one at a time; a second destroys its own object.
class WindowLayers : public Component {
 public:
  AssetRef settings = "ui/window_layers";
  FIELDS(WindowLayers, settings)

  /// Empty while there is none.
  static Ref<WindowLayers> Current();

  /// The first container of a class, such as `ModalContainer`; empty if there is none.
  template <class Container>
  Ref<Container> Find() const {
    for (const Ref<WindowContainer>& container : containers) {
      if (container.Is<Container>()) return container.As<Container>();
    }
    return {};
  }

  /// True while any stack or the activities are changing.
  bool IsInTransition() const;

  /// Shows a window in the container for its kind, whichever that is. For tools: the game knows what it opens.
  Task<> Open(WindowOptions options, Args args = {});

  /// Windows are injected from the newest scope given here that still exists, so a battle can lend its own.
  void Inject(Scope& scope) override;
  Ref<Scope> CurrentScope() const;

  /// A subclass that overrides this calls it first, and goes on only if it is then the `Current` one.
  void OnCreate() override;

 private:
  std::vector<Ref<WindowContainer>> containers;
  std::vector<Ref<Scope>> scopes;
};
