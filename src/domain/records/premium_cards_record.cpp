/*
 * Registers the saved record of the sweep cards and daily free gems.
 */
#include "domain/records/premium_cards_record.h"

REGISTER_TYPE(PremiumCardsRoamingData)
