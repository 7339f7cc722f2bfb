#include "meta/claims/server_claims.h"
#include "meta/game_data/game_data.h"
#include "meta/menu_feature.h"
#include "platform/core/clock.h"
#include "platform/core/scope.h"
#include "ui/framework/popup_utility.h"

/// Asks the back end again for what it has not answered, from the first menu after a start on.
class ClaimsFeature : public MenuFeature {
 public:
  void Inject(Scope& scope) override {
    MenuFeature::Inject(scope);
    claims = scope.Resolve<ServerClaims>();
  }
  void OnFrame() override {
    if (Clock::RealTime() < notBefore || !ServerClaims::MayShowRewards()) return;
    notBefore = Clock::RealTime() + kBetweenAttempts;
    const bool isOwnSave = gameData->UserPermission != ActionPermission::Admin;
    if (isOwnSave && claims->HasWaiting() && PopupUtility::ConnectInternet(false, true)) claims->AskAgain().Forget();
  }

 private:
  static constexpr double kBetweenAttempts = 15;

  Ref<ServerClaims> claims;
  double notBefore = 0;
};

REGISTER_TYPE(ClaimsFeature)
