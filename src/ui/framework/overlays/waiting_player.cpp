/*
 * Tells whether a player still waits by comparing a global dismissal count and the active scene's
 * name, both noted at construction, with their present values.
 */
#include "ui/framework/overlays/waiting_player.h"

#include "platform/core/global.h"
#include "platform/scene/scenes.h"
#include "ui/framework/popup_utility.h"

namespace {

struct Dismissals {
  int count = 0;
};

}  // namespace

WaitingPlayer::WaitingPlayer() : dismissals(Global<Dismissals>().count), scene(Scenes::Active().name) {}

bool WaitingPlayer::IsGone() const {
  return Global<Dismissals>().count != dismissals || Scenes::Active().name != scene;
}

// Unlike IsGone, this ignores the scene, so a sign that was not dismissed is still hidden after a
// scene change.
Task<> WaitingPlayer::HideSign() const {
  return Global<Dismissals>().count == dismissals ? PopupUtility::SetActiveMiniLoading(false) : Task<>();
}

void WaitingPlayer::Dismiss() { ++Global<Dismissals>().count; }
