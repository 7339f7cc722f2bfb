#pragma once

#include <memory>
#include <string>

#include "config/remote/config_providers.h"
#include "platform/core/event.h"
#include "platform/scene/component.h"

/// `Global<RemoteServices>()`: whether the clients of the outside services can be used yet. Whoever starts them sets
/// the flag and then raises the event.
struct RemoteServices {
  bool isReady = false;
  Event<> ready;
};

/// The switches and parameters that can be changed without a new build.
class IRemoteConfigService {
 public:
  virtual ~IRemoteConfigService() = default;

  /// Does nothing until the outside services are ready.
  virtual void Fetch() = 0;
  /// The fetched value, else the cached one, else the default. Null until the outside services are ready.
  virtual std::unique_ptr<IConfigValue> GetValue(const std::string& configKey) const = 0;

  /// The boot sets it after the first successful fetch.
  bool IsInitialized = false;
  Event<> OnFetchSuccess;
  Event<> OnFetchError;
};

/// Hands the game's remote keys to a provider once the outside services are ready, and has it fetch their values.
class RemoteConfigService : public Component, public IRemoteConfigService {
 public:
  void OnStart() override;

  void Fetch() override;
  std::unique_ptr<IConfigValue> GetValue(const std::string& configKey) const override;

 private:
  void Initialize();

  std::unique_ptr<IConfigProvider> _configProvider;
};
