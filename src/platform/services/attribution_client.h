#pragma once

#include <string>

#include "platform/core/global.h"
#include "platform/services/report_log.h"

/// The client of a service that works out what a player's arrival was worth.
class IAttributionClient {
 public:
  virtual ~IAttributionClient() = default;

  virtual void Initialize() = 0;
  virtual void TrackAdRevenue(const std::string& adPlatform, const std::string& currency, double revenue) = 0;
  virtual void TrackPurchase(const std::string& productId, const std::string& transactionId,
                             const std::string& currency, double revenue) = 0;
};

/// The stand-in for that service, as `Global<LocalAttributionClient>()`.
class LocalAttributionClient : public IAttributionClient {
 public:
  void Initialize() override { log.SetCollecting(true); }
  void TrackAdRevenue(const std::string& adPlatform, const std::string& currency, double revenue) override {
    log.Add(Json::Object({{"adPlatform", adPlatform}, {"currency", currency}, {"revenue", revenue}}));
  }
  void TrackPurchase(const std::string& productId, const std::string& transactionId, const std::string& currency,
                     double revenue) override {
    log.Add(Json::Object(
        {{"productId", productId}, {"transactionId", transactionId}, {"currency", currency}, {"revenue", revenue}}));
  }

  ReportLog log{"attribution.jsonl"};
};

/// The client that the game talks to.
inline IAttributionClient& AttributionClient() { return Global<LocalAttributionClient>(); }
