/*
 * Ties the season's pass to the life cycle of the menus and decides when its badges light.
 * Initialize puts a new controller into the game data and publishes its level table for the hero
 * statistics; the service and account-level calls then bring that controller up to date. The badge
 * rules share one filter, so none of them lights while the normal pass is started or the
 * controller is not initialized.
 */
#include "combat/heroes/hero_controller.h"
#include "domain/player/player_data.h"
#include "domain/records/battle_pass_record.h"
#include "meta/game_data/game_data.h"
#include "meta/menu_feature.h"
#include "meta/passes/normal_pass.h"
#include "meta/passes/season_pass.h"
#include "meta/quests/quest_manager.h"
#include "platform/core/global.h"
#include "ui/framework/badges/badge_rules.h"
#include "ui/framework/badges/ui_noti.h"

/// The season's pass in the menus.
class BattlePassFeature : public MenuFeature {
 public:
  void Initialize(bool force) override {
    gameData->BattlePass = std::make_shared<BattlePassController>(gameData->questManager);
    // Looks the controller up on each call instead of holding it, so the one currently in the game
    // data is read. Null stands for no levels to count, as while the pass is locked.
    Global<HeroStatServices>().battlePassLevels = [game = gameData]() -> const std::vector<BattlePassLevelConfig>* {
      return game && game->BattlePass->IsUnlockBattlePasss() ? &game->BattlePass->GetBattlePassConfig() : nullptr;
    };
  }
  void InitServices() override { Refresh(); }
  void OnAccountLevel(const OnAccountChangeLevel& change) override { Refresh(); }

 private:
  void Refresh() const {
    gameData->BattlePass->Init();
    gameData->BattlePass->CheckAndRefreshBattlePass();
  }
};

REGISTER_TYPE(BattlePassFeature)

namespace {

/// Null while there is no season, or the journey pass runs in its place.
std::shared_ptr<BattlePassController> RunningPass(const UINoti& badge) {
  const auto pass = badge.Service<GameData>()->BattlePass;
  return !BattlePassNormalController::IsStarted() && pass->IsInit() ? pass : nullptr;
}

const BadgeRules kBadges{
    {NotiType::BattlePassNewSeason, EFeature::Battle_Pass,
     [](const UINoti& badge) {
       return RunningPass(badge) && PlayerData::Manager().BattlePassRoammingData->IsNewSeason;
     }},
    {NotiType::BattlePassCanClaimReward, EFeature::Battle_Pass,
     [](const UINoti& badge) {
       const auto pass = RunningPass(badge);
       return pass && pass->ShowNotiCanClaimReward();
     }},
    {NotiType::BattlePassNewQuest, EFeature::Battle_Pass,
     [](const UINoti& badge) {
       return RunningPass(badge) && !PlayerData::Manager().BattlePassRoammingData->newQuest.empty();
     }},
    {NotiType::BattlePassCanCalimQuest, EFeature::Battle_Pass,
     [](const UINoti& badge) {
       const Ref<QuestManager> quests = badge.Service<QuestManager>();
       // RunningPass is asked first, so without a running pass the quest lists are not even looked
       // up. Both categories are members of the quest manager, so neither lookup yields null.
       return RunningPass(badge) && (quests->GetCategoryQuestRuntime(QuestCategoryType::BattlePassDaily)->CanClaim() ||
                                     quests->GetCategoryQuestRuntime(QuestCategoryType::BattlePassSeason)->CanClaim());
     }},
};

}  // namespace
