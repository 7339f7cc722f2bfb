#pragma once

#include "platform/core/object.h"
#include "platform/core/ref.h"
#include "platform/core/scope.h"

class GameData;
struct OnAccountChangeLevel;

/// A feature of the menus, as `GameData` knows it: what it does at the moments that all features share. The class lies
/// in its feature's folder, registers itself with REGISTER_TYPE, and is named in meta/game_data/feature_order.cpp.
/// Whatever concerns only one feature it hears on the Bus. See docs/boot.md.
class MenuFeature : public Object {
 public:
  void Inject(Scope& scope) override;

  /// At boot, and again whenever the player's records were replaced. What follows from them is made anew.
  virtual void Initialize(bool force) {}
  /// With the daily services: after `Initialize`, and at each midnight.
  virtual void InitServices() {}
  /// At midnight: before `InitServices`, and once more after it.
  virtual void NewDay() {}
  virtual void OnAccountLevel(const OnAccountChangeLevel& change) {}
  /// The main menu brings its entries up to date.
  virtual void OnMenuRefresh() {}
  /// The main menu has come in. This is the time to queue announcements.
  virtual void OnMenuShown() {}
  /// The account has gained a level while the main menu is open.
  virtual void OnLevelInMenu() {}
  virtual void OnFrame() {}

 protected:
  /// Registers the feature's controller in the scope, where whoever needs it resolves it. `name` is what `GameData`
  /// calls it. One that is made anew with the player's records is not for the scope, as a window might keep the last.
  template <class Controller>
  void Provide(std::shared_ptr<Controller>& name, std::shared_ptr<Controller> controller) {
    name = std::move(controller);
    scope->RegisterInstance(Ref<Controller>(name));
  }

  Ref<GameData> gameData;
  Ref<Scope> scope;
};
