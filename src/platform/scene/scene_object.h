#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "platform/core/ref.h"
#include "platform/scene/component_search.h"

class Component;
class Scene;
class Transform;

/// Makes a component that belongs to no object yet. Defined in component.h.
template <class T>
std::shared_ptr<T> MakeComponent();

/// A named node of a scene: a Transform and the components that give it behaviour. The scene owns it; everything else
/// holds a Ref.
class SceneObject final : public Object, public ComponentSearch<SceneObject> {
 public:
  static constexpr int kLayerCount = 32;

  /// Without a parent it is a root of the active scene. Make it inactive to set it up before any hook runs.
  static Ref<SceneObject> Create(std::string name, Ref<Transform> parent = {}, bool active = true);
  SceneObject(const SceneObject&) = delete;
  ~SceneObject() override;

  std::string name;
  std::string tag;

  /// Unique while the engine runs, and the same in every replay.
  int InstanceId() const { return instanceId; }
  /// The names from the root down, for messages: "Menu/Tabs/Shop".
  std::string Path() const;
  int Layer() const { return layer; }
  void SetLayer(int layer);
  Transform& GetTransform() const;
  Scene& GetScene() const;
  /// Lets code take an object or a component alike.
  SceneObject& Owner() const { return const_cast<SceneObject&>(*this); }

  /// Its own switch.
  bool IsActiveSelf() const { return activeSelf; }
  /// True if it and all its parents are switched on.
  bool IsActive() const { return active; }
  /// Runs the hooks of the whole tree at once: every OnCreate that is due, then every OnEnable.
  void SetActive(bool on);

  /// On an active object, OnCreate and OnEnable have run when this returns.
  template <class T>
  Ref<T> AddComponent() {
    const std::shared_ptr<T> component = MakeComponent<T>();
    Attach(component);
    return component;
  }
  template <class T>
  Ref<T> GetOrAddComponent() {
    const Ref<T> existing = GetComponent<T>();
    return existing ? existing : AddComponent<T>();
  }
  void Attach(std::shared_ptr<Component> component);
  /// The Transform comes first.
  const std::vector<std::shared_ptr<Component>>& Components() const { return components; }

  /// Runs the OnBind that is still due on any component of the tree, active or not.
  void Bind();
  /// Injects every component of the tree, active or not.
  void Inject(Scope& scope) override;

  /// Destroys the tree at the end of the frame.
  void Destroy();
  void DestroyNow();

  /// Cancelled the next time this object becomes inactive, or is destroyed.
  CancelToken DisableToken() const;

  /// A pool brackets each use of the object with these.
  void BeginRental();
  void EndRental();
  /// Cancelled when the pooled object that this is, or is part of, goes back to its pool; it is already cancelled
  /// while the object lies there. For an object that no pool has rented out, it is the DestroyToken.
  CancelToken RentalToken() const;

 private:
  friend class Component;
  friend class Scene;
  friend class Transform;

  SceneObject() = default;
  /// Brings `active` of the tree up to date, and lists the objects for which it changed.
  void RefreshActive(std::vector<Ref<SceneObject>>& changed);
  static void RunActivationHooks(const std::vector<Ref<SceneObject>>& changed);
  void ApplyActivation();
  void CollectTree(std::vector<Ref<SceneObject>>& tree);

  std::vector<std::shared_ptr<Component>> components;
  Transform* transform = nullptr;
  /// Set on roots only.
  Scene* scene = nullptr;
  int instanceId = 0;
  int layer = 0;
  bool activeSelf = true;
  bool active = false;
  bool destroying = false;
  mutable std::optional<CancelSource> disabled;
  std::optional<CancelSource> rental;
};

/// One use of a pooled object. It reads as empty once the object has gone back to its pool, even if it is out again,
/// so whoever keeps one cannot touch the next user's object.
class Rental {
 public:
  Rental() = default;
  explicit Rental(const Ref<SceneObject>& object)
      : object(object), token(object ? object->RentalToken() : CancelToken()) {}

  Ref<SceneObject> Get() const { return token.IsCancelled() ? nullptr : object; }
  explicit operator bool() const { return static_cast<bool>(Get()); }
  SceneObject* operator->() const { return Get().operator->(); }
  const CancelToken& Token() const { return token; }

 private:
  Ref<SceneObject> object;
  CancelToken token;
};
