/*
 * Shows the code of a games account for copying, or another part when there is none, and signs in
 * with a code that is typed in. A successful sign-in closes the card and then runs the callback
 * given to Open.
 */
#include "platform/services/games_account_card.h"

#include "platform/core/global.h"
#include "platform/device/device.h"
#include "platform/playtest/gallery.h"
#include "platform/services/games_services_client.h"
#include "platform/ui/button.h"
#include "platform/ui/label.h"
#include "platform/ui/text_input.h"

REGISTER_COMPONENT(GamesAccountCard)

void GamesAccountCard::Open(const std::string& code, std::function<void()> onSignedIn) {
  const Ref<GamesAccountCard> card = Show<GamesAccountCard>("GamesAccountCard");
  card->onSignedIn = std::move(onSignedIn);
  card->known->SetActive(!code.empty());
  card->unknown->SetActive(code.empty());
  card->code->SetText(code);
}

void GamesAccountCard::OnCreate() {
  copy->onClick.Subscribe(this, [this] { Device::SetClipboard(code->Text()); });
  signIn->onClick.Subscribe(this, &GamesAccountCard::SignIn);
  close->onClick.Subscribe(this, [this] { Close(); });
}

void GamesAccountCard::SignIn() {
  // A refused code leaves the card open and the callback in place, so the player can try again.
  if (!Global<LocalGamesServicesClient>().SignInWithCode(input->Text())) return trouble->Owner().SetActive(true);
  // Moved out before Close(), so that running it does not depend on the card still being there.
  const std::function<void()> then = std::move(onSignedIn);
  Close();
  if (then) then();
}

GALLERY(GamesAccountCard) {
  gallery.Add("GamesAccountCard", [](Playtest&) { GamesAccountCard::Open("K7QF-2M9X-WA3D-51TN-0RVE-8HCZ", {}); });
  gallery.Add("GamesAccountCardWithoutAccount", [](Playtest&) { GamesAccountCard::Open("", {}); });
}
