/*
 * Shows a product with its price and turns the player's button into an Answer. Open fills in the
 * texts once the card exists; each button leads to Choose, which ends the card.
 */
#include "platform/services/store_card.h"

#include "platform/playtest/gallery.h"
#include "platform/ui/button.h"
#include "platform/ui/label.h"
#include "platform/ui/press_delay.h"

REGISTER_COMPONENT(StoreCard)

Ref<StoreCard> StoreCard::Open(const std::string& product, const std::string& price) {
  const Ref<StoreCard> card = Show<StoreCard>("StoreCard");
  card->product->SetText(product);
  card->price->SetText(price);
  return card;
}

void StoreCard::OnCreate() {
  buy->onClick.Subscribe(this, [this] { Choose(Answer::Buy); });
  later->onClick.Subscribe(this, [this] { Choose(Answer::PayLater); });
  close->onClick.Subscribe(this, [this] { Choose(Answer::Cancel); });
  // Money is never paid unread, wherever a finger has strayed.
  for (const Ref<Button>& pays : {buy, later}) {
    pays->Owner().GetOrAddComponent<PressDelay>()->Start(PressGuard::kStopSeconds);
  }
}

void StoreCard::Choose(Answer choice) {
  // Stored before Close, which destroys the card's owner.
  answer = choice;
  Close();
}

GALLERY(StoreCard) {
  gallery.Add("StoreCard", [](Playtest&) { StoreCard::Open("Champion's Month", "$14.99"); });
}
