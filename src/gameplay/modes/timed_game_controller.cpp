/*
 * Puts the battle's clock to work on a layout mode: it pays the treasures that are due, reports
 * the time fought and shows an extra view over the battle screen. SetupSurvivalTreasure must fill
 * the list before UpdateTreasures can pay from it. Each treasure remembers that it was claimed, so
 * updates can be repeated freely.
 */
#include "gameplay/modes/timed_game_controller.h"

#include "domain/time/time_manager.h"
#include "gameplay/battle/battle_hud.h"
#include "platform/assets/assets.h"
#include "platform/assets/instantiate.h"
#include "platform/math/scalar.h"
#include "ui/framework/utils/time_utils.h"

namespace {
// One second of game time lasts five real seconds.
constexpr float kDefeatTimeScale = 0.2f;
}

Task<> TimedGameController::Initialize() {
  RecordData = {.Time = TimeManager::Instance().Now()};
  return LayoutGameController::Initialize();
}

void TimedGameController::SetupSurvivalTreasure(const std::vector<SurvivalTreasureConfig>& rows) {
  // A second setup replaces the list, and its treasures all start unclaimed.
  SurvivalTreasure.clear();
  for (const SurvivalTreasureConfig& row : rows) SurvivalTreasure.push_back({row, this});
}

void TimedGameController::UpdateTreasures() {
  // After a long frame, all treasures whose time has passed pay in the same call.
  for (SurvivalTreasureRuntime& treasure : SurvivalTreasure) treasure.TimeUpdate(BattleTime);
}

Task<> TimedGameController::PreloadGameView(std::string key) {
  const Ref<Component> screen = UiBattle.As<Component>();
  if (!screen) co_return;
  // The wait is tied to this controller's life, so the view is not built for one that was
  // destroyed meanwhile.
  co_await Assets::Fetch(key).WithCancellation(DestroyToken());
  const Ref<SceneObject> object = Instantiate(key, {.parent = screen->GetTransform(), .scope = Resolver.Get()});
  const Ref<IGameView> view = object->GetComponent<IGameView>();
  AddGameView(view);
  view->Init(this);
}

Task<> TimedGameController::OnDefeat() {
  Utils::SetTimeScale(kDefeatTimeScale);
  return LayoutGameController::OnDefeat();
}

ItemList TimedGameController::GetTotalRewards() {
  ItemList rewards = LayoutGameController::GetTotalRewards();
  std::erase_if(rewards, [](const ItemPtr& item) { return item->Quantity == 0; });
  return rewards;
}

int64_t TimedGameController::DamageDealt() const {
  return Math::ToInt64(ShareValue()->GetShared<float>(SharedValueKey::DamageHeroDeal));
}

RoomReport TimedGameController::Report() const {
  RoomReport report = LayoutGameController::Report();
  // Fractions are cut off: 89.9 seconds are reported as 89.
  report.seconds = static_cast<int>(BattleTime);
  return report;
}
