#pragma once

#include <memory>
#include <typeinfo>

#include "foundation/datalab/data_entity.h"
#include "platform/core/task.h"
#include "platform/data/asset_ref.h"

class IAgent;
class StatusEffect;

/// The parameters of one use of a module.
class ModuleInstance {
 public:
  virtual ~ModuleInstance() = default;
  FIELDS(ModuleInstance)
};

class DamageOverTimeInstance : public ModuleInstance {
 public:
  float intervalSeconds = 1;
  FIELDS(DamageOverTimeInstance, intervalSeconds)
};

class VFXInstance : public ModuleInstance {
 public:
  AssetRef assetReference;
  FIELDS(VFXInstance, assetReference)
};

/// The kind of parameters that a module must be paired with.
struct AttachModuleInstanceAttribute {
  const std::type_info* type = nullptr;  // null for a module that takes none
};

/// What one stack of a status gives to one of its modules.
struct ModuleRun {
  Ref<IAgent> source;
  Ref<IAgent> agent;  // the bearer
  std::shared_ptr<StatusEffect> statusEffect;
  std::shared_ptr<ModuleInstance> moduleInstance;
  /// Cancelled when the stack goes or the bearer dies.
  CancelToken token;
};

/// One thing that a status does, such as hurting, slowing or showing flames. It never removes its own status.
class Module : public DataEntity {
 public:
  virtual Task<> EnableModule(ModuleRun run) = 0;
  virtual AttachModuleInstanceAttribute AttachModuleInstance() const { return {}; }
};

struct ModuleContainer {
  std::shared_ptr<Module> module;
  std::shared_ptr<ModuleInstance> moduleInstance;
  FIELDS(ModuleContainer, module, moduleInstance)
};
