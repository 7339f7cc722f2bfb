/*
 * Lets playtest commands run in the main menu and wait for the back end. The macro declares a
 * function, defines a command that awaits the menu and then calls it, and ends with that
 * function's header, so the braces after MENU_COMMAND become its body.
 */
#pragma once

#include "meta/claims/server_claims.h"
#include "platform/playtest/playtest.h"
#include "platform/playtest/playtest_command.h"

/// A `PLAYTEST_COMMAND` that needs the main menu, and waits until the boot has led there.
#define MENU_COMMAND(Name, usage, help)                                   \
  static void Run##Name##InMenu(Playtest& playtest, CommandWords& words); \
  PLAYTEST_COMMAND(Name, usage, "in the menu: " help) {                   \
    AwaitMenu(playtest);                                                  \
    Run##Name##InMenu(playtest, words);                                   \
  }                                                                       \
  static void Run##Name##InMenu(Playtest& playtest, CommandWords& words)

// Throws if the wait ends without the menu, so a command's body does not run too early.
inline void AwaitMenu(Playtest& playtest) {
  if (!playtest.RunUntil(ServerClaims::MayShowRewards)) throw PlaytestFailure("the menu does not open");
}

/// What the back end answers.
template <class T>
T Await(Playtest& playtest, const Task<T>& task) {
  // The game keeps running during the wait, which lets the task proceed. Its result is read only
  // once it is done.
  if (!playtest.RunUntil([&] { return task.IsDone(); })) throw PlaytestFailure("the back end does not answer");
  return task.Result();
}
