#pragma once

#include <string>
#include <vector>

#include "meta/live_events/season_event.h"
#include "platform/core/scope.h"
#include "ui/framework/windows/seasonal_window.h"
#include "ui/framework/windows/ui_base_tab_content.h"

class IAPController;
class Label;
class QuestManager;
class UIBaseListQuest;
class UIEventDiceBundleItem;
class UIExchangeShopItem;
enum class ItemType;
enum class QuestCategoryType;
struct EventBundleConfig;

// What the popups over an event's screen share. Each event derives its own, which say what they are about.

/// A popup of that event, which goes with the season.
template <class Controller, class Popup = SeasonalPopup>
class PopupOf : public Popup {
 public:
  using Popup::Popup;
  void Inject(Scope& scope) override {
    Popup::Inject(scope);
    _controller = scope.Resolve<Controller>();
  }

 protected:
  int64_t SecondsLeft() const override { return _controller->TimeRemainSeason(); }

  Ref<Controller> _controller;
};

/// The packs of an event.
class EventBundlePopup : public SeasonalPopup {
 public:
  void Inject(Scope& scope) override;
  void OnStart() override;

 protected:
  virtual const std::vector<EventBundleConfig>& Bundles() const = 0;

 private:
  void Refresh() override;

  std::vector<Ref<UIEventDiceBundleItem>> items;
  FIELDS(EventBundlePopup, items)
  Ref<IAPController> offers;
};

/// The exchange of an event.
class EventExchangePopup : public SeasonalPopup {
 public:
  void OnStart() override;
  /// Takes back an exchange that was confirmed just now.
  Task<> WillPopExit(Args args) override;

 protected:
  explicit EventExchangePopup(ItemType currency) : currency(currency) {}
  virtual SeasonEvent& Event() const = 0;
  /// Also whenever a balance changes.
  void Refresh() override;

  ItemType currency;  // whose balance it shows

 private:
  Ref<Label> textAmountCurrency;
  std::vector<Ref<UIExchangeShopItem>> items;
  FIELDS(EventExchangePopup, textAmountCurrency, items)
};

/// The quests of an event. Of those that count the same thing only the current one shows.
class EventQuestPopup : public SeasonalPopup, public IRefresh {
 public:
  void Inject(Scope& scope) override;
  void OnStart() override;
  Task<> Initialize(Args args) override;
  /// Rows may ask several times in a row.
  Task<> OnRefresh() override;

 protected:
  EventQuestPopup(QuestCategoryType quests, const char* source) : category(quests), source(source) {}

 private:
  void Refresh() override;

  Ref<UIBaseListQuest> ListQuest;
  FIELDS(EventQuestPopup, ListQuest)
  QuestCategoryType category;
  const char* source;
  Ref<QuestManager> quests;
  double _timeCanRefresh = 0;
};
