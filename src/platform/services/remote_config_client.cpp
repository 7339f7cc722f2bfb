/*
 * Moves remote values through three stages: ReadServed gathers them, Fetch keeps them in
 * `fetched`, and Activate copies them to `active`, where GetValue looks before the defaults. A
 * fetch alone therefore changes nothing that the game reads.
 */
#include "platform/services/remote_config_client.h"

#include <algorithm>

#include "platform/core/global.h"
#include "platform/core/log.h"
#include "platform/core/wait.h"
#include "platform/data/json.h"
#include "platform/storage/files.h"
#include "platform/text/number_text.h"

namespace {

constexpr std::string_view kServedFile = "remote_config.json";

}  // namespace

double RemoteValue::AsNumber() const { return TryParse<double>(text).value_or(0); }

bool RemoteValue::AsBool() const { return TryParse<bool>(text).value_or(AsNumber() != 0); }

IRemoteConfigClient& RemoteConfigClient() { return Global<LocalRemoteConfigClient>(); }

Task<> LocalRemoteConfigClient::Configure(int fetchTimeoutMs, int minimumFetchIntervalMs) {
  timeoutSeconds = static_cast<float>(fetchTimeoutMs) / 1000;
  minimumIntervalSeconds = minimumFetchIntervalMs / 1000.0;
  return NextFrame();
}

Task<> LocalRemoteConfigClient::SetDefaults(Values values) {
  defaults = std::move(values);
  return NextFrame();
}

Task<> LocalRemoteConfigClient::Fetch(double cacheExpirySeconds) {
  const double age = TimeOn(TimeKind::Real) - lastSuccessTime;
  // The longer of the two limits wins: with an expiry of 0 and a minimum of 3600 seconds, values
  // 1200 seconds old are kept. After a failure there is no such pause.
  if (status == RemoteFetchStatus::Success && age < std::max(cacheExpirySeconds, minimumIntervalSeconds)) co_return;

  const float latency = Network::With(conditions).latency;
  // A latency of 90 seconds against a timeout of 60 fails after 60.
  co_await DelayUnscaled(std::min(latency, timeoutSeconds));
  // Set first, so that each early way out below leaves a failure behind.
  status = RemoteFetchStatus::Failure;
  if (latency > timeoutSeconds || !Network::With(conditions).Delivers()) co_return;
  try {
    // If reading throws, the values fetched earlier stay.
    fetched = ReadServed();
    status = RemoteFetchStatus::Success;
    lastSuccessTime = TimeOn(TimeKind::Real);
  } catch (const std::exception& error) {
    Log::Warning("{} cannot be served: {}", kServedFile, error.what());
  }
}

Task<> LocalRemoteConfigClient::Activate() {
  active = fetched;
  return NextFrame();
}

RemoteValue LocalRemoteConfigClient::GetValue(std::string_view key) const {
  for (const Values* values : {&active, &defaults}) {
    if (const auto entry = values->find(key); entry != values->end()) return {entry->second};
  }
  return {};
}

IRemoteConfigClient::Values LocalRemoteConfigClient::ReadServed() const {
  Values values = served;
  const Json file = Json::Parse(Files::Read(Files::InDataFolder(kServedFile)).value_or("{}"));
  for (const auto& [key, value] : file.Members()) {
    // try_emplace leaves existing keys alone, which lets `served` win over the file. A number 5
    // becomes the text "5".
    values.try_emplace(key, value.IsString() ? value.AsString() : value.Dump());
  }
  return values;
}
