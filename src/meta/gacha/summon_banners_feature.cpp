/*
 * Creates the banner controllers and starts them. Injection already places an equipment
 * controller, so a time sync that arrives before Initialize finds one to start.
 */
#include "domain/messages/app_messages.h"
#include "meta/gacha/banner_controllers.h"
#include "meta/game_data/game_data.h"
#include "meta/menu_feature.h"
#include "platform/core/bus.h"

/// Keeps the summon banners on their schedule.
class SummonBannersFeature : public MenuFeature {
 public:
  void Inject(Scope& scope) override {
    MenuFeature::Inject(scope);
    gameData->EquipmentBanner = std::make_shared<EquipmentBannerController>();
    // Looks the controller up at each sync, so it also reaches the one Initialize puts in its
    // place.
    Bus::Subscribe<SyncTimeServer>(this, [this] { gameData->EquipmentBanner->Init(); });
  }

  void Initialize(bool force) override {
    gameData->EquipmentBanner = std::make_shared<EquipmentBannerController>();
    gameData->EquipmentBanner->Init();
    gameData->HeroBanner = std::make_shared<HeroBannerController>();
    gameData->HeroBanner->Init();
  }
};

REGISTER_TYPE(SummonBannersFeature)
