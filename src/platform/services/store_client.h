#pragma once

#include <string>
#include <vector>

#include "platform/assets/string_tables.h"

/// Something that the store sells.
struct StoreProduct {
  std::string id;
  LocalizedString name;
  double price = 0;
  std::string currency = "USD";
};

struct StorePurchase {
  StoreProduct product;
  std::string transactionId;
};

/// The client of the store that takes real money. It answers through its events, on a later frame.
class IStoreClient {
 public:
  virtual ~IStoreClient() = default;

  /// From here on it also reports what was paid for but never finished, such as before the game was last closed.
  virtual void Initialize(std::vector<StoreProduct> catalogue) = 0;
  virtual void Purchase(const std::string& productId) = 0;
  /// The player has what the transaction paid for, or it is on record. Until then it is reported at every start.
  virtual void Finish(const std::string& transactionId) = 0;
  /// As the player reads it; empty for a product that the store does not have.
  virtual std::string PriceText(const std::string& productId) const = 0;

  Event<StorePurchase> completed;
  /// The payment has not arrived yet, which is said again at each start. `completed` follows, maybe only after one.
  Event<StorePurchase> pending;
  /// With the product's id and the reason.
  Event<std::string, std::string> failed;
};

/// The client that the game talks to.
IStoreClient& StoreClient();
