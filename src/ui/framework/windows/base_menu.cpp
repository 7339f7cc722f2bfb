/*
 * Gives full screens their back button, music and decorators. OnBind finds the button unless the
 * template names one, and OnStart makes it close the window. Initialize starts the decorators, and
 * DidPopExit fires the exit event before it stops them. Music is requested on initializing and on
 * each enabling, if Inject found game data.
 */
#include "ui/framework/windows/base_menu.h"

#include "foundation/helpers/generic_utils.h"
#include "platform/core/scope.h"
#include "platform/ui/button.h"
#include "platform/ui/canvas_group.h"
#include "ui/framework/navigation/screen_navigator.h"
#include "ui/framework/widgets/time_remain.h"
#include "ui/framework/windows/game_data_access.h"

void BaseMenu::Inject(Scope& scope) { gameData = scope.TryResolve<IGameData>(); }

void BaseMenu::OnBind() {
  if (!buttonBack) buttonBack = Utils::FindChildComponentByRecursion<Button>(GetTransform(), "Button (Back)");
}

void BaseMenu::OnEnable() {
  PlayMusic();
  // Countdowns stand still while hidden, so each showing corrects them from their end times.
  UITimeRemain::CatchUp(*this);
}

void BaseMenu::OnStart() {
  if (!buttonBack) return;
  if (const Ref<BaseButton> button = buttonBack->GetComponent<BaseButton>()) button->SoundType = backSoundType;
  buttonBack->onClick.Subscribe(this, [this] { return ScreenNavigator::ContainerManager()->CloseWindow(this); });
}

Task<> BaseMenu::Initialize(Args) {
  decorators.Start(*this);
  PlayMusic();
  return {};
}

void BaseMenu::DidPopExit(Args) {
  callbackExit();
  decorators.Stop();
}

void BaseMenu::ActiveRaycast(bool active) { Owner().GetOrAddComponent<CanvasGroup>()->blocksRaycasts = active; }

void BaseMenu::PlayMusic() {
  if (gameData) gameData->Music.PlayMusic(MusicName());
}

REGISTER_COMPONENT(BaseMenu)
