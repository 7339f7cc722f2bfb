#include "domain/messages/app_messages.h"
#include "domain/time/time_manager.h"
#include "meta/game_data/game_data.h"
#include "meta/idle_chest/idle_chest.h"
#include "meta/menu_feature.h"
#include "platform/core/bus.h"

/// Renews the quick hunts each day, once the clock is synced with the back end.
class IdleChestFeature : public MenuFeature {
 public:
  void Inject(Scope& scope) override {
    MenuFeature::Inject(scope);
    Bus::Subscribe<SyncTimeServer>(this, [this] {
      if (gameData->IsInitialized) Renew();
    });
  }
  void InitServices() override {
    if (TimeManager::Instance().IsSyncedTimeWithServer) Renew();
  }

 private:
  static void Renew() {
    IdleChestExtensions::RefreshTimes();
    IdleChestExtensions::RefreshQuickHunt();
    Bus::Publish(IdleChestChangeMessage{});
  }
};

REGISTER_TYPE(IdleChestFeature)
