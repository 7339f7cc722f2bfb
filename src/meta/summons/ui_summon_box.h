#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "config/core/base_item.h"
#include "config/enums/gacha_types.h"
#include "ui/framework/windows/ui_base_tab_content.h"

class BaseButton;
class ButtonAds;
class GachaScriptableObject;
class GameData;
class IAPController;
class IGachaHandler;
class Label;
class ProgressBar;
struct SummonRule;

/// A draw that the developers' tools simulate. Nothing is granted unless the summon says so.
class ICheatableGacha {
 public:
  virtual ~ICheatableGacha() = default;
  virtual ItemList GetGacha(bool usePity) = 0;
};

/// Like `ICheatableGacha`, for a summon that first draws a pool.
class ICheatableGacha2 {
 public:
  virtual ~ICheatableGacha2() = default;
  virtual ItemList GetGacha(bool usePity, int& poolId) = 0;
};

/// The sale of one summon: what it costs, what it promises, and its buttons. An opening is paid for with keys, with
/// gems or with gems for the keys that are missing. It is drawn, granted, shown, reported and saved in one go.
class UISummonBox : public UIBaseTabContent, public ICheatableGacha {
 public:
  explicit UISummonBox(GachaBoxType summon = GachaBoxType::EquipmentNormal)
      : BannerType(summon), KeySpentType(summon) {}

  Task<> Refresh() override;
  Task<> OnRefresh() override { return Refresh(); }
  /// Told when a countdown of the box ends.
  void SetRefresh(Ref<IRefresh> target) { refresh = std::move(target); }
  ItemList GetGacha(bool usePity) override;
  /// For developers: draws so often, keeps what comes and logs the equipment.
  void TestGacha(int count);
  /// What the last purchase brought.
  const ItemList& Rewards() const { return LastRewards; }

  void Inject(Scope& scope) override;
  void OnStart() override;

 protected:
  /// The set of an event banner.
  virtual int GachaId() const { return 0; }
  /// What a question is about: a yes buys nothing once this has changed.
  virtual int64_t Offer() const { return GachaId(); }
  virtual void SetDescription() {}
  virtual void ApplyRules(int64_t held);
  /// Offers the single opening for gems only to a player who has them, and no key.
  void PreferKeys(int64_t held);
  /// The openings of the larger button.
  virtual int OpenQuantity10() const;
  /// Draws once and grants what that gives.
  virtual ItemList GachaItem1(const std::string& source);
  virtual int PityCount(int level) const;
  virtual void OnAfterGacha(const std::string& source) {}

  virtual const SummonRule& Rule() const;
  std::shared_ptr<IGachaHandler> Handler() const;
  int64_t HeldKeys() const;
  /// The price of so many openings.
  ItemPtr Gems(int64_t openings) const;
  /// The openings until a guarantee, whose bar it fills. Level 1 is the rarer one.
  int Left(int level) const;
  /// "tries left: 3"
  std::string AfterBox(int level) const;

  GachaBoxType BannerType;
  GachaBoxType KeySpentType;  // whose keys it takes
  Ref<Label> textNormalDesc;
  Ref<BaseButton> buttonNormalGem1;
  Ref<BaseButton> buttonNormalGem10;
  Ref<BaseButton> buttonNormalKey1;
  Ref<BaseButton> buttonNormalKey10;
  Ref<ButtonAds> buttonAdsNormal;
  Ref<BaseButton> buttonNormalRate;
  std::vector<Ref<ProgressBar>> pityBars;  // by level
  std::string chest = "gold";              // what a single thing comes out of: `Gacha/chest_NAME` and its parts
  FIELDS(UISummonBox, BannerType, KeySpentType, textNormalDesc, buttonNormalGem1, buttonNormalGem10, buttonNormalKey1,
         buttonNormalKey10, buttonAdsNormal, buttonNormalRate, pityBars, chest)

  Ref<GameData> gameData;
  Ref<IRefresh> refresh;

 private:
  ItemPtr Keys(int64_t count) const;
  std::string Source(const char* pattern) const;
  void ShowButton(const Ref<BaseButton>& button, int openings, const std::string& price) const;

  /// For the yes to a question. By then the box may be closed or sell something else: then nothing is bought, and the
  /// player is told so.
  std::function<void()> WhileSold(std::function<void()> buy) const;
  void PayAndOpen(const ItemPtr& price, const std::string& source, bool isOpenKey);
  void HandleOnClickButtonGem1();
  void HandleOnClickButtonKey1();
  void OpenMany(bool byKeys);
  void HandleOnClickButtonAds();
  void HandleOnClickButtonRate() const;

  void Open(int count, const std::string& source, bool isOpenKey);
  void ShowResult(const std::vector<ItemList>& openings, const std::vector<int>& heroes) const;
  void Report(int count, bool isOpenKey) const;

  Ref<IAPController> iapController;
  ItemList LastRewards;
};
