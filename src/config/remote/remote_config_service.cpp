/*
 * Chooses where the remote values come from once the outside services are ready, then passes that
 * provider the defaults. OnStart reaches Initialize directly or through the ready event, and the
 * provider's fetch events are raised again as the service's own. Before that there is no provider,
 * so Fetch does nothing and GetValue gives null.
 */
#include "config/remote/remote_config_service.h"

#include "config/remote/remote_config_settings.h"
#include "config/setup/game_setup.h"
#include "platform/core/global.h"
#include "platform/core/log.h"
#include "platform/services/remote_config_client.h"

REGISTER_COMPONENT(RemoteConfigService)

void RemoteConfigService::OnStart() {
  RemoteConfigServiceSettings::Instance().MakeBlueprint();  // A bad default should fail here, not in the starter.
  Log::Info("Finish config default value");

  RemoteServices& services = Global<RemoteServices>();
  if (services.isReady) {
    Initialize();
  } else {
    services.ready.Subscribe(this, &RemoteConfigService::Initialize);
  }
}

void RemoteConfigService::Initialize() {
  // If the event were raised again, this would otherwise build a second provider and drop the one
  // in use.
  Global<RemoteServices>().ready.UnsubscribeAll(this);
  const RemoteConfigServiceSettings& settings = RemoteConfigServiceSettings::Instance();
  ConfigBlueprint blueprint = settings.MakeBlueprint();

  if (GameSetup::IsTestServerBridge()) {
    _configProvider = std::make_unique<NullConfigProvider>();
  } else {
    Log::Info("The remote config comes from the remote service");
    _configProvider =
        std::make_unique<RemoteServiceConfigProvider>(RemoteConfigClient(), std::make_unique<ConfigPlayerPrefCache>());
  }
  // Subscribed before the defaults are set: NullConfigProvider raises success inside Fetch itself,
  // so a later subscriber could miss it.
  _configProvider->OnFetchSuccess.Subscribe(this, [this] { OnFetchSuccess(); });
  _configProvider->OnFetchError.Subscribe(this, [this] { OnFetchError(); });
  if (settings.automateFetching) _configProvider->OnSetDefaultComplete.Subscribe(this, &RemoteConfigService::Fetch);
  _configProvider->SetDefaultValues(std::move(blueprint));
}

void RemoteConfigService::Fetch() {
  if (_configProvider) _configProvider->Fetch();
}

std::unique_ptr<IConfigValue> RemoteConfigService::GetValue(const std::string& configKey) const {
  return _configProvider ? _configProvider->GetValue(configKey) : nullptr;
}
