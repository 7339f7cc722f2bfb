#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "platform/data/fields.h"

/// Finds offensive words in a name, whatever its case, and also where digits or signs stand in for letters.
struct ProfanityFilter {
  /// With the lists of assets/lists/profanity.json.
  static ProfanityFilter Load();

  bool Finds(std::string_view text) const;

  std::vector<std::string> words;      // refused only on their own, because harmless words contain them
  std::vector<std::string> fragments;  // refused anywhere, even when spelt out with signs in between
  std::vector<std::string> allowed;    // harmless words that contain a fragment
  FIELDS(ProfanityFilter, words, fragments, allowed)
};
