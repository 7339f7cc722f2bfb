#pragma once

#include <memory>

#include "meta/shop/i_bundle_runtime.h"
#include "platform/core/scope.h"

class IValidate;
struct OfferConfigItem;
struct OfferUserData;

/// An offer of the shop that can be bought a few times in each day, week or month.
class ShopOfferRuntime : public IBundleRuntime {
 public:
  explicit ShopOfferRuntime(std::string productId);
  void Inject(Scope& scope) override { resolver = scope; }

  std::string ProductId() const override { return productId; }
  ItemList Rewards() const override;
  void Init() override;
  void BuyBundle() override;

  const OfferConfigItem& Config() const { return *config; }
  OfferUserData& UserData() const;
  /// Starts the next period if this one is over, and then saves.
  void Refresh() const;
  bool CanBuy() const override;
  int64_t PeriodEnd() const override;
  /// Once it has been available it stays.
  bool CanShow();
  bool IsPassCondition() const;
  /// How many are left, as the player reads it.
  std::string GetLimit() const;

 private:
  std::string productId;
  const OfferConfigItem* config;
  Ref<Scope> resolver;
  std::shared_ptr<IValidate> enterCondition;
};
