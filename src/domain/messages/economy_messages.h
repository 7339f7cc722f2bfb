#pragma once

#include <cstdint>
#include <string>
#include <utility>

#include "config/enums/item_types.h"

enum class ShopIAPType;
enum class TriggerBundleType;

/// A balance changed. `quantity` is the new total on some paths and the difference on others, so read the balance anew.
struct ChangeCurrency {
  ItemType itemType{};
  int64_t quantity = 0;
  int id = 0;
};

/// A balance changed by `quantity`; quests count it.
struct QuestChangeCurrency {
  ItemType itemType{};
  int64_t quantity = 0;
  int id = 0;
};

/// Energy was spent.
struct UseEnergy {
  int64_t quantity = 0;
};

/// Energy was granted.
struct GetEnergy {
  int64_t quantity = 0;
};

/// The energy changed by `quantity`, for whatever reason.
struct ChangeStamina {
  int64_t quantity = 0;
};

/// The offers that this kind of event triggers must look again at whether they apply.
struct CheckConditionBundle {
  TriggerBundleType triggerBundleType{};
};

/// The store completed a purchase.
struct BuyIAPComplete {
  std::string productId;
  ShopIAPType shopIAPType{};
};

/// A purchase's rewards have been granted.
struct AfterBuyIAPComplete {
  AfterBuyIAPComplete(std::string productId, ShopIAPType shopIAPType, std::string productName)
      : productId(std::move(productId)), productName(std::move(productName)), shopIAPType(shopIAPType) {}

  std::string productId;
  std::string productName;
  ShopIAPType shopIAPType;
};

/// Asks the main menu to show its offer popup.
struct CheckAndShowPopupBundleMainMenu {};

/// An advertisement was shown.
struct OnAdImpression {};
