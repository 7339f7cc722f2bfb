#pragma once

#include <vector>

#include "platform/services/store_client.h"

/// Everything in the shop's table that is sold for real money, as the store needs to know it.
std::vector<StoreProduct> StoreCatalogue();
