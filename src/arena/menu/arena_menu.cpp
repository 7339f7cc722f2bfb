// What the arena declares to the menu.

#include "arena/season/arena_mode_controller.h"
#include "ui/framework/badges/badge_rules.h"
#include "ui/framework/badges/ui_noti.h"

namespace {

const BadgeRules kBadges{
    {NotiType::Arena, EFeature::None,
     [](const UINoti& badge) { return badge.Service<ArenaModeController>()->CanShowNoti(); }},
};

}  // namespace
