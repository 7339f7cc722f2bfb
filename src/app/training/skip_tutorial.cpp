#include "backend/backend_rules.h"
#include "config/core/config_constants.h"
#include "config/tables/tutorial_table.h"
#include "domain/player/player_data.h"
#include "domain/records/feature_tutorial_record.h"
#include "domain/records/tutorial_record.h"
#include "platform/assets/assets.h"
#include "platform/core/global.h"
#include "platform/data/asset_ref.h"
#include "platform/data/type_registry.h"
#include "platform/scene/component.h"

/// Marks all lessons as learned, so that a new save boots into the menu, and no hand points at anything there. All live
/// events run there.
class SkipTutorial : public Component {
 public:
  void OnCreate() override { Global<EventRests>().areSkipped = true; }

  void OnStart() override {
    PlayerData::Manager().TutorialData.Update([this](TutorialData& lessons) {
      lessons.Append(Assets::Load<TutorialContainer>(table.key)->config);
      lessons.MarkAsCompleted(TutorialKeys::controller_tut);
    });
    PlayerData::Manager().FeatureTutorialRoamingData->SkipAllTutorial();
  }

 private:
  AssetRef table;  // the boot has not loaded it yet
  FIELDS(SkipTutorial, table)
};

REGISTER_COMPONENT(SkipTutorial)
