/*
 * Carries a purchase from the player's answer to the game's receipt of it. Ask opens the card,
 * records the payment in `unfinished` and on disk, and passes it to Report, which announces it
 * when it is due. A payment stays recorded until Finish, and Initialize reports the remaining ones
 * again, so the game can hear of the same transaction more than once.
 */
#include "platform/services/local_store_client.h"

#include <fmt/format.h>

#include <algorithm>

#include "platform/assets/string_tables.h"
#include "platform/core/global.h"
#include "platform/core/log.h"
#include "platform/core/wait.h"
#include "platform/math/random.h"
#include "platform/services/store_card.h"
#include "platform/storage/preferences.h"
#include "platform/text/format.h"
#include "platform/time/date_time.h"

namespace {

constexpr const char* kPreference = "LocalStore.Payments";

int64_t Now() { return DateTime::UtcNow().ToUnixSeconds(); }

}  // namespace

IStoreClient& StoreClient() { return Global<LocalStoreClient>(); }

void LocalStoreClient::Initialize(std::vector<StoreProduct> catalogue) {
  products = std::move(catalogue);
  unfinished.clear();
  // A saved text that cannot be parsed must not keep the store from starting.
  Guarded("the store's payments", [this] {
    const std::string saved = Preferences::GetString(kPreference);
    if (!saved.empty()) FromJson(Json::Parse(saved), unfinished);
  });
  for (const Payment& payment : unfinished) Report(payment).Forget();
}

void LocalStoreClient::Finish(const std::string& transactionId) {
  std::erase_if(unfinished, [&](const Payment& payment) { return payment.transactionId == transactionId; });
  Save();
}

std::string LocalStoreClient::PriceText(const std::string& productId) const {
  const StoreProduct* product = Find(productId);
  if (!product) return "";
  const std::string* form = Global<StringTables>().Find("Numbers", "price");
  // With the fallback form a price of 14.99 reads "$14.99".
  return Format(form ? *form : "${0}", fmt::format("{:.2f}", product->price));
}

Task<> LocalStoreClient::Ask(std::string productId) {
  co_await DelayUnscaled(Network::With(conditions).latency);
  const StoreProduct* found = Find(productId);
  if (!found || !Network::With(conditions).Delivers()) {
    failed(productId, found ? "The store cannot be reached" : "The store does not have this product");
    co_return;
  }

  // A copy, because Initialize may replace `products` while the card is open.
  const StoreProduct product = *found;
  const StoreCard::Answer answer = co_await StoreCard::Open(product.name.Text(), PriceText(productId))->Closed();
  if (answer == StoreCard::Answer::Cancel) {
    failed(productId, "The player cancelled");
    co_return;
  }
  const bool isPaid = answer == StoreCard::Answer::Buy;
  // Buy is due at once; a payment put off is due in approvalSeconds, 60 unless changed.
  const Payment payment = unfinished.emplace_back(Random::NewGuid(), productId, Now() + (isPaid ? 0 : approvalSeconds));
  // On disk before the game hears of it, so a payment survives a restart between the two.
  if (!Save()) {
    Finish(payment.transactionId);
    failed(productId, "The payment could not be recorded");
    co_return;
  }
  co_await Report(payment);
}

Task<> LocalStoreClient::Report(Payment payment) {
  co_await NextFrame();
  // The clock may have been put back since.
  const int64_t wait = std::clamp<int64_t>(payment.dueTime - Now(), 0, approvalSeconds);
  if (const StoreProduct* product = Find(payment.productId); product && wait > 0) {
    pending({*product, payment.transactionId});
  }
  co_await DelayReal(static_cast<float>(wait));
  // Looked up again, since the catalogue may have changed during the wait.
  if (const StoreProduct* product = Find(payment.productId)) completed({*product, payment.transactionId});
}

// The pointer holds only until `products` is replaced, so it must not be kept across a wait.
const StoreProduct* LocalStoreClient::Find(const std::string& productId) const {
  const auto found = std::ranges::find(products, productId, &StoreProduct::id);
  return found == products.end() ? nullptr : &*found;
}

bool LocalStoreClient::Save() const {
  Preferences::SetString(kPreference, ToJson(unfinished).Dump());
  return Preferences::Save();
}
