/*
 * Plays the game in a window and returns the host's exit code.
 */
#include "app/start_game.h"
#include "platform/host/window_host.h"

int main(int argc, char** argv) { return RunInWindow(argc, argv, "Gloamblade", StartGame); }
