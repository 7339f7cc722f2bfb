#pragma once

#include <cstdint>

class Playtest;

/// Taps, drags, types and presses keys at random, to find what no script thought of. A seed repeats a run exactly.
void RunMonkey(Playtest& playtest, int steps, uint64_t seed);
