#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "config/shop/bundle_condition.h"
#include "config/shop/offers.h"
#include "meta/shop/bundle_runtime_container.h"
#include "platform/core/scope.h"

class BundleRuntime;
class ContinuousBundleController;
class MonthlyPackBundleRuntime;
class ShopOfferRuntime;
class ShopScriptableObject;

/// Everything that the player can buy outside the summons: it knows each product's runtime, lets the offers look again
/// whether they apply, and tells the shop and the menus what is on offer. See docs/shop.md.
class IAPController : public Object {
 public:
  /// Adds the products of a feature that the shop does not know.
  using Products = std::function<void(BundleRuntimeContainer&)>;

  void Inject(Scope& scope) override { resolver = scope; }

  /// Builds everything anew, from the tables and the player's records. Earlier runtimes are gone.
  void Initialize();
  /// At once, if the controller is set up, and whenever it is built anew.
  void Join(Products products);

  /// Null for a product that nothing sells.
  std::shared_ptr<IBundleRuntime> GetBundleRuntime(const std::string& productId);
  /// Throws if the runtime is of another class.
  template <class T>
  std::shared_ptr<T> GetBundleRuntime(const std::string& productId) {
    const std::shared_ptr<IBundleRuntime> runtime = GetBundleRuntime(productId);
    if (!runtime) return nullptr;
    if (const auto found = std::dynamic_pointer_cast<T>(runtime)) return found;
    throw std::bad_cast();
  }
  /// Takes note of a completed purchase.
  void BuyBundle(const std::string& productId);

  /// Only the first call of a day does anything.
  void NewDay();
  void Update();

  // These let the offers look again whether they apply: those that wait for this kind of event, or all.
  void CheckConditionBundle(TriggerBundleType triggerBundleType);
  void CheckConditionBundle(const std::vector<TriggerBundleType>& triggerBundleTypes);
  void CheckConditionBundle();

  /// The offers whose popups are due.
  std::vector<std::shared_ptr<BundleRuntime>> GetBundleShowInMainMenu() const;
  /// The one of the highest priority in a slot of the menu, or null.
  std::shared_ptr<BundleRuntime> GetBundleShowSlot(int indexSlot) const;
  const std::vector<std::shared_ptr<ShopOfferRuntime>>& GetShopOffetRuntime();
  std::vector<std::shared_ptr<ShopOfferRuntime>> GetShopOffetRuntime(EOffer offerType, EOfferCategory category);
  auto GetBundleOfferRuntime(EOffer offerType, EOfferCategory category) {
    return GetShopOffetRuntime(offerType, category);
  }
  std::shared_ptr<ContinuousBundleController> GetContinuousBundleController(int id);
  /// Trails in a new season begin it here, from their first step.
  std::vector<std::shared_ptr<ContinuousBundleController>> GetContinuousBundlesCanShowInMenu() const;

  /// Whether the shop has an offer that the player has not seen.
  bool CanShowNotiBundleAll() const;
  bool IsFreeMonthlyRewardDaily() const;
  // Whether an event's shop has a bundle left that costs no money.
  bool CanShowNotiEventDiceBundle() const;
  bool CanShowNotiEventLotteryBundle() const;
  bool CanShowNotiEventSummerBundle() const;
  bool CanShowNotiEventStarBundle() const;
  std::function<bool()> hasFreeStarPack;  // set by the star event
  /// How many rerolls of boons the active gem cards give to each run.
  int FreeRerolls();

  std::vector<std::shared_ptr<BundleRuntime>> BundleRuntimes;  // by priority, lowest first
  std::vector<std::shared_ptr<MonthlyPackBundleRuntime>> MonthlyPacks;
  std::vector<std::shared_ptr<ContinuousBundleController>> ContinuousBundle;
  std::shared_ptr<BundleRuntimeContainer> AllBundleRuntimes = std::make_shared<BundleRuntimeContainer>();
  Ref<ShopScriptableObject> Config;

 private:
  void AddOffers();
  void AddPasses();
  void AddStarterPacks();
  void AddContinuousBundles();
  void AddCards();

  std::vector<std::shared_ptr<ShopOfferRuntime>> shopOfferRuntimes;
  std::vector<Products> joined;
  Ref<Scope> resolver;
};
