#pragma once

#include <string>
#include <vector>

#include "config/core/base_item.h"
#include "platform/assets/string_tables.h"
#include "platform/core/task.h"
#include "platform/data/fields.h"
#include "platform/scene/component.h"
#include "platform/services/store_client.h"

class IAPController;
class IGameData;
class QuestManager;
class Scene;

/// A purchase whose rewards the player does not have yet.
struct PendingProduct {
  std::string productId;
  std::string transactionId;
  bool isSuccessful = false;  // it has been paid for
  FIELDS(PendingProduct, productId, transactionId, isSuccessful)
};

/// Does what the game owes for a purchase, once the store reports it. What cannot be granted at once waits, across
/// restarts, until the menu next opens.
class InAppPurchaseHandler : public Component {
 public:
  /// While the menu makes up for earlier purchases.
  bool IsRestorePendingPurchasing() const { return is_RestorePurchasing; }
  bool IsPendingProduct(const std::string& productId) const;
  void ClearAllPendingProducts();
  /// Whether the product can be bought now. If not, it tells the player why. `Utils::PurchaseWithId` asks it, so the
  /// payment belongs to the period that runs now.
  bool CanPurchase(const std::string& productId) const;

  void Inject(Scope& scope) override;
  void OnEnable() override;

 private:
  void OnPurchaseFailed(const std::string& productId, const std::string& message) const;
  void OnPurchasePending(const StorePurchase& purchase);
  Task<> ProcessCompletePurchase(StorePurchase purchase);
  /// Once for each payment, however often the store reports it.
  void Count(const StorePurchase& purchase) const;
  void Track(const StorePurchase& purchase) const;
  /// False if the rewards have to wait for the menu.
  bool CanGiveRewardsNow(const StorePurchase& purchase);
  /// Only the first call for a transaction gives anything. What comes goes to `toShow`, or else into a window of its
  /// own.
  void GiveRewards(const std::string& productId, const std::string& transactionId, ItemList* toShow = nullptr);
  Task<> RestorePendingProducts();
  /// Gives the transactions that are done with. What they brought shows in one window.
  std::vector<std::string> GivePendingRewards();
  Task<> WaitForGame() const;
  void AddPending(const StorePurchase& purchase, bool isSuccessful);
  /// What only the player's record knows of, because a cloud save from before the payment has taken its goods back.
  void AddOwed();
  void LoadPending();
  void SavePending() const;

  LocalizedString purchaseFailedMessage{"common", "purchase_failed"};
  LocalizedString purchaseSuccessMessage{"common", "purchase_success"};
  FIELDS(InAppPurchaseHandler, purchaseFailedMessage, purchaseSuccessMessage)

  std::vector<PendingProduct> _pendingProducts;
  bool is_RestorePurchasing = false;
  Ref<IAPController> iapController;
  Ref<QuestManager> questManager;
  Ref<IGameData> gameData;
};
