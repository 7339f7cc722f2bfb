#pragma once

#include "config/enums/setting_types.h"

namespace Utils {

/// Draws at a share of the window's own resolution. Layout and input do not notice it.
void SetUpQualityLevel(EGraphicQuality type);

}  // namespace Utils
