/*
 * Has the rules check that hero ids follow the row order.
 */
#include "config/heroes/hero_collection.h"

#include "config/core/table_rules.h"

REGISTER_TYPE(HeroCollection)

void HeroCollection::CheckRules(TableRules& rules) const { rules.Numbered("heroes", heroes, &HeroCollectionItem::id); }
