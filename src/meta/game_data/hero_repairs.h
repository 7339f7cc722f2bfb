#pragma once

/// Makes the hero of a damaged save, or of a later version's, one that the tables can describe: levels and stars are
/// brought within range, and unknown gear is taken off. No item is thrown away.
void KeepHeroWithinTables();
