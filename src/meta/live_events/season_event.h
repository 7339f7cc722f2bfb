#pragma once

#include <memory>
#include <string>
#include <vector>

#include "config/enums/item_types.h"
#include "meta/live_events/exchange_item.h"
#include "meta/live_events/scheduled_event.h"

class QuestManager;
class RecordSlotBase;
enum class QuestCategoryType;
struct EventBundleConfig;
struct SeasonEventUserData;

/// What the events that have a screen share: each day on which the player comes counts, and there are quests, packs and
/// an exchange.
class SeasonEvent : public ScheduledEvent {
 public:
  void Inject(Scope& scope) override;
  /// Whenever the player's records were replaced.
  virtual void Initialize();

  /// Which set of rewards the season has.
  int ConfigId() const;

  /// Reads the tables of the season's set, unless they are there already.
  virtual void ReInit() = 0;
  /// Also tells the quests.
  void CountLoginDay() override;

  const std::vector<std::shared_ptr<ExchangeItemController>>& ExchangeItems() const { return exchangeItems; }
  virtual void CancelAllCtsExchangeItem();
  bool CanShowNotiExchangeShop() const;

  void SaveData() const;

 protected:
  struct Rules {
    QuestCategoryType quests{};
    std::string screen;
    /// Tells the quests how many days the player came.
    void (QuestManager::*triggerQuests)();
  };
  SeasonEvent(EFeature feature, Rules rules) : ScheduledEvent(feature), rules(std::move(rules)) {}

  virtual SeasonEventUserData& Record() const = 0;
  /// Where the `Record` is kept.
  virtual RecordSlotBase& Slot() const = 0;
  /// The start for which the record was last reset; null for an event that only goes by the season's number.
  virtual int64_t* TimeStartEvent() const { return nullptr; }
  void EnterSeason(const BaseServerData& season) override;
  virtual void StartSeason(int64_t season) = 0;
  /// Drops the offers, which hold the counters of the player's record. `ReInit` makes them anew.
  virtual void Forget() { exchangeItems.clear(); }
  virtual const std::vector<EventBundleConfig>& Bundles() const = 0;
  /// Whether the pack can be taken again each day. Any other lasts for the season.
  virtual bool IsDaily(const EventBundleConfig& bundle) const;
  /// A new day was counted, and is about to be saved.
  virtual void OnLoginDay() {}

  void AddExchangeItems(const std::vector<ExchangeItemConfig>& offers, ItemType currency, const std::string& source);
  /// The season's record counts how often it is taken.
  std::shared_ptr<ExchangeItemController> MakeExchangeItem(const ExchangeItemConfig& offer, ItemType currency,
                                                           const std::string& source) const;

  Ref<QuestManager> questManager;
  std::vector<std::shared_ptr<ExchangeItemController>> exchangeItems;  // in the table's order

 private:
  Task<> OpenWindow() override;
  /// Whether the player's record belongs to that season.
  bool IsInSeason(const BaseServerData& season) const;
  /// Starts that season in the player's record, or goes on with it.
  void TurnSeason(const BaseServerData& season);
  void RefreshQuestDailyLogin();
  /// Puts the packs back on sale that can be had so often a day.
  void RefreshDailyBundles();
  void InitQuest();

  Rules rules;
};
