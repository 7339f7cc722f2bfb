#pragma once

/// For developers: logs how many openings of the hero banner a thousand players need for hero 9.
void LogHeroOpenings();
