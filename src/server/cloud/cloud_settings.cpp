/*
 * Picks the API key for a route, keeping "send none" apart from "send an empty one".
 */
#include "server/cloud/cloud_settings.h"

REGISTER_TYPE(AzureFunctionSettings)

std::optional<std::string> AzureFunctionSettings::ApiKey(CloudKey key) const {
  switch (key) {
    case CloudKey::None:
      return std::nullopt;
    case CloudKey::Arena:
      // A present but empty value, because the transport adds the header whenever there is a
      // value.
      return "";
    case CloudKey::User:
      return Api_User;
    case CloudKey::LiveOps:
      return Api_LiveOps;
    case CloudKey::BossRaid:
      return Api_Bossraid;
    case CloudKey::Tower:
      return Api_Tower;
  }
  // Reached only by a value outside the enum.
  return std::nullopt;
}
