/*
 * Gives a menu feature its scope, which Provide needs, and GameData.
 */
#include "meta/menu_feature.h"

#include "meta/game_data/game_data.h"
#include "platform/core/scope.h"

void MenuFeature::Inject(Scope& scope) {
  gameData = scope.Resolve<GameData>();
  this->scope = scope;
}
