#pragma once

#include "platform/core/event.h"
#include "platform/scene/component.h"

/// A window that a stand-in for an outside service puts over the whole game. It works at any time scale, and while one
/// is open the back key is its own.
class ServiceCard : public Component {
 public:
  static bool IsShowing();

  void OnFrame() override;

 protected:
  /// Lies outside the game's windows, and stays through a change of scene.
  template <class Card>
  static Ref<Card> Show(const char* key) {
    return OpenTemplate(key).template As<Card>();
  }
  void Close() { Owner().Destroy(); }

 private:
  static Ref<ServiceCard> OpenTemplate(const char* key);
};
