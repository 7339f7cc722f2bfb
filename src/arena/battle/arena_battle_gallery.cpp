/*
 * Registers pictures of the arena's windows, each taken in a duel that a script starts from the
 * main menu. Windows that the duel brings up by itself are only waited for; the others are opened
 * over the running fight with sample arguments.
 */
#include "config/core/localize_utils.h"
#include "platform/navigation/window_layers.h"
#include "platform/playtest/gallery.h"
#include "platform/playtest/playtest.h"

namespace {

/// A picture from an arena battle, `steps` after the boons of its first round came up.
void AddInDuel(
    Gallery& gallery, const std::string& name, const std::string& steps, std::function<void()> show = [] {}) {
  // Copies its captures, since the gallery plays the entry after this function has returned. Empty
  // steps leave the picture at the boon popup.
  const auto play = [=](Playtest& playtest) {
    playtest.RunScript("wait-for MainMenu \n duel 2 40003 7 40004 \n wait-for ArenaPopupViewBoon \n" + steps);
    show();
  };
  gallery.Add("arena/" + name, play).scene = "QuickMenu";
}

// The sample is a function so that its arguments, localized text among them, are made when the
// window opens and not at registration.
void AddOverDuel(Gallery& gallery, const std::string& key, std::function<Args()> sample) {
  // Waits for the countdown to come before waiting for it to go, as the second wait alone could be
  // met before it has opened.
  AddInDuel(gallery, key, "wait-for PopupArenaCoolDown \n wait-gone PopupArenaCoolDown",
            [=] { WindowLayers::Current()->Open(key, sample()).Forget(); });
}

}  // namespace

GALLERY(ArenaBattle) {
  AddInDuel(gallery, "ArenaPopupViewBoon", "");
  AddInDuel(gallery, "PopupArenaCoolDown", "wait-for PopupArenaCoolDown");
  AddInDuel(gallery, "ScreenArenaBattle", "wait-for PopupArenaCoolDown \n wait-gone PopupArenaCoolDown \n wait 1");
  AddOverDuel(gallery, "ToastBattleMessage",
              [] { return Args{LocalizeUtils::GetLocalize("arena_windows", "round_won", {"Ashwin"})}; });
  AddOverDuel(gallery, "ArenaPopupVictory", [] { return Args{30}; });
  AddOverDuel(gallery, "ArenaPopupDefeat", [] { return Args{-8}; });
}
