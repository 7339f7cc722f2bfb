#pragma once

#include <functional>
#include <memory>

#include "config/core/base_item.h"
#include "platform/core/event.h"
#include "platform/core/object.h"
#include "platform/core/ref.h"

class GameData;
class GoldMineSweepCardBundleRuntime;

/// The gold mine between the trips: its daily tickets, its worlds, and the sweep of the last one cleared.
class GoldMineController : public Object {
 public:
  void Init(Ref<GameData> gameData);

  int WorldCount() const;
  /// How many worlds have been cleared, which is also the highest that can be entered.
  int ClearedWorlds() const;
  void Prev();
  void Next();
  /// A trip has been won.
  void OnVictory();

  bool CanSweep() const { return ClearedWorlds() > 0; }
  /// Pays what a trip through the last cleared world would, for a ticket.
  void Sweep();

  void NewDay() { CheckAndRefreshNewDay(); }
  /// Fills up the tickets, once a day. More than the day's are kept.
  void CheckAndRefreshNewDay();
  int64_t Tickets() const;
  int TicketLimit() const;
  bool IsActiveCard() const;

  /// One trip a day can be had for an ad.
  bool CanShowAds() const;
  void ShowAds();
  void SaveData() const;

  int WorldId = 0;  // the one that is chosen
  std::shared_ptr<GoldMineSweepCardBundleRuntime> SweepBundle;
  ItemPtr SpentTicket;
  Event<> OnRefresh;

 private:
  Ref<GameData> _gameData;
};
