/*
 * Turns the table of remote keys, whose defaults are all stored as text, into a typed blueprint.
 * Each default is parsed by its row's type and throws if it does not fit, so the asset check,
 * which builds the same blueprint, meets a bad row too.
 */
#include "config/remote/remote_config_settings.h"

#include "config/core/row_index.h"
#include "platform/assets/asset_check.h"
#include "platform/text/number_text.h"

REGISTER_TYPE(RemoteConfigServiceSettings)

const ConfigData* RemoteConfigServiceSettings::GetData(std::string_view name) const {
  return FindRow(Configs, &ConfigData::Name, name);
}

// An Int row with the text "12" is set as the number 12, while a String row keeps its text
// unchanged.
ConfigBlueprint RemoteConfigServiceSettings::MakeBlueprint() const {
  ConfigBlueprint blueprint;
  for (const auto& [name, type, text] : Configs) {
    switch (type) {
      case ConfigData::ValueType::Int:
        blueprint.SetInt(name, Parse<int>(text));
        break;
      case ConfigData::ValueType::Float:
        blueprint.SetFloat(name, Parse<float>(text));
        break;
      case ConfigData::ValueType::String:
        blueprint.SetString(name, text);
        break;
      case ConfigData::ValueType::Boolean:
        blueprint.SetBool(name, Parse<bool>(text));
        break;
    }
  }
  return blueprint;
}

ASSET_CHECK(RemoteConfigDefaults) { RemoteConfigServiceSettings::Instance().MakeBlueprint().Export(); }
