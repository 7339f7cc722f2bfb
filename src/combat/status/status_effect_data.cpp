/*
 * Registers the status data types, hashes the ids of status variables, and checks that the modules
 * of each status definition are given the instance type they ask for.
 */
#include "combat/status/status_effect_data.h"

#include "platform/assets/asset_check.h"
#include "platform/core/log.h"
#include "platform/data/type_registry.h"

REGISTER_TYPE(StatusEffectData)
REGISTER_TYPE(DamageOverTimeInstance)
REGISTER_TYPE(VFXInstance)
REGISTER_TYPE(StatusNameBool)
REGISTER_TYPE(StatusNameFloat)
REGISTER_TYPE(StatusNameInt)
REGISTER_TYPE(ComparableName)

int StatusNameId::GetHashCode() const {
  constexpr uint32_t kMix = 397;
  // Unsigned, so the products wrap around. A type of 1, an identifier of 2 and a `dbKey` of 5 give
  // 399 here and 158406 in the end.
  const uint32_t kind = (static_cast<uint32_t>(statusNameType) * kMix) ^ static_cast<uint32_t>(identifier);
  return static_cast<int>((kind * kMix) ^ static_cast<uint32_t>(dbKey));
}

ASSET_CHECK(Statuses) {
  check.Each("data/entities/statuses", [](const std::string&) {
    for (const auto& status : DataLab::GetAll<StatusEffectData>()) {
      for (const ModuleContainer& container : status->modules) {
        if (!container.module) throw std::runtime_error(status->title + " has a container without a module");
        const std::type_info* wanted = container.module->AttachModuleInstance().type;
        const ModuleInstance* given = container.moduleInstance.get();
        // The match is exact, so a subclass of the wanted type fails too.
        if (wanted && (!given || typeid(*given) != *wanted)) {
          throw std::runtime_error(fmt::format("A module of {} needs a {}", status->title, TypeName(*wanted)));
        }
      }
    }
  });
}
