#pragma once

#include "platform/data/enum.h"

/// How a change is spread over its time. "In" starts slowly and "Out" ends slowly.
ENUM(Ease, Linear, InSine, OutSine, InOutSine, InQuad, OutQuad, InOutQuad, InCubic, OutCubic, InOutCubic, InQuart,
     OutQuart, InOutQuart, InQuint, OutQuint, InOutQuint, InExpo, OutExpo, InOutExpo, InCirc, OutCirc, InOutCirc,
     InElastic, OutElastic, InOutElastic, InBack, OutBack, InOutBack, InBounce, OutBounce, InOutBounce, Step)

/// The share of the change that is done at the share `t` of the time: exactly 0 up to the start and 1 from the end.
float Eased(Ease ease, float t);
