#pragma once

#include "platform/data/json.h"

/// Parses what a stranger has sent. A small value takes thirty times as much memory as its text, so one text must not
/// hold too many of them.
Json ParseUntrusted(std::string_view text, size_t mostValues);
