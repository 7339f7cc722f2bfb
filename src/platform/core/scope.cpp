/*
 * Finds services by type, following aliases and parents, and makes them on request. It owns those
 * it makes, which lets disposal end them in reverse.
 */
#include "platform/core/scope.h"

#include <stdexcept>

#include "platform/core/log.h"

Scope::~Scope() { Dispose(); }

void Scope::Dispose() {
  entries.clear();
  while (!owned.empty()) {
    const std::shared_ptr<Object> service = std::move(owned.back());
    owned.pop_back();
    service->EndLife();
  }
}

Ref<Object> Scope::Find(const std::type_info& type) {
  const auto found = entries.find(type);
  if (found == entries.end()) return parent ? parent->Find(type) : nullptr;
  Entry& entry = found->second;
  if (entry.aliasOf) return Find(*entry.aliasOf);
  if (entry.instance || !entry.make) return entry.instance;

  const std::shared_ptr<Object> service = entry.make(*this);
  // Set before Inject, so a service that needs this one back finds it here.
  if (entry.lifetime == ServiceLifetime::Singleton) entry.instance = service;
  // If this throws the service goes, and the next Resolve tries again.
  service->Inject(*this);
  // Added after Inject, so whatever this scope makes during the injection outlasts this service.
  owned.push_back(service);
  return service;
}

void Scope::ThrowMissing(const std::type_info& type) {
  throw std::logic_error("No service is registered for " + TypeName(type));
}
