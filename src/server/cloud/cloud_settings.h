#pragma once

#include <map>
#include <optional>
#include <string>

#include "foundation/settings/service_settings.h"

/// Which API key a route asks for.
enum class CloudKey { None, Arena, User, LiveOps, BossRaid, Tower };

/// Where the cloud functions are, and the keys that open them.
class AzureFunctionSettings : public ServiceSettingsSingleton<AzureFunctionSettings> {
 public:
  std::string PackageName() const override { return "Cloud"; }

  /// The arena's is the empty text, which is still sent.
  std::optional<std::string> ApiKey(CloudKey key) const;

  std::string URL_DEVELOPMENT;
  std::string URL;  // ends in '/'
  std::string URL_Cache;
  std::string titleId;  // by which the game back end knows this game
  std::string Api_User;
  std::string Api_LiveOps;
  std::string Api_Bossraid;
  std::string Api_Tower;
  std::map<std::string, std::string> accessKeys;  // by route text; sent as the query value "code"
  FIELDS(AzureFunctionSettings, URL_DEVELOPMENT, URL, URL_Cache, titleId, Named("api_user", Api_User),
         Named("api_liveops", Api_LiveOps), Named("api_bossraid", Api_Bossraid), Named("api_tower", Api_Tower),
         accessKeys)
};

/// The remote-config values "arena_config", "tower_config" and "bossraid_config".
struct FeatureOnlineRemoteConfigFirebase {
  bool enable = false;
  bool maintance_enable = false;  // for the boss raid's rest time
  FIELDS(FeatureOnlineRemoteConfigFirebase, enable, maintance_enable)
};
