/*
 * Holds the one current `Desktop`, a recording one until `Install` replaces and destroys it;
 * references from `Current` end there, and null must not be installed.
 */
#include "platform/device/desktop.h"

#include "platform/core/global.h"

namespace {

struct InstalledDesktop {
  std::unique_ptr<Desktop> desktop = std::make_unique<Desktop>();
};

}  // namespace

Desktop& Desktop::Current() { return *Global<InstalledDesktop>().desktop; }

void Desktop::Install(std::unique_ptr<Desktop> desktop) { Global<InstalledDesktop>().desktop = std::move(desktop); }

bool Desktop::OpenUrl(const std::string& url) {
  openedUrls.push_back(url);
  return true;
}
