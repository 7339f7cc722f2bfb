/*
 * Publishes its point once: the flag is set as it is read, so entering again sends nothing.
 */
#include "gameplay/modes/tutorial/tutorial_tracking.h"

#include "map/objects/hero_touch.h"
#include "platform/core/bus.h"

REGISTER_COMPONENT(TutorialTrackingBoxTrigger)

void TutorialTrackingBoxTrigger::OnEnable() {
  WhenHeroEnters(*this, [this] {
    if (!std::exchange(isTrigger, true)) Bus::Publish(TrackingMessage{pointTrigger});
  });
}
