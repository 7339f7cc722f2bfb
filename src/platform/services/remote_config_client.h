#pragma once

#include <map>
#include <string>
#include <string_view>

#include "platform/core/object.h"
#include "platform/core/task.h"
#include "platform/net/network.h"

enum class RemoteFetchStatus { Pending, Success, Failure };

/// A remote value. All of them travel as text; a reading that does not fit gives zero or false.
struct RemoteValue {
  double AsNumber() const;
  bool AsBool() const;

  std::string text;
};

/// The client of a service that changes switches and parameters without a new build.
class IRemoteConfigClient {
 public:
  using Values = std::map<std::string, std::string, std::less<>>;

  virtual ~IRemoteConfigClient() = default;

  virtual Task<> Configure(int fetchTimeoutMs, int minimumFetchIntervalMs) = 0;
  virtual Task<> SetDefaults(Values values) = 0;
  /// Ends without an error either way: ask `LastFetchStatus`. Values younger than the expiry are not fetched again.
  virtual Task<> Fetch(double cacheExpirySeconds) = 0;
  virtual RemoteFetchStatus LastFetchStatus() const = 0;
  /// Puts the fetched values in force.
  virtual Task<> Activate() = 0;
  /// The value in force, else the default, else the empty text.
  virtual RemoteValue GetValue(std::string_view key) const = 0;
};

/// The stand-in for that service, as `Global<LocalRemoteConfigClient>()`. It serves the members of "remote_config.json"
/// in the data folder, if there is one, and over them `served`. It obeys the network's conditions and its own.
class LocalRemoteConfigClient : public Object, public IRemoteConfigClient {
 public:
  Task<> Configure(int fetchTimeoutMs, int minimumFetchIntervalMs) override;
  Task<> SetDefaults(Values values) override;
  Task<> Fetch(double cacheExpirySeconds) override;
  RemoteFetchStatus LastFetchStatus() const override { return status; }
  Task<> Activate() override;
  RemoteValue GetValue(std::string_view key) const override;

  Values served;
  NetworkConditions conditions;

 private:
  Values ReadServed() const;

  Values defaults;
  Values fetched;
  Values active;
  RemoteFetchStatus status = RemoteFetchStatus::Pending;
  double lastSuccessTime = 0;
  float timeoutSeconds = 60;
  double minimumIntervalSeconds = 0;
};

/// The client that the game talks to.
IRemoteConfigClient& RemoteConfigClient();
