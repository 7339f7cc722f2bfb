#pragma once

#include <functional>
#include <string>

#include "platform/data/args.h"
#include "platform/playtest/gallery.h"

/// Adds a picture that is taken in the booted game. `show` begins at the main menu.
Gallery::Entry& AddInMenu(Gallery& gallery, std::string name, std::function<void(Playtest&)> show);

/// Adds a picture of a window that the main menu opens. `sample` gives the window's arguments and may prepare the
/// player's records first; `script` plays on once the window is open.
void AddOverMenu(Gallery& gallery, std::string name, std::string key, std::function<Args()> sample = {},
                 std::string script = {});
