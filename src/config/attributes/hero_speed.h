#pragma once

/// What a flat bonus to a hero's move speed is in percent of the speed that every hero has, for texts: no page shows
/// that speed.
float PercentOfHeroSpeed(float bonus);
