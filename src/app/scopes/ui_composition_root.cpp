/*
 * Builds the app-wide scope and publishes it, so that code elsewhere can resolve the same services
 * from it. Configure fills the scope from two sources: objects held in this component's fields,
 * and types that are registered without an instance. OnCreate then puts the finished container in
 * AppScope and injects the navigator. The fields must be set before Configure runs, as it reads
 * through GameData.
 */
#include "app/scopes/ui_composition_root.h"

#include "combat/heroes/hero_controller.h"
#include "config/remote/remote_config_service.h"
#include "domain/player/player_data.h"
#include "domain/records/inventory_record.h"
#include "domain/run/auto_save_data.h"
#include "domain/run/battle_data.h"
#include "foundation/helpers/app_scope.h"
#include "foundation/helpers/scene_memory.h"
#include "meta/claims/server_claims.h"
#include "meta/dice/event_dice_controller.h"
#include "meta/fishing/event_summer_controller.h"
#include "meta/game_data/game_data.h"
#include "meta/lottery/event_lottery_controller.h"
#include "meta/moderation/operator_service.h"
#include "meta/notifications/popup_queue.h"
#include "meta/quests/quest_manager.h"
#include "meta/shop/iap_controller.h"
#include "meta/shop/in_app_purchase_handler.h"
#include "meta/star_event/event_star_controller.h"
#include "meta/unlocks/unlock_function_service.h"
#include "platform/navigation/window_layers.h"
#include "platform/scene/scenes.h"
#include "server/cloud/server_services.h"
#include "ui/framework/tutorials/feature_tutorial_service.h"

void UICompositionRoot::OnCreate() {
  Scenes::KeepAcrossLoads(Owner());
  // The base class has to run first: container is used right after it, both for the global scope
  // and for the navigator.
  LifetimeScope::OnCreate();
  Global<AppScope>().scope = container;
  // The navigator is a field and not registered in Configure, so it gets its dependencies here by
  // hand.
  navigator->Inject(*container);
}

void UICompositionRoot::Configure(Scope& builder) {
  builder.Register<BattleData>();
  builder.RegisterInstance(SaveData);
  builder.RegisterInstance(GameData);
  // The aliases let code that asks for an interface receive the GameData registered above, not a
  // second object. The leading :: is needed because the member of the same name hides the class.
  builder.RegisterAlias<IGameData, ::GameData>();
  builder.RegisterAlias<IUserModelsOwner, ::GameData>();
  builder.RegisterInstance(GameData->heroController);
  builder.Register<IAPController>();
  builder.RegisterInstance(InAppPurchaseHandler);
  builder.RegisterInstance(MainMenuServicePopup);
  builder.Register<IFeatureTutorialService, FeatureTutorialService>();
  // Registered under the interface, which is what the mode buttons resolve.
  builder.RegisterInstance<IRemoteConfigService>(RemoteConfig);
  builder.RegisterInstance(UnlockFunctionService);
  builder.RegisterAlias<IUnlockFunctionService, ::UnlockFunctionService>();
  builder.Register<ISceneMemoryService, SceneMemoryService>();
  builder.Register<QuestManager>();
  builder.Register<OperatorService>();
  builder.Register<ServerClaims>();
  builder.Register<EventDiceController>();
  builder.Register<EventLotteryController>();
  builder.Register<EventSummerController>();
  builder.Register<EventStarControllerCollection>();
  RegisterServerServices(builder);
}

// The index is cast straight to EquipmentType, so it has to be the number of one of its values.
// The change goes through Update on the live inventory record.
void UICompositionRoot::CheatLevelSlotItem(int index, int level) {
  const auto slot = static_cast<EquipmentType>(index);
  PlayerData::Manager().InventoryRoammingData.Update(
      [&](InventoryRoammingData& inventory) { inventory.GetSlotUserData(slot).value = level; });
  Log::Error("Set level slot item to level: {} type: {}", level, EnumName(slot));
}

REGISTER_COMPONENT(UICompositionRoot)
