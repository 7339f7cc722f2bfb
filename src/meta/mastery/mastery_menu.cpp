/*
 * Maps the mastery destination to `ScreenMastery`, marked as over the menu.
 */
#include "ui/framework/features/go_to.h"

static const GotoTargets kTargets{
    {.type = GotoType::Mastery, .feature = EFeature::Mastery, .overMenu = true, .screen = "ScreenMastery"}};
