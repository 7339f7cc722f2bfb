/*
 * Puts together the authoring path of a settings asset, and tells whether one exists under a
 * class's name.
 */
#include "foundation/settings/service_settings.h"

#include "platform/data/json.h"

std::string ServiceSettings::SettingsFolderPath() const {
  // For a package "Shop", an editor-only class ends in "Shop/Editor/Resources", any other in
  // "Shop/Resources".
  return fmt::format("{}/{}{}/Resources", SettingsPath, PackageName(), IsEditorOnly() ? "/Editor" : "");
}

std::string ServiceSettings::SettingsFileName() const { return TypeName(typeid(*this)); }

std::string ServiceSettings::SettingsFilePath() const {
  return SettingsFolderPath() + "/" + SettingsFileName() + ".asset";
}

bool ServiceSettings::HasAsset(const std::string& className) {
  if (!Assets::Exists(className)) return false;
  const Json* type = Assets::LoadJson(className).Find("$type");
  return !type || *type == Json(className);
}
