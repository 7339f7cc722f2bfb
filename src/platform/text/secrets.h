#pragma once

#include <string>
#include <string_view>

/// 32 hexadecimal digits that nobody can guess, not even from the game's seed. Only on virtual time do they follow from
/// that.
std::string NewSecret();
/// Whether it is whole, and so may be one of these.
bool IsSecret(std::string_view text);

/// What may be stored, shown or logged of a secret, so that nobody can sign in with it. These secrets are long and
/// random, unlike passwords, so a plain SHA-256 is enough and can be looked up.
std::string DigestOf(std::string_view secret);
