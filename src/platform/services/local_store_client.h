#pragma once

#include <cstdint>

#include "platform/core/task.h"
#include "platform/data/fields.h"
#include "platform/net/network.h"
#include "platform/services/store_client.h"

/// The stand-in for the store, as `Global<LocalStoreClient>()`. It takes no money: a `StoreCard` asks the player what
/// becomes of a purchase. It obeys the network's conditions and its own.
class LocalStoreClient : public Object, public IStoreClient {
 public:
  void Initialize(std::vector<StoreProduct> catalogue) override;
  void Purchase(const std::string& productId) override { Ask(productId).Forget(); }
  void Finish(const std::string& transactionId) override;
  std::string PriceText(const std::string& productId) const override;

  NetworkConditions conditions;
  int approvalSeconds = 60;  // until a payment that was put off arrives

 private:
  /// A purchase that the game has not finished.
  struct Payment {
    std::string transactionId;
    std::string productId;
    int64_t dueTime = 0;  // when it arrives, in seconds since 1970
    FIELDS(Payment, transactionId, productId, dueTime)
  };

  Task<> Ask(std::string productId);
  Task<> Report(Payment payment);
  const StoreProduct* Find(const std::string& productId) const;
  bool Save() const;

  std::vector<StoreProduct> products;
  std::vector<Payment> unfinished;
};
