#pragma once

#include "platform/data/enum.h"

/// The player's choice of graphics.
ENUM(EGraphicQuality, Low, Medium, High)

/// The size class of the on-screen controls.
ENUM(EButtonSize, Small, Medium, Large)
