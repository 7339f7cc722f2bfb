#pragma once

#include "platform/host/launch.h"

/// The whole of the `playtest` program, from its command line to its exit code.
int RunPlaytestProgram(int argc, char** argv, const GameStart& start);
