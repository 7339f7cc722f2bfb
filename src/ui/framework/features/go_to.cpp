/*
 * Keeps a table of places by GotoType and takes the player to one of them. GotoTargets
 * constructors fill the table, and GoTo reads it through Find. GoTo turns down an unknown, locked
 * or offline target before it closes the open screens.
 */
#include "ui/framework/features/go_to.h"

#include <map>

#include "config/core/localize_utils.h"
#include "ui/framework/features/feature_checks.h"
#include "ui/framework/navigation/screen_navigator.h"
#include "ui/framework/popup_utility.h"

namespace {

// Static objects in different files are built in no fixed order, so the map lives in a function
// and exists from the first registration on.
std::map<GotoType, GotoTarget>& Targets() {
  static std::map<GotoType, GotoTarget> targets;  // complete before main starts
  return targets;
}

// It has nothing to open: closing down to the menu is the whole trip.
const GotoTargets kMenu{{.type = GotoType::MainMenu, .overMenu = true}};

}  // namespace

GotoTargets::GotoTargets(std::initializer_list<GotoTarget> targets) {
  for (const GotoTarget& target : targets) {
    // A second entry for a type throws. From a static GotoTargets that exception cannot be caught,
    // and the program ends at start.
    if (!Targets().emplace(target.type, target).second) {
      throw std::logic_error("two targets for " + EnumName(target.type));
    }
  }
}

const GotoTarget* GotoTargets::Find(GotoType type) {
  const auto found = Targets().find(type);
  return found == Targets().end() ? nullptr : &found->second;
}

Task<> PopupUtility::GoTo(GotoType gotoType, int tabIndex, Arg data) {
  const GotoTarget* target = GotoTargets::Find(gotoType);
  if (!target) co_return co_await ShowToastMessage(LocalizeUtils::CommingSoon());
  if (!Utils::IsOpen(target->feature)) {
    co_return co_await ShowToastMessage(Utils::LocalizeUnlockFeature(target->feature));
  }
  if (target->online && !ConnectInternet(true, true)) co_return;
  if (target->overMenu) co_await ScreenNavigator::CloseAllScreen(false);

  const Ref<WindowContainerManager> windows = ScreenNavigator::ContainerManager();
  // A target with several of these uses the first: open, then screen, then modal.
  if (target->open) {
    co_await target->open(tabIndex, data);
  } else if (!target->screen.empty()) {
    co_await windows->LoadScreenAsync(target->screen);
  } else if (!target->modal.empty()) {
    co_await windows->LoadModalAsync(target->modal);
  }
}
