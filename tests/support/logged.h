#pragma once

#include <string>
#include <string_view>

#include "platform/core/log.h"

// Every test fails on a logged error that it did not announce with one of the first two.

/// From here on, errors that contain the text are expected, and the test fails if there is none.
void ExpectError(std::string text);
/// The same, but there need not be one.
void AllowError(std::string text);
/// How many lines of this test's log, at this level, contain the text.
int CountLogged(LogLevel level, std::string_view text);
