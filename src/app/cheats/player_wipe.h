#pragma once

#include "platform/core/task.h"

/// Marks the controls' lesson as learned.
void SkipTut();

/// Starts the save afresh, and boots again.
Task<> CleanData();
/// Starts the save afresh in the menu, with the controls' lesson learned.
void CleanDataSkipTut();

/// Deletes the preferences, except the one that is the only way into a linked account.
void DeletePreferences();
