#pragma once

#include "platform/core/global.h"
#include "platform/core/log.h"
#include "platform/scene/component.h"
#include "platform/scene/scenes.h"

/// How a singleton removes a duplicate, and what follows a destruction.
enum class SingletonPolicy {
  /// A duplicate goes at the end of the frame. After any destruction the instance is looked up, or made, again.
  Renewable,
  /// A duplicate goes at once. After any destruction there is no instance for the rest of the run, so such a component
  /// must not sit in a scene that gets unloaded.
  Final,
  /// A duplicate goes at once. The instance is replaced only when it is itself destroyed.
  Replaceable,
};

/// The base of a component of which the game wants exactly one, within reach of any code: `GameSetup::Instance()`.
/// A class that overrides OnCreate or OnDestroy calls this one's first.
template <class T, SingletonPolicy kPolicy = SingletonPolicy::Renewable>
class Singleton : public Component {
 public:
  /// The active component of this type in the scenes, or else a new one on an object that survives scene loads.
  static Ref<T> Instance() {
    State& state = Global<State>();
    if (state.applicationIsQuitting) return nullptr;
    if (!state._instance) state._instance = Scenes::FindComponent<T>();
    if (!state._instance) {
      const Ref<SceneObject> object = SceneObject::Create("(singleton) T");
      Scenes::KeepAcrossLoads(*object);
      state._instance = object->AddComponent<T>();
    }
    return state._instance;
  }

  /// Neither looks for an instance nor makes one.
  static bool IsInstanceValid() { return static_cast<bool>(Global<State>()._instance); }

  void OnCreate() override {
    const Ref<T> instance = Instance();
    if (!instance || instance == this) return;
    kPolicy == SingletonPolicy::Renewable ? Owner().Destroy() : Owner().DestroyNow();
    Log::Warning("Only one instance of the type T should exist!");
  }

  void OnDestroy() override {
    if (kPolicy == SingletonPolicy::Renewable) Global<State>()._instance.Reset();
    if (kPolicy == SingletonPolicy::Final) Global<State>().applicationIsQuitting = true;
  }

 private:
  struct State {
    Ref<T> _instance;
    bool applicationIsQuitting = false;
  };
};
