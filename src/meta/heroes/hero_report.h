#pragma once

#include "services/analytics/analytics_enums.h"

/// Tells analytics what became of a hero. `node` is that of his skill tree.
void ReportHeroProgress(int heroId, CharacterProgressionAction action, int node = -1, int nodesBought = -1,
                        const char* source = "null");
