#include "ui/framework/ads/ads_placement.h"

#include "config/ads/ads_table.h"

int64_t IAdsRuntime::TimeLimit() const { return Config() ? Config()->timeLimit : 0; }
