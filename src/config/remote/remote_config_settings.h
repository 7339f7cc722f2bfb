#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "config/remote/config_blueprint.h"
#include "foundation/settings/service_settings.h"
#include "platform/data/fields.h"

/// A remote key, and its value until one is fetched.
struct ConfigData {
  NESTED_ENUM(ValueType, Int, Float, String, Boolean)

  std::string Name;
  ValueType Type = ValueType::Int;
  std::string DefaultValue;
  FIELDS(ConfigData, Named("name", Name), Named("type", Type), Named("defaultValue", DefaultValue))
};

/// The remote keys of the game.
class RemoteConfigServiceSettings : public ServiceSettingsSingleton<RemoteConfigServiceSettings> {
 public:
  std::string PackageName() const override { return "RemoteConfig"; }

  /// Null when there is no such key.
  const ConfigData* GetData(std::string_view name) const;
  /// Throws when a default does not read as its type.
  ConfigBlueprint MakeBlueprint() const;

  bool automateFetching = true;
  std::vector<ConfigData> Configs;
  FIELDS(RemoteConfigServiceSettings, automateFetching, Named("configs", Configs))
};
