#pragma once

#include <string>
#include <vector>

#include "platform/data/fields.h"

/// A tally of purchases. It is no part of the save.
struct IAPRoammingData {
  void AddProduct(std::string productId) { ProductIDs.push_back(std::move(productId)); }
  int CountBuyIAPByProductID(const std::string& productId) const;
  /// Throws for a product that the shop lacks.
  float GetTotalPrice() const;
  /// Purchases do not expire.
  void RefreshData() {}

  std::vector<std::string> ProductIDs;
  FIELDS(IAPRoammingData, Named("productIDs", ProductIDs))
};
