#include "platform/services/ad_card.h"

#include "platform/assets/instantiate.h"
#include "platform/core/clock.h"
#include "platform/input/input.h"
#include "platform/playtest/gallery.h"
#include "platform/scene/scenes.h"
#include "platform/ui/button.h"
#include "platform/ui/progress_bar.h"

REGISTER_COMPONENT(AdCard)

Ref<AdCard> AdCard::Open(int number) {
  const Ref<AdCard> card = Instantiate<AdCard>("AdCard");
  Scenes::KeepAcrossLoads(card->Owner());
  const int count = static_cast<int>(card->adverts.size());
  for (int i = 0; i < count; ++i) card->adverts[i]->Owner().SetActive(i == number % count);
  return card;
}

bool AdCard::IsShowing() { return static_cast<bool>(Scenes::FindComponent<AdCard>()); }

void AdCard::OnCreate() {
  for (const Ref<Button>& advert : adverts) advert->onClick.Subscribe(this, [this] { onClicked(); });
  claim->onClick.Subscribe(this, &AdCard::Close);
  close->onClick.Subscribe(this, &AdCard::Close);
}

void AdCard::OnFrame() {
  elapsed = std::min(elapsed + Clock::UnscaledDeltaTime(), seconds);
  progress->SetValue(elapsed / seconds);
  playing->SetActive(!IsFinished());
  claim->Owner().SetActive(IsFinished());
  if (Input::WasPressed(Control::Escape)) Close();
}

GALLERY(AdCard) {
  gallery.Add("AdCard", [](Playtest&) { AdCard::Open(0); });
  gallery.Add("AdCardSecond", [](Playtest&) { AdCard::Open(1); });
  gallery.Add("AdCardFinished", [](Playtest&) { AdCard::Open(2); }).settleSeconds = 4;
}
