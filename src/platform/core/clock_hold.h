#pragma once

namespace Clock {

/// Game time and physics stand still for so many real seconds, while frames and input go on. TimeScale stays as it is,
/// so this never disturbs a pause or a slow motion. A longer hold that is on stays on.
void HoldFor(float seconds);

}  // namespace Clock
