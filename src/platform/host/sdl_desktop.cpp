/*
 * Lets the game ask the desktop about its language, system, clipboard and key names, and shake the
 * gamepads, all through SDL and `uname`.
 */
#include "platform/host/sdl_desktop.h"

#include <SDL.h>
#include <sys/utsname.h>

namespace {

template <class T>
using SdlOwned = std::unique_ptr<T, decltype(&SDL_free)>;

}  // namespace

SdlDesktop::SdlDesktop() {
  // SDL lists the locales by preference and the first is taken. The country may be null: "en" with
  // "US" gives "en-US", "en" alone stays "en".
  if (const SdlOwned<SDL_Locale> locale(SDL_GetPreferredLocales(), SDL_free); locale && locale->language) {
    language = locale->country ? fmt::format("{}-{}", locale->language, locale->country) : locale->language;
  }
  if (utsname system{}; uname(&system) == 0) {
    model = fmt::format("Desktop {}", system.machine);
    operatingSystem = fmt::format("{} {}", system.sysname, system.release);
  }
}

void SdlDesktop::SetClipboard(const std::string& text) { SDL_SetClipboardText(text.c_str()); }

std::string SdlDesktop::KeyCaption(const std::string& name) {
  // The name stands for a position, the caption for what the current layout has there: "Q" becomes
  // "A" on a French keyboard.
  const std::string caption = SDL_GetKeyName(SDL_GetKeyFromScancode(SDL_GetScancodeFromName(name.c_str())));
  return caption.empty() ? name : caption;
}

std::string SdlDesktop::Clipboard() {
  const SdlOwned<char> text(SDL_GetClipboardText(), SDL_free);
  return text ? text.get() : "";
}

// SDL hands the link to the desktop's opener as one argument, with no shell in between.
bool SdlDesktop::OpenUrl(const std::string& url) { return SDL_OpenURL(url.c_str()) == 0; }

void SdlDesktop::Rumble(float strength, float seconds) {
  const auto motor = static_cast<Uint16>(strength * UINT16_MAX);
  for (int i = 0; i < SDL_NumJoysticks(); ++i) {
    // SDL finds opened gamepads here, so other joysticks give null and are passed over.
    if (SDL_GameController* gamepad = SDL_GameControllerFromInstanceID(SDL_JoystickGetDeviceInstanceID(i))) {
      SDL_GameControllerRumble(gamepad, motor, motor, static_cast<Uint32>(seconds * 1000));
    }
  }
}
