/*
 * Puts the time, the treasures and the hero's damage over a timed battle. Init takes what it needs
 * from the controller, and OnExecute then reads BattleTime from it for the bar and the clock. The
 * damage view is driven by events instead: a hit tells it when to read the total from the shared
 * values.
 */
#include "ui/battle/survival/timed_game_views.h"

#include "combat/actors/base_enemy.h"
#include "combat/actors/hero.h"
#include "combat/vitals/damage.h"
#include "domain/messages/battle_messages.h"
#include "domain/run/battle_data.h"
#include "foundation/helpers/number_extensions.h"
#include "gameplay/modes/timed_game_controller.h"
#include "platform/core/bus.h"
#include "platform/math/scalar.h"
#include "platform/ui/label.h"
#include "ui/battle/survival/survival_overlays.h"
#include "ui/battle/survival/treasure_bar.h"

REGISTER_COMPONENT(UIBossRaidGameplayDamageDealView)
REGISTER_COMPONENT(UIBossRaidGameplayView)
REGISTER_COMPONENT(UIGameplayTimeView)
REGISTER_COMPONENT(UISurvivalGameplayView)

namespace {

void LayOutTreasures(UIGameplaySurvivalTreasure& bar, const TimedGameController& fight) {
  std::vector<SurvivalTreasureConfig> rows;
  for (const SurvivalTreasureRuntime& treasure : fight.SurvivalTreasure) rows.push_back(treasure.Config);
  // The bar is full at the end of the fight, not at the last treasure.
  bar.Init(fight.GameTimeDuration(), rows);
}

}  // namespace

void UIBossRaidGameplayDamageDealView::Init(Ref<IGameController> gameController) {
  hero = gameController->hero;
  shareValue = gameController->ShareValue();
  auto& hits = gameController.As<BaseBattleGameController>()->OnDealDamage;
  // A second Init with the same controller would otherwise subscribe twice.
  hits.Unsubscribe(this, &UIBossRaidGameplayDamageDealView::OnDealDamage);
  hits.Subscribe(this, &UIBossRaidGameplayDamageDealView::OnDealDamage);
  SetDamageDeal(0);
}

void UIBossRaidGameplayDamageDealView::OnDealDamage(const Damage& damageInfo) {
  const Ref<BaseEnemy> target = damageInfo.Target.As<BaseEnemy>();
  // Other hits leave the text as it is. The value read below is a total, so the damage they did
  // shows up with the hero's next hit on the boss.
  if (damageInfo.Source != hero || !target || target->enemyType != EnemyType::Boss) return;
  SetDamageDeal(Math::ToInt64(shareValue->GetShared<float>(SharedValueKey::DamageHeroDeal)));
}

void UIBossRaidGameplayDamageDealView::SetDamageDeal(int64_t damage) {
  m_DamageDealTxt->SetText(NumberExtensions::FormatNumber(damage, 1));
}

void UIBossRaidGameplayView::Init(Ref<IGameController> controller) {
  UIBaseGameView::Init(controller);
  // The controller must be a TimedGameController, since the result of the cast is dereferenced at
  // once.
  LayOutTreasures(*survivalTreasure, *controller.As<TimedGameController>());
  damageDealView->Init(controller);
  battleTime->SetText("");
}

void UIBossRaidGameplayView::OnExecute() {
  UIBaseGameView::OnExecute();
  survivalTreasure->SetTime(gameController->BattleTime);
}

void UISurvivalGameplayView::Init(Ref<IGameController> controller) {
  UIBaseGameView::Init(controller);
  const Ref<TimedGameController> fight = controller.As<TimedGameController>();
  survivalTreasure->Owner().SetActive(!fight->battleData->IsPractice);
  if (!fight->battleData->IsPractice) LayOutTreasures(*survivalTreasure, *fight);
  battleTime->SetText("");
  crewPointText->Owner().SetActive(false);
  warnings.Dispose();
  warnings =
      Bus::Subscribe<BannerData>(this, [this](const BannerData& banner) { bannerHolder->SetActive(banner.IsActive); });
  // Hides a banner that was still up from an earlier Init.
  bannerHolder->SetActive(false);
}

void UISurvivalGameplayView::OnExecute() {
  UIBaseGameView::OnExecute();
  const float time = gameController->BattleTime;
  // In practice Init has hidden the bar and laid out no treasures, so it gets no time.
  if (survivalTreasure->Owner().IsActive()) survivalTreasure->SetTime(time);
  // The cast drops the fraction: 65.9 shows as "01m:05s", and the first second shows as "0:00s".
  battleTime->SetText(UICampaignSurvivalGameplayView::FormatSecondsToMMSS(static_cast<int64_t>(time)));
}
