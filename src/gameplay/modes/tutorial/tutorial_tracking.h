#pragma once

#include "platform/data/fields.h"
#include "platform/scene/component.h"
#include "services/analytics/analytics_enums.h"

/// The hero has got this far.
struct TrackingMessage {
  EventTrackingTutorial evt{};
};

/// An unseen box in a tutorial room, which tells when the hero first enters it.
class TutorialTrackingBoxTrigger : public Component {
 public:
  void OnEnable() override;

 private:
  EventTrackingTutorial pointTrigger{};
  bool isTrigger = false;
  FIELDS(TutorialTrackingBoxTrigger, pointTrigger)
};
