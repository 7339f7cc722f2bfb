#pragma once

#include <cstdint>
#include <functional>

#include "config/shop/bundle_condition.h"
#include "meta/shop/i_bundle_runtime.h"
#include "meta/shop/season_window.h"
#include "platform/core/scope.h"

struct BundleConfigItem;
struct BundleUserData;

/// An offer. It triggers once its condition holds, shows in a window of each season unless it was bought in that one,
/// and ends by its exit condition or its purchase. One that loops then starts again.
class BundleRuntime : public IBundleRuntime {
 public:
  explicit BundleRuntime(std::string productId);
  void Inject(Scope& scope) override { resolver = scope; }

  std::string ProductId() const override { return _productId; }
  bool CanBuy() const override { return !config || (!IsBoughtNow() && Window().IsOpen()); }
  /// Its rewards have a popup.
  bool CanShowPopupToastSuccess() const override;
  ItemList Rewards() const override;
  void BuyBundle() override;
  void Init() override { CheckCondition(); }

  /// Null when the shop has no such offer. Then only its product is known.
  const BundleConfigItem* Config() const { return config; }
  BundleUserData& UserData() const;
  int GetCurrentSeason() const { return Window().Season(); }

  /// Whether it triggers or ends now. This does not save.
  void CheckCondition();
  /// Only if that is what it waits for.
  void CheckCondition(TriggerBundleType triggerBundleType);

  /// Whether it is on offer now. This may end it or start it again.
  bool CanShowBundle();
  bool CanShowBundleInShop();
  bool CanShowNotiInShop();
  void TurnOffNotiInShop();
  /// Whether its popup is due.
  bool CanShowBundleInMainMenu();
  /// Its popup has opened: the next one waits.
  void ShowBundle();
  /// Whether it can be bought only once.
  bool IsSoldOnce() const;
  /// In seconds; -1 when nothing runs out.
  int64_t GetTimeRemain() const;
  /// The offer for a player who is short of energy starts anew, at the earliest after some days.
  void CheckAndResetSaveData();

 private:
  SeasonWindow Window() const;
  /// For good, or in this season.
  bool IsBoughtNow() const;
  bool Passes(const IBundleCondition& condition) const;
  void RestartIfDue();

  std::string _productId;
  const BundleConfigItem* config;
  Ref<Scope> resolver;
};
