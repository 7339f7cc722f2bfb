#pragma once

#include <string>

#include "platform/host/launch.h"

/// The whole of a program that runs the game in a window, from its command line to its exit code.
int RunInWindow(int argc, char** argv, const std::string& title, const GameStart& start);
