/*
 * Looks up the battle's objects in the scope of the current window layers, or in the app's scope
 * when there is none. Nothing is cached, so each call reflects the battle of that moment.
 */
#include "ui/battle/current_battle.h"

#include "combat/actors/hero.h"
#include "combat/boons/boon_manager.h"
#include "combat/units/unit_manager.h"
#include "domain/run/battle_data.h"
#include "foundation/helpers/app_scope.h"
#include "gameplay/battle/battle_manager.h"
#include "platform/core/scope.h"
#include "platform/navigation/window_layers.h"

namespace {

template <class Service>
Ref<Service> Find() {
  const Ref<WindowLayers> windows = WindowLayers::Current();
  Ref<Scope> scope = windows ? windows->CurrentScope() : nullptr;
  if (!scope) scope = Global<AppScope>().scope;
  // Without any scope the result is null, and callers have to check for it.
  return scope ? scope->TryResolve<Service>() : nullptr;
}

}  // namespace

Ref<BattleData> CurrentBattle::Data() { return Find<BattleData>(); }

Ref<BattleManager> CurrentBattle::Manager() { return Find<BattleManager>(); }

Ref<UnitManager> CurrentBattle::Units() { return Find<UnitManager>(); }

Ref<Hero> CurrentBattle::GetHero() {
  const Ref<UnitManager> unitManager = Units();
  return unitManager ? unitManager->hero : nullptr;
}

std::vector<BoonViewItemData> CurrentBattle::HeldBoons() {
  const Ref<Hero> hero = GetHero();
  // Without a hero the list is empty, so popups can show it without a check.
  return hero ? hero->boonManager->GetBoonsView() : std::vector<BoonViewItemData>();
}
