/*
 * Hands the same game start to the playtest program instead.
 */
#include "app/start_game.h"
#include "platform/playtest/playtest_program.h"

int main(int argc, char** argv) { return RunPlaytestProgram(argc, argv, StartGame); }
