/*
 * Each level gained adds one boon choice to a count, and the choices are shown one after another.
 * Closing a popup starts a short wait and then the next check, until nothing is owed. A check that
 * comes at a bad moment leaves the count as it is, so that a later one can take it up.
 */
#include "gameplay/battle/boon_choices.h"

#include "combat/actors/hero.h"
#include "combat/boons/boon_roll.h"
#include "combat/effects/fx_wrapper.h"
#include "config/sound/sound_fx_wrapper.h"
#include "domain/run/battle_data.h"
#include "gameplay/battle/battle_hud.h"
#include "gameplay/battle/game_controller.h"
#include "movement/graphics/sprite_rotators.h"
#include "platform/core/clock.h"
#include "platform/core/wait.h"
#include "ui/framework/navigation/screen_navigator.h"

namespace {

constexpr float kAfterLevelUp = 0.5f;
constexpr float kAfterPopup = 0.05f;
constexpr float kBetweenPopups = 0.02f;  // unscaled

}  // namespace

void BoonChoices::Begin(Ref<Hero> chooser, Ref<BattleData> run, Ref<UnitManager> units, Ref<IGameController> fight,
                        CancelToken battleEnds) {
  hero = std::move(chooser);
  battleData = std::move(run);
  battle = std::move(fight);
  end = std::move(battleEnds);
  boonRollHandler = std::make_shared<BoonRoll>(hero, battleData->gameMode);
  hitMark.Begin(hero, std::move(units));
}

Task<> BoonChoices::AddForLevel() {
  // Only the first choice owed plays the effect here. The others get theirs when the popup before
  // them closes.
  if (++owed == 1) co_await ShowLevelUp();
  co_await WaitBeforePopupBoon(kAfterLevelUp);
  CheckAndShowPopupBoon();
}

Task<> BoonChoices::ShowLevelUp() {
  SoundFXWrapper::PlayLevelUp();
  _fxLevelUp = Rental(co_await FXWrapper::ShowVFXLevelUp(hero->GetTransform()).WithCancellation(end));
  if (_fxLevelUp) _fxLevelUp->GetComponent<VFXSpriteRotator>()->SetData(hero->characterActor);
}

Task<> BoonChoices::WaitBeforePopupBoon(float seconds) {
  // The waits share one source that is renewed for each, so a newer wait replaces the older one.
  // The other token ends it with the battle.
  return Delay(seconds, _cancellationShowPopupBoon.Renew() | end);
}

void BoonChoices::CheckAndShowPopupBoon() {
  if (battle->Phase() != RunPhase::Fighting) return;
  hitMark.CheckBoonHitMark();
  // Two checks close together open one popup: after one at 10.00 the next has to come later than
  // 10.02.
  if (_timeShowPopupBoon >= Clock::UnscaledTime() || owed <= 0) return;
  if (!ScreenNavigator::ContainerManager()->IsScreenOpenning(IBattleHud::kKey)) return;
  // A choice on show no longer counts as owed, so the close handler sees just those still waiting.
  --owed;
  _timeShowPopupBoon = Clock::UnscaledTime() + kBetweenPopups;
  boonRollHandler->Roll(battleData, [self = Ref(this)] {
    // The popup may close after this object is gone, hence the test.
    if (self) self->HandleOnClosePopupBoon().Forget();
  });
}

Task<> BoonChoices::HandleOnClosePopupBoon() {
  co_await WaitBeforePopupBoon(kAfterPopup);
  if (owed > 0) co_await ShowLevelUp();
  co_await WaitBeforePopupBoon(kAfterPopup);
  CheckAndShowPopupBoon();
}
