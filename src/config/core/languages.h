#pragma once

/// Shows the texts in the language of the general table that has this id. False if the game does not offer it, which
/// changes nothing.
bool SelectLanguage(int id);
