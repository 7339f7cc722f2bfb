#pragma once

#include <memory>
#include <string>

#include "config/remote/config_blueprint.h"
#include "platform/core/event.h"
#include "platform/core/object.h"
#include "platform/core/task.h"

class IRemoteConfigClient;

/// One remote value, readable as any type.
class IConfigValue {
 public:
  virtual ~IConfigValue() = default;
  virtual float Float() const = 0;
  virtual int Int() const = 0;
  virtual std::string String() const = 0;
  virtual bool Boolean() const = 0;
};

/// Where the remote values come from.
class IConfigProvider {
 public:
  virtual ~IConfigProvider() = default;
  virtual std::unique_ptr<IConfigValue> GetValue(const std::string& id) const = 0;
  virtual void SetDefaultValues(ConfigBlueprint config) = 0;
  virtual void Fetch() = 0;

  Event<> OnFetchSuccess;
  Event<> OnFetchError;
  Event<> OnSetDefaultComplete;
};

/// Serves the values of the remote-config client, which starts from those cached by the last launch. An operation that
/// cannot even be started raises no event.
class RemoteServiceConfigProvider : public Object, public IConfigProvider {
 public:
  RemoteServiceConfigProvider(IRemoteConfigClient& client, std::unique_ptr<IConfigCache> cache)
      : client(client), cache(std::move(cache)) {}

  std::unique_ptr<IConfigValue> GetValue(const std::string& id) const override;
  void SetDefaultValues(ConfigBlueprint config) override;
  void Fetch() override;

 private:
  Task<> AfterDefaults(Task<> setting);
  Task<> AfterFetch(Task<> fetching);

  IRemoteConfigClient& client;
  std::unique_ptr<IConfigCache> cache;
  ConfigBlueprint blueprint;
};

/// Serves the defaults alone. Reading a value as a type that it cannot be converted to throws.
class NullConfigProvider : public IConfigProvider {
 public:
  std::unique_ptr<IConfigValue> GetValue(const std::string& id) const override;
  void SetDefaultValues(ConfigBlueprint config) override;
  void Fetch() override { OnFetchSuccess(); }

 private:
  OrderedMap<std::string, ConfigBlueprint::Value> values;
};
