/*
 * Builds the exchange of one kind of star event from the config table and the player's record, and
 * answers whether anything in it can be bought. A tier wraps its config rows in exchange item
 * controllers and hangs its own rules on them: a purchase opens the next tier, and a closed tier
 * refuses with a toast. Whether a tier is open is read from the record at each question, so
 * nothing has to be built anew after a purchase.
 */
#include "meta/star_event/event_star_exchange.h"

#include <algorithm>

#include "config/core/config_utils.h"
#include "config/core/localize_utils.h"
#include "config/live_events/star_table.h"
#include "domain/player/player_data.h"
#include "domain/records/event_star_record.h"
#include "services/analytics/analytics_sources.h"
#include "ui/framework/popup_utility.h"

namespace {

auto& Records() { return PlayerData::Manager().EventStarRoammingData; }
const EventStarScriptableObject& Table() { return *ConfigUtils::GetDatabase<EventStarScriptableObject>(); }

}  // namespace

EventStarExchangeTierRuntime::EventStarExchangeTierRuntime(int tier, EventStarType type)
    : tier(tier), type(type), entry(Records()->GetEvent(type).GetExchangeUserData(tier)) {
  const auto offers = Table().GetExchangeConfigEvent(type, tier);
  const auto bonuses = Table().GetExchangeBonusConfigEvent(type, tier);
  for (const EventStarExchangeTierConfig* row : *offers) {
    const ExchangeExtendItemConfig& offer = row->Exchange;
    const auto item = std::make_shared<ExchangeItemController>();
    // Each kind of event has tokens of its own.
    item->Init(offer.exchangeItemId, Records()->GetEvent(type).GetExchangeUserData(tier, offer.exchangeItemId), offer,
               Format(ZQAnalyticsServiceSource::event_star_exchange_item_format, tier, offer.exchangeItemId),
               offer.spentType, static_cast<int>(type));
    // Only the first bonus row counts, and each offer gets a clone of its own.
    if (bonuses && !bonuses->empty()) item->AdditionRewards = {bonuses->front()->Bonus.GetBaseItem()->Clone()};
    item->SaveAction = [] { Records().Save(); };
    item->OnBuyAction = [tier, type] { Records()->GetEvent(type).UnlockExchangeTier(tier + 1); };
    // The capture refers to the entry in the record, not to this runtime, so the record must keep
    // that entry in place.
    item->OnUnlockPredicate = [tier, &entry = entry] {
      if (entry.IsUnlock) return true;
      PopupUtility::ShowToastMessage(TextOfLock(tier)).Forget();
      return false;
    };
    Exchanges.push_back(item);
  }
}

bool EventStarExchangeTierRuntime::IsUnlock() const { return entry.IsUnlock; }

// Tiers count from 0, so the index is also the shown number of the tier before: for index 2, shown
// as the third, the text gets 2.
std::string EventStarExchangeTierRuntime::TextOfLock(int tier) {
  return LocalizeUtils::GetLocalizeCommon("event_exchange_need_buy_last_tier", {tier});
}

bool EventStarExchangeTierRuntime::CanExchange() const {
  return IsUnlock() && std::ranges::any_of(Exchanges, [](const auto& item) { return item->CanExchange(); });
}

void EventStarExchangeController::Init() {
  const EventStarExchangeExtendItemConfig* shop = Table().GetExchangeConfigEvent(type);
  if (!shop || !TierExchanges.empty()) return;
  for (const EventStarExchangeTierConfig& row : shop->Configs) {
    // A tier has a row for each offer, and its constructor gathers them all, so rows of tiers 0, 0
    // and 1 make two runtimes.
    if (!GetTier(row.Tier)) TierExchanges.push_back(std::make_shared<EventStarExchangeTierRuntime>(row.Tier, type));
  }
}

std::shared_ptr<EventStarExchangeTierRuntime> EventStarExchangeController::GetTier(int tier) const {
  const auto found = std::ranges::find(TierExchanges, tier, [](const auto& runtime) { return runtime->tier; });
  return found == TierExchanges.end() ? nullptr : *found;
}

bool EventStarExchangeController::CanExchange() const {
  return std::ranges::any_of(TierExchanges, [](const auto& tier) { return tier->CanExchange(); });
}

bool EventStarExchangeController::CanExchange(int tier) const {
  const auto runtime = GetTier(tier);
  return runtime && runtime->CanExchange();
}
