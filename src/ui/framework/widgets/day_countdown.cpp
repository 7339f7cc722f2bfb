#include "domain/messages/app_messages.h"
#include "platform/core/bus.h"
#include "ui/framework/widgets/time_remain.h"

/// Keeps the countdown on its object running to the end of the day, for what is lost with it. The game's days are those
/// of UTC, which is no player's own.
class DayCountdown : public Component {
 public:
  void OnEnable() override {
    Start();
    Bus::Subscribe<NewDay>(this, &DayCountdown::Start).Until(DisableToken());
  }

 private:
  void Start() { GetComponent<UITimeRemain>()->SetTimeRefreshInDaily(); }
};

REGISTER_COMPONENT(DayCountdown)
