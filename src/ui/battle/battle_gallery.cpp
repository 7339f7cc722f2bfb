/*
 * Registers the battle pictures of the UI gallery: the battle screen, its popups and the boon
 * popups. Every entry goes through AddInRun, which names it, sets its scene and wraps its callback
 * in a common preparation that brings the run up and gives the hero boons and loot. AddOverRun
 * builds on that for windows opened by key. Registration only stores callbacks, so whatever needs
 * a running battle has to be built inside a lambda.
 */
#include "combat/actors/hero.h"
#include "combat/boons/boon_ids.h"
#include "combat/boons/boon_manager.h"
#include "combat/boons/boon_roll.h"
#include "combat/status/status_manager.h"
#include "combat/vitals/agent_vitals.h"
#include "config/core/config_utils.h"
#include "config/rewards/timed_treasures.h"
#include "config/setup/game_setup.h"
#include "domain/messages/battle_messages.h"
#include "domain/messages/combat_messages.h"
#include "domain/run/battle_data.h"
#include "gameplay/battle/base_battle_game_controller.h"
#include "gameplay/battle/battle_manager.h"
#include "gameplay/battle/enemy_spawn_listener.h"
#include "platform/assets/instantiate.h"
#include "platform/core/bus.h"
#include "platform/playtest/gallery.h"
#include "platform/playtest/playtest.h"
#include "ui/battle/boons/event_popups.h"
#include "ui/battle/current_battle.h"
#include "ui/battle/survival/survival_overlays.h"
#include "ui/framework/navigation/screen_navigator.h"
#include "ui/framework/popup_utility.h"

namespace {

using namespace BoonIds;
using Show = std::function<void(Playtest&)>;

Ref<BaseBattleGameController> Controller() { return CurrentBattle::Manager()->Controller(); }

Ref<Transform> Hud() { return ScreenNavigator::GetScreenLast()->GetTransform(); }

// Serves both as the loot of each run and as the argument of the victory and defeat popups.
ItemList SampleRewards() {
  return {MakeItem(ItemType::Coin, 1250), MakeItem(ItemType::ExpAccount, 340), MakeItem(ItemType::Gem, 25)};
}

/// A picture that is taken in a run, whose hero has some boons and some loot.
Gallery::Entry& AddInRun(Gallery& gallery, const std::string& name, Show show) {
  Gallery::Entry& entry = gallery.Add("battle/" + name, [show](Playtest& playtest) {
    // The lines below use the hero and the controller, so the script first waits for the battle's
    // Pause control, and a little longer.
    playtest.RunScript("wait-for Pause \n wait 2");
    // The first id is listed twice, so that boon is selected two times and the others once.
    for (const int id : {_1_DamageIncrement, _1_DamageIncrement, _20__FireDash, _24_Ice_Strike_Boon, _38SolarGenesis,
                         _63FireColdDuo, _19_Tempest, _28__XP_Increase}) {
      CurrentBattle::GetHero()->boonManager->OnBoonSelected({.BoonId = id});
    }
    for (const ItemPtr& item : SampleRewards()) Controller()->AddReward(item);
    show(playtest);
  });
  // The callback needs a hero and a controller, so the entry depends on a scene that starts a
  // battle.
  entry.scene = "QuickBattle";
  return entry;
}

/// `steps` are played once the window has been asked for.
Gallery::Entry& AddOverRun(Gallery& gallery, const std::string& key, std::function<Args()> sample = {},
                           const std::string& variant = {}, const std::string& steps = {}) {
  // The key opens the window and the variant only names the picture, so one window can have
  // several: the key PopupPause with the variant PopupPause_Settings becomes
  // battle/PopupPause_Settings. The lambda copies its captures because the parameters are
  // references that may be gone when it runs.
  return AddInRun(gallery, variant.empty() ? key : variant, [=](Playtest& playtest) {
    // Calling an empty std::function would throw, so a window without a sample gets empty
    // arguments. The opening is not awaited here; the steps follow at once.
    WindowLayers::Current()->Open(key, sample ? sample() : Args()).Forget();
    playtest.RunScript(steps);
  });
}

// The three PopupBoon pictures come about through a roll on the run's own data, not through a
// window key.
void RollBoons(Playtest&) {
  const Ref<BoonRoll> roller = Controller()->BoonRollHandler();
  roller->Initialize(1);  // A new player's first offer has only one card.
  roller->Roll(CurrentBattle::Data(), nullptr);
}

}  // namespace

GALLERY(BattleScreen) {
  AddInRun(gallery, "UIBattle", [](Playtest& playtest) {
    playtest.RunScript("hold d 0.8 \n hold a 0.1");
    const Ref<AgentVitals> vitals = CurrentBattle::GetHero()->vitals;
    // Takes off 30 percent of the maximum, so 270 of 900, which leaves the health bar partly
    // empty.
    vitals->AddHealth(-0.3f * vitals->GetHealthMax());
    vitals->AddExperience(10).Forget();
    // The messages carry their values directly, so the picture needs no fight to reach them.
    Bus::Publish(ComboEvent{23, CurrentBattle::GetHero()});
    Bus::Publish(HeroRageChanged{100, 100});
    Bus::Publish(OnChangeStackDualDagger{vitals->LifeId(), 3});
    Bus::Publish(OnStatusEffectChanged{CurrentBattle::GetHero(), StatusIdentifier::Poison, true, 2});
  });
  AddInRun(gallery, "Survival", [](Playtest&) {
    const auto view = Instantiate<UICampaignSurvivalGameplayView>(
        "GameMode/View/CampaignSurvival/UICampaignSurvivalGameView.prefab", Hud());
    view->Init({{.time = 60}, {.time = 120}, {.time = 200}, {.time = 300}});
    // 135 lies between the second and third times, 120 and 200, so the picture has entries both
    // behind and ahead of it.
    view->OnUpdate(135);
    Instantiate<UINpcTimer>("UINpcTimer", {.position = CurrentBattle::GetHero()->MidPosition() + Vec3(8, 4, 0)})
        ->Init(9);
    Bus::Publish(BannerData{true});
    Bus::Publish(HeroRageChanged{60, 100});
  });
  AddInRun(gallery, "UIPlayerInfo", [](Playtest&) {
    // The screen's own part is switched off first, so that the two are not drawn over each other.
    Hud()->Find("Player")->Owner().SetActive(false);
    Instantiate("UIPlayerInfo", Hud());
  });
  AddOverRun(gallery, "ToastClearRoom");
  AddOverRun(gallery, "ToastRewardBoon", [] { return Args{FindBoon(_20__FireDash)}; });
  // One attribute rises by 44, from 120 to 164, and the other falls by 40, from 900 to 860, so one
  // picture has both directions.
  AddOverRun(gallery, "ToastPowerChange", [] {
    return Args{ToastPowerChangeData{{{AttributeType::Attack, 120, 164}, {AttributeType::HealthMax, 900, 860}}}};
  });
}

GALLERY(BattlePopups) {
  for (const char* key : {"PopupPause", "PopupBasePause", "PopupBuyGemRevive", "PopupDefeatTutorial"}) {
    AddOverRun(gallery, key);
  }
  // A second picture of the pause window under its own name, taken after the tap on Settings.
  AddOverRun(gallery, "PopupPause", {}, "PopupPause_Settings", "tap Settings");
  // AddOverRun returns the entry by reference, so its settle time can still be changed here.
  AddOverRun(gallery, "PopupCoolDown").settleSeconds = 0.4;
  AddOverRun(gallery, "PopupCharacterInfo", [] { return Args{CurrentBattle::GetHero().As<Character>()}; });
  AddOverRun(gallery, "PopupRevive", [] { return Args{Controller()}; });
  for (const char* key : {"PopupVictory", "PopupDefeat"})
    AddOverRun(gallery, key, [] { return Args{SampleRewards()}; });
  const auto lastVictory = [] {
    // With WorldUnlock at 5, the run's WorldId becomes 4. The sample is evaluated before Open is
    // entered, so the window finds the changed id.
    CurrentBattle::Data()->WorldId = GameSetup::Instance()->WorldUnlock - 1;
    return Args{SampleRewards()};
  };
  AddOverRun(gallery, "PopupVictory", lastVictory, "PopupVictory_last");
  const auto intro = [] {
    // This is a copy, so the new actorId does not reach the shared table.
    ActorInformationData boss = ConfigUtils::GetDatabase<ActorInformationScriptableObject>()->actorInformation.at(0);
    boss.actorId = 1001;
    return Args{ActorBossIntro{{}, boss}};
  };
  AddOverRun(gallery, "ActorIntro/PopupActorIntro_Boss.prefab", intro, "PopupActorIntro");
}

GALLERY(BoonPopups) {
  AddInRun(gallery, "PopupBoon", RollBoons);
  AddInRun(gallery, "PopupBoon_Held", [](Playtest& playtest) {
    RollBoons(playtest);
    playtest.Tap("ShowBoons");
  });
  AddInRun(gallery, "PopupBoon_Duo_Timeline", [](Playtest& playtest) {
    // Has to be in place before the roll; set afterwards, it would come too late for this offer.
    GameSetup::Instance()->BoonIdTest = _62FireLightningDuo;
    RollBoons(playtest);
  });
  AddOverRun(gallery, "PopupAngleRoom");
  AddOverRun(gallery, "PopupLuckyBoon");
  AddOverRun(gallery, "PopupDevilEventStage",
             [] { return Args{PopupDevilEventDataSource{.hpLose = 240, .boonId = FindBoon(_67DoubleDash)}}; });
  AddOverRun(gallery, "PopupValkyrieEventStage", [] {
    const auto& all = ConfigUtils::GetDatabase<GameEventStageScriptableObject>()->ValkyrieBoon;
    // Rows 0, 2 and 4 are read with at(), so the table needs at least five rows.
    return Args{PopupValkyrieDataSource{.boons = {all.at(0), all.at(2), all.at(4)}, .rarity = ItemRarity::Epic}};
  }).settleSeconds = 3;
}
