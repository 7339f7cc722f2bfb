#pragma once

#include <functional>
#include <memory>
#include <typeindex>
#include <unordered_map>
#include <vector>

#include "platform/core/ref.h"

enum class ServiceLifetime {
  Singleton,  ///< One for the scope that registered it, made on first use.
  Transient,  ///< A new one for each Resolve.
};

/// Hands out services by their type, and asks its parent for those that it lacks. It owns the services that it makes,
/// and calls their Inject after making them, so services may need each other.
///
///     scope.Register<IUserService, UserService>();
///     sceneObject.Inject(scope);  // reaches every component in the tree
class Scope : public Object {
 public:
  explicit Scope(Ref<Scope> parent = {}) : parent(std::move(parent)) {}
  Scope(const Scope&) = delete;
  ~Scope() override;

  template <class Service, class Implementation = Service>
  void Register(ServiceLifetime lifetime = ServiceLifetime::Singleton) {
    RegisterFactory<Service>([](Scope&) { return std::make_shared<Implementation>(); }, lifetime);
  }
  template <class Service>
  void RegisterFactory(std::function<std::shared_ptr<Object>(Scope&)> make,
                       ServiceLifetime lifetime = ServiceLifetime::Singleton) {
    entries.insert_or_assign(typeid(Service), Entry{.make = std::move(make), .lifetime = lifetime});
  }
  /// Something that is owned elsewhere, such as a component. It is not injected.
  template <class Service>
  void RegisterInstance(const Ref<Service>& instance) {
    entries.insert_or_assign(typeid(Service), Entry{.instance = instance.GetObject()});
  }
  /// Answers for Service with whatever is registered for Registered.
  template <class Service, class Registered>
  void RegisterAlias() {
    entries.insert_or_assign(typeid(Service), Entry{.aliasOf = &typeid(Registered)});
  }

  /// Throws if neither this scope nor one above it has the service.
  template <class Service>
  Ref<Service> Resolve() {
    Ref<Service> service = TryResolve<Service>();
    if (!service) ThrowMissing(typeid(Service));
    return service;
  }
  template <class Service>
  Ref<Service> TryResolve() {
    return Find(typeid(Service)).As<Service>();
  }

  /// Destroys the services that this scope made, newest first, and forgets its registrations.
  void Dispose();

 private:
  struct Entry {
    std::function<std::shared_ptr<Object>(Scope&)> make;
    ServiceLifetime lifetime = ServiceLifetime::Singleton;
    Ref<Object> instance;
    const std::type_info* aliasOf = nullptr;
  };

  Ref<Object> Find(const std::type_info& type);
  [[noreturn]] static void ThrowMissing(const std::type_info& type);

  Ref<Scope> parent;
  std::unordered_map<std::type_index, Entry> entries;
  std::vector<std::shared_ptr<Object>> owned;
};
