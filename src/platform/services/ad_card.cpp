/*
 * Shows one advert and runs a timer on unscaled time. Both `claim` and `close` just close the
 * card, so the result that Closed() gives depends on how far the timer got, not on the button.
 */
#include "platform/services/ad_card.h"

#include "platform/core/clock.h"
#include "platform/playtest/gallery.h"
#include "platform/ui/button.h"
#include "platform/ui/progress_bar.h"

REGISTER_COMPONENT(AdCard)

Ref<AdCard> AdCard::Open(int number) {
  const Ref<AdCard> card = Show<AdCard>("AdCard");
  const int count = static_cast<int>(card->adverts.size());
  // With three adverts, number 4 shows the one at index 1. An empty list never reaches the modulo.
  for (int i = 0; i < count; ++i) card->adverts[i]->Owner().SetActive(i == number % count);
  return card;
}

void AdCard::OnCreate() {
  for (const Ref<Button>& advert : adverts) advert->onClick.Subscribe(this, [this] { onClicked(); });
  claim->onClick.Subscribe(this, &AdCard::Close);
  close->onClick.Subscribe(this, &AdCard::Close);
}

void AdCard::OnFrame() {
  // The cap keeps the bar from passing 1, and IsFinished() still turns true because it accepts
  // equality.
  elapsed = std::min(elapsed + Clock::UnscaledDeltaTime(), seconds);
  progress->SetValue(elapsed / seconds);
  playing->SetActive(!IsFinished());
  claim->Owner().SetActive(IsFinished());
  ServiceCard::OnFrame();
}

GALLERY(AdCard) {
  // A step leads to what costs something once presses count.
  gallery.Add("AdCard", [](Playtest&) { AdCard::Open(0); }).settleSeconds = 1;
  gallery.Add("AdCardSecond", [](Playtest&) { AdCard::Open(1); }).settleSeconds = 1;
  gallery.Add("AdCardFinished", [](Playtest&) { AdCard::Open(2); }).settleSeconds = 4;
}
