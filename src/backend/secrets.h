#pragma once

#include <string>
#include <string_view>

/// What the database keeps of a session ticket or a credential, so that a copy of the file signs nobody in. These are
/// long and random, unlike passwords, so a plain SHA-256 is enough and can be looked up.
std::string DigestOf(std::string_view secret);
