/*
 * Serves config values by key, from a remote client or from defaults held in memory. The remote
 * provider needs its defaults before a fetch, because the blueprint they leave behind lists the
 * keys to refresh. Cached values go over those defaults first; a successful fetch then updates the
 * blueprint and, after it, the cache. Values are converted only when a caller asks for a type.
 */
#include "config/remote/config_providers.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "platform/core/log.h"
#include "platform/services/remote_config_client.h"
#include "platform/text/format.h"

namespace {

/// Towards zero. The number comes from outside, so it may be anything.
int ToInt(double number) {
  using Limits = std::numeric_limits<int>;
  // Casting NaN or a number out of range to int is undefined, and `clamp` lets NaN through. So NaN
  // becomes 0, and 1e12 becomes the largest int.
  return std::isnan(number) ? 0 : static_cast<int>(std::clamp<double>(number, Limits::min(), Limits::max()));
}

class RemoteServiceConfigValue : public IConfigValue {
 public:
  explicit RemoteServiceConfigValue(RemoteValue value) : value(std::move(value)) {}

  float Float() const override { return static_cast<float>(value.AsNumber()); }
  int Int() const override { return ToInt(value.AsNumber()); }
  std::string String() const override { return value.text; }
  bool Boolean() const override { return value.AsBool(); }

 private:
  RemoteValue value;
};

// Wraps a value already at hand, whatever type it is held as, and also serves to turn the defaults
// into text.
class NullConfigValue : public IConfigValue {
 public:
  explicit NullConfigValue(ConfigBlueprint::Value value) : value(std::move(value)) {}

  float Float() const override { return As<float>(); }
  int Int() const override {
    const float* number = std::get_if<float>(&value);
    // A held float is rounded, so 2.7 gives 3, where a remote 2.7 is cut to 2.
    return number ? ToInt(std::nearbyint(*number)) : As<int>();
  }
  std::string String() const override {
    return std::visit([](const auto& held) { return ToText(held); }, value);
  }
  bool Boolean() const override { return As<bool>(); }

 private:
  template <class T>
  T As() const {
    return std::visit(
        []<class Held>(const Held& held) {
          // Text has to be parsed, while numbers and flags are cast, so any number but 0 is true.
          if constexpr (std::is_same_v<Held, std::string>) {
            return Parse<T>(held);
          } else {
            return static_cast<T>(held);
          }
        },
        value);
  }

  ConfigBlueprint::Value value;
};

}  // namespace

std::unique_ptr<IConfigValue> RemoteServiceConfigProvider::GetValue(const std::string& id) const {
  return std::make_unique<RemoteServiceConfigValue>(client.GetValue(id));
}

void RemoteServiceConfigProvider::SetDefaultValues(ConfigBlueprint config) {
  // Comes before the export, so the client's defaults are the values kept from an earlier fetch
  // wherever there are some.
  cache->Load(config);
  blueprint = std::move(config);
  try {
    IRemoteConfigClient::Values defaults;
    // The client takes text for every type. A key with two types makes `Export` throw, which ends
    // in the log line below; the blueprint has been replaced by then.
    for (const auto& [key, value] : blueprint.Export()) defaults[key] = NullConfigValue(value).String();
    // The task is not awaited here; `OnSetDefaultComplete` tells when it is done.
    AfterDefaults(client.SetDefaults(std::move(defaults))).Forget();
  } catch (const std::exception& error) {
    Log::Info("The remote config has no defaults: {}", error.what());
  }
}

void RemoteServiceConfigProvider::Fetch() {
  try {
    AfterFetch(client.Fetch(0)).Forget();
  } catch (const std::exception& error) {
    Log::Info("The remote config is not fetched: {}", error.what());
  }
}

Task<> RemoteServiceConfigProvider::AfterDefaults(Task<> setting) {
  co_await setting;
  OnSetDefaultComplete();
}

Task<> RemoteServiceConfigProvider::AfterFetch(Task<> fetching) {
  co_await fetching;
  // A fetch can end without success. The blueprint and the cache then stay as they were.
  if (client.LastFetchStatus() != RemoteFetchStatus::Success) {
    OnFetchError();
    co_return;
  }
  // Comes before the reads, so that they see the fetched values.
  co_await client.Activate();
  // Each key is read as the type that the blueprint has it under, and keys unknown to the
  // blueprint are ignored.
  for (const auto& key : blueprint.StringKeys()) blueprint.SetString(key, GetValue(key)->String());
  for (const auto& key : blueprint.IntKeys()) blueprint.SetInt(key, GetValue(key)->Int());
  for (const auto& key : blueprint.FloatKeys()) blueprint.SetFloat(key, GetValue(key)->Float());
  for (const auto& key : blueprint.BoolKeys()) blueprint.SetBool(key, GetValue(key)->Boolean());
  // Saved after the four loops, so the cache gets the complete set, and before success is
  // announced.
  cache->Cache(blueprint);
  OnFetchSuccess();
}

std::unique_ptr<IConfigValue> NullConfigProvider::GetValue(const std::string& id) const {
  // An id without a default gives an empty text rather than the exception of `at`.
  return std::make_unique<NullConfigValue>(values.contains(id) ? values.at(id) : std::string());
}

void NullConfigProvider::SetDefaultValues(ConfigBlueprint config) {
  // An exception for a key with two types reaches the caller here, and the previous values stay in
  // place.
  values = config.Export();
  OnSetDefaultComplete();
}
