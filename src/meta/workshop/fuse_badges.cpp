// The badges about fusing, and those about runes.

#include "domain/player/player_data.h"
#include "domain/records/rune_inventory_record.h"
#include "meta/workshop/fuse_checks.h"
#include "ui/framework/badges/badge_rules.h"

// The table is built at static initialization, so each test fetches the player's data inside its
// lambda, when it is called. The two fuse tests walk a whole inventory at every call.
static const BadgeRules kBadges{
    {NotiType::FuseEquipment, EFeature::Upgrade, [] { return Utils::HasFuse(); }},
    {NotiType::Fuse_Rune, EFeature::Rune, [] { return Utils::HasFuseRune(); }},
    {NotiType::Has_New_Rune, EFeature::Rune,
     [] { return PlayerData::Manager().RuneInventoryRoammingData->HasNewItem(); }},
    {NotiType::Has_Rune_Equippable, EFeature::Rune,
     [] { return PlayerData::Manager().RuneInventoryRoammingData->HasEquippableItem(); }},
};
